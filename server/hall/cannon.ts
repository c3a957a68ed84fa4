import { CMD_HALL } from '~/common/define/CMD_HALL';
import { fortLv } from '~/common/define/fortLv';
import { GOODS_TYPE_STRONG } from '~/common/define/goods';
import { hallAnswers } from '../core/answers';
import { trade } from '../core/goods';
import { COINS, type Player } from '../core/players';

/** The level id that means "highest level reached". */
const TOP = 65535;

/** The price of each level in strengthening stones: 1, 3, 6, 10 … */
const costOf = (index: number) => (index * (index + 1)) / 2;

/** Level ids start at 1. Each level gives some coins back. */
const LEVELS = fortLv.map((fortMultiple, index) => ({
  fortMultipleID: index + 1,
  fortMultiple,
  upgradeGoodsItem: [{ goodsID: GOODS_TYPE_STRONG, goodsCount: costOf(index) }],
  upgradeBackGoodsItem: [{ goodsID: COINS, goodsCount: 10 * fortMultiple }],
}));

/** Called after a player's cannon has reached a higher level. */
export const cannonListeners: ((player: Player) => void)[] = [];
export function growTo(player: Player, multiple: number) {
  player.gunLevel = multiple;
  for (const listener of cannonListeners) listener(player);
}

export const nextLevel = ({ gunLevel }: Player) => LEVELS.find(({ fortMultiple }) => fortMultiple > gunLevel);

/** At a table the cannon is upgraded automatically as soon as the player has the stones for it. */
export function growCannon(player: Player) {
  const next = nextLevel(player);
  if (!next) return;
  const cost = next.upgradeGoodsItem.map(({ goodsID, goodsCount }) => ({ goodsID, goodsCount: -goodsCount }));
  if (trade(player, cost)) growTo(player, next.fortMultiple);
}

const levelOf = ({ gunLevel }: Player) => LEVELS.findLastIndex(({ fortMultiple }) => fortMultiple <= gunLevel) + 1;

export default hallAnswers({
  [CMD_HALL.FORT_UPGRADE_INFO]: (player) => {
    const level = levelOf(player);
    return {
      fortMultipleInfo: LEVELS,
      currentFortMultipleID: level === LEVELS.length ? TOP : level,
    };
  },

  [CMD_HALL.REQUEST_FORT_LEVEL]: (player, { fortLevel }) => {
    const next = fortLevel === levelOf(player) + 1 ? LEVELS[fortLevel - 1] : undefined;
    const cost = next?.upgradeGoodsItem.map(({ goodsID, goodsCount }) => ({ goodsID, goodsCount: -goodsCount })) ?? [];
    if (!next || !trade(player, [...cost, ...next.upgradeBackGoodsItem])) return { fortMultipleID: fortLevel, code: 1 };
    growTo(player, next.fortMultiple);
    return {
      fortMultipleID: fortLevel,
      rewardGoodsItem: next.upgradeBackGoodsItem,
      code: 0,
    };
  },
});
