import { type CatchInfo, FishInfo } from '~/common/datamodel/fish/FishInfo';
import { openUnasked } from '~/common/ui/screens';
import { director } from '~/engine/director';
import { playOnce } from '../effects/playOnce';
import type { gameLayer } from '../gameLayer';
import { BOMB_TYPES, FishType } from '../world/fishTypes';

const { FISH_FROZEN, FISH_DAZHADAN, FISH_METEOR, FISH_MONEYTREE, FISH_CAISHEN, FISH_SUPPLYCRATE } = FishType;

/** Above everything. */
const MONEY_TREE_ORDER = 99999999;

type SpecialCatch = (room: gameLayer, caught: CatchInfo) => void;

/** Targets, by type, that set something off when they are caught: a bomb, a weapon, a game. */
export const specialCatches: Record<number, SpecialCatch | undefined> = {
  [FISH_FROZEN]: (room) => room.frost.freeze(),

  [FISH_DAZHADAN](room, { chairID, fishID }) {
    const victims = room.fishData.filter((target) => target.isFishValid() && !BOMB_TYPES.includes(target._fishType));
    const isReporter = room.isOwnChair(chairID) || room.players[chairID]?.userInfo.isRobot;
    if (isReporter && victims.length) {
      const ids = victims.map(({ _fishID }) => _fishID);
      FishInfo.sendCatchSweepFishRequest(chairID, fishID, ids);
    }
    room.node.addChild(playOnce('effs/eff_1_13_ani/eff_1_13_a', 'eff_1_13_a_ani'));
  },

  [FISH_METEOR](room, { chairID }) {
    const isThere = openUnasked('LiuXingYuLayer', room.superLayer, {
      after: (shower) => shower.showLiuXingYu(room.isOwnChair(chairID), room.bottomLayer),
    });
    if (isThere) room.onSpecialFunnyTip(chairID, true);
  },

  /** Its catcher plays, the others watch. */
  [FISH_MONEYTREE](room, caught) {
    const isThere = room.isOwnChair(caught.chairID)
      ? openUnasked('MoneyTree', director.scene, {
          order: MONEY_TREE_ORDER,
          after: (tree) => room.skills.pauseAllSkillUse(tree),
        })
      : openUnasked('MoneyTreeOther', room.superLayer, { after: (view) => view.init(caught) });
    if (isThere) room.onSpecialFunnyTip(caught.chairID, true);
  },

  [FISH_CAISHEN](room, caught) {
    if (room.isOwnChair(caught.chairID))
      openUnasked('richerGotNode', room.node, { after: (reels) => reels.backLottery(caught) });
  },

  [FISH_SUPPLYCRATE](room, { chairID, fireSupply, fishPresent }) {
    const weapon = openUnasked('SupplySkill', room.superLayer, {
      after: (screen) => screen.init(chairID, fireSupply, fishPresent),
    });
    if (weapon && room.isOwnChair(chairID)) room.skills.pauseAllSkillUse(weapon);
  },
};
