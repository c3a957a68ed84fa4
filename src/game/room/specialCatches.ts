import { type CatchInfo, FishInfo } from '~/common/datamodel/fish/FishInfo';
import { FishType, isWeaponKind, type SpecialType } from '~/common/define/targets';
import { openPrefab } from '~/common/ui/screens';
import { director } from '~/engine/director';
import { playOnce } from '../effects/playOnce';
import type { gameLayer } from '../gameLayer';
import { isBomb } from '../world/fishTypes';

const { FISH_ZHADAN, FISH_FROZEN, FISH_DAZHADAN } = FishType;
const { FISH_MONKEY, FISH_METEOR, FISH_MONEYTREE, FISH_CAISHEN, FISH_SUPPLYCRATE } = FishType;

/** The drawing order of the money tree, above everything else. */
const MONEY_TREE_ORDER = 99999999;

/**
 * The reels may wait for ever. They have a limit only because banners without one, the prompts of earlier wins, go
 * first.
 */
const REELS_WAIT = Number.MAX_VALUE;

/** Returns true if it shows the coins itself later, by calling `reveal`. */
type SpecialCatch = (room: gameLayer, caught: CatchInfo, reveal: () => void) => boolean | undefined;

/** What each special target sets off when it is caught. */
export const specialCatches: Record<SpecialType, SpecialCatch> = {
  /** `fishDeath.ts` lets its lightning strike. */
  [FISH_ZHADAN]() {},

  [FISH_FROZEN](room) {
    room.frost.freeze();
  },

  [FISH_DAZHADAN](room, { chairID, fishID }) {
    const victims = room.fishData.filter((target) => target.isFishValid() && !isBomb(target._fishType));
    const isReporter = room.isOwnChair(chairID) || room.players[chairID]?.userInfo.isRobot;
    if (isReporter && victims.length) {
      const ids = victims.map(({ _fishID }) => _fishID);
      FishInfo.sendCatchSweepFishRequest(chairID, fishID, ids);
    }
    const flash = room.node.addChild(playOnce('effs/eff_1_13_ani/eff_1_13_a', 'eff_1_13_a_ani'));
    // The flash of another player's bomb is weaker.
    if (!room.isOwnChair(chairID)) flash.opacity = 90;
  },

  [FISH_METEOR](room, { chairID, fishID: prize }) {
    room.games.open('LiuXingYuLayer', chairID, { prize });
  },

  /** The player who caught it plays, the others watch. */
  [FISH_MONEYTREE](room, { chairID, fishID: prize }) {
    if (room.isOwnChair(chairID))
      room.games.open('MoneyTree', chairID, { prize, parent: director.scene!, order: MONEY_TREE_ORDER });
    else room.games.open('MoneyTreeOther', chairID, { prize });
  },

  [FISH_MONKEY](room, { chairID, fishKind, fishID: prize }) {
    if (isWeaponKind(fishKind)) return;
    if (room.isOwnChair(chairID)) room.games.open('monkeyGiftLayer', chairID, { prize, parent: room.node });
    else room.onSpecialFunnyTip(chairID, true);
  },

  /**
   * For an own catch, reels show the win, and the coins fly after them. The player can go on shooting, so the reels are
   * a banner.
   */
  [FISH_CAISHEN](room, caught, reveal) {
    if (!room.isOwnChair(caught.chairID)) return false;
    const { banners, node } = room;
    const open = () => {
      const reels = openPrefab('richerGotNode', node, { before: (machine) => machine.backLottery(caught, banners) });
      reels?.atEnd(reveal);
      return reels?.node;
    };
    banners.show(open, REELS_WAIT);
    return true;
  },

  [FISH_SUPPLYCRATE](room, { chairID, fishID: prize, fireSupply, fishPresent }) {
    const show = room.isOwnChair(chairID) ? room.my!.hideGift(fishPresent) : undefined;
    room.players[chairID]?.changeGift(fishPresent);
    room.games.open('SupplySkill', chairID, {
      prize,
      // The red-envelope bomb is the only weapon with vouchers, and the server sends no result for it.
      hasResult: !fishPresent,
      before: (weapon) => weapon.init(fireSupply, fishPresent),
      after: show,
    });
  },
};
