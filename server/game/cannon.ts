import { CMD_FISH } from '~/common/define/CMD_FISH';
import { GOODS_TYPE_STRONG } from '~/common/define/goods';
import { gameAnswers, push } from '../core/answers';
import type { Player } from '../core/players';
import { cannonWatchers, nextLevel } from '../hall/cannon';
import { envelope, envelopeShots } from './envelopes';
import { energy } from './shots';
import { seated } from './table';
import { CAST_STAKES, REST_SECONDS } from './weapons';

/** With this multiple the second room is open. */
const SECOND_ROOM = 1000;

export function tellCannon(player: Player) {
  const { phoenix, wingman } = energy(player);
  const next = nextLevel(player);
  push(player, CMD_FISH.QUERY_GUN_LEVE, 'game.fish.s2c.BackQueryGunLevel', {
    nextMultiple: next?.fortMultiple,
    needStrong: next?.upgradeGoodsItem[0]?.goodsCount,
    needBulletNum: envelopeShots(player),
    isSecondRedPack: envelope(player).opened === 1,
    strongNum: player.count(GOODS_TYPE_STRONG),
    isMaxLevel: next ? 0 : 1,
    nextRewardMul: next?.fortMultiple,
    phoenixBulletNum: CAST_STAKES,
    phoenixPool: Math.floor(phoenix),
    cdTime: REST_SECONDS,
    midautumnBulletNum: CAST_STAKES,
    midautumnPool: Math.floor(wingman),
    midautumnCDTime: REST_SECONDS,
  });
}

cannonWatchers.push((player) => {
  if (!player.game) return;
  push(player, CMD_FISH.UP_GUN_LEVEL, 'game.fish.s2c.UpGunLevel', { code: 0, level: player.gunLevel });
  if (player.gunLevel === SECOND_ROOM)
    push(player, CMD_FISH.UPGUNLEVELTO1K, 'game.fish.s2c.UpGunLevelTo1K', {
      msg: '新地图开启',
      items: '1003:1|1121:1',
    });
  tellCannon(player);
});

export const cannonStateAnswers = gameAnswers({
  [CMD_FISH.QUERY_GUN_LEVE]: seated('game.fish.c2s.QueryGunLevel', ({ player }) => tellCannon(player)),
});
