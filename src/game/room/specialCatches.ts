import { type CatchInfo, FishInfo } from '~/common/datamodel/fish/FishInfo';
import { FishType, isWeaponKind } from '~/common/define/targets';
import { openPrefab } from '~/common/ui/screens';
import { director } from '~/engine/director';
import { playOnce } from '../effects/playOnce';
import type { gameLayer } from '../gameLayer';
import { isBomb } from '../world/fishTypes';

const { FISH_FROZEN, FISH_DAZHADAN } = FishType;
const { FISH_MONKEY, FISH_METEOR, FISH_MONEYTREE, FISH_SUPPLYCRATE } = FishType;

/** Above everything. */
const MONEY_TREE_ORDER = 99999999;

/** Longer than any weapon lasts. */
const REELS_WAIT = 60;

type SpecialCatch = (room: gameLayer, caught: CatchInfo) => void;

/** Targets, by type, that set something off when they are caught: a bomb, a weapon, a game. */
export const specialCatches: Record<number, SpecialCatch | undefined> = {
  [FISH_FROZEN]: (room) => room.frost.freeze(),

  [FISH_DAZHADAN](room, { chairID, fishID }) {
    const victims = room.fishData.filter((target) => target.isFishValid() && !isBomb(target._fishType));
    const isReporter = room.isOwnChair(chairID) || room.players[chairID]?.userInfo.isRobot;
    if (isReporter && victims.length) {
      const ids = victims.map(({ _fishID }) => _fishID);
      FishInfo.sendCatchSweepFishRequest(chairID, fishID, ids);
    }
    const flash = room.node.addChild(playOnce('effs/eff_1_13_ani/eff_1_13_a', 'eff_1_13_a_ani'));
    // Others' bombs blind nobody.
    if (!room.isOwnChair(chairID)) flash.opacity = 90;
  },

  [FISH_METEOR](room, { chairID, fishID: prize }) {
    room.games.open('LiuXingYuLayer', chairID, { prize });
  },

  /** Its catcher plays, the others watch. */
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

  [FISH_SUPPLYCRATE](room, { chairID, fishID: prize, fireSupply, fishPresent }) {
    room.players[chairID]?.changeGift(fishPresent);
    room.games.open('SupplySkill', chairID, { prize, before: (weapon) => weapon.init(fireSupply, fishPresent) });
  },
};

/**
 * The own mammon's reels show what it has paid, and only then the purse does. Play goes on below them, so they take their
 * turn among the banners.
 */
export function playReels({ banners, node }: gameLayer, caught: CatchInfo, reveal: () => void) {
  const open = () => {
    const reels = openPrefab('richerGotNode', node, { before: (machine) => machine.backLottery(caught, banners) });
    reels?.atEnd(reveal);
    return reels?.node;
  };
  banners.show(open, REELS_WAIT);
}
