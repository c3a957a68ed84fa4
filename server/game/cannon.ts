/*
 * Tells a player's client how far his cannon, red envelope and energy pools have come. The same
 * state goes out when the client asks, after a change of level and after an envelope is opened. A
 * change of level also leads to a check whether the player can be invited to the second room.
 */
import { CMD_FISH } from '~/common/define/CMD_FISH';
import { GOODS_TYPE_STRONG } from '~/common/define/goods';
import { gameAnswers, push } from '../core/answers';
import { type Player, partOf } from '../core/players';
import { rooms } from '../core/rooms';
import { counted } from '../core/statistics';
import { cannonListeners, nextLevel } from '../hall/cannon';
import { envelopeShots } from '../hall/packs';
import { energy } from './shots';
import { seated, seatOf } from './table';
import { CAST_STAKES, REST_SECONDS } from './weapons';

/** From this multiple on the second room is open; with this many coins the player can stay there for a while. */
const SECOND_ROOM = 1000;
const ENOUGH_COINS = 500_000;
const invitation = partOf('invitation', () => ({ isMade: false }));

export function pushCannonState(player: Player) {
  const { phoenix, wingman } = energy(player);
  const next = nextLevel(player);
  // At the top level there is no next one: its fields stay undefined and isMaxLevel is 1. The
  // pools may hold fractions, so they are rounded down.
  push(player, CMD_FISH.QUERY_GUN_LEVE, {
    nextMultiple: next?.fortMultiple,
    needStrong: next?.upgradeGoodsItem[0]?.goodsCount,
    needBulletNum: envelopeShots(player),
    isSecondRedPack: counted(player, 'envelopes').ever === 1,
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

cannonListeners.push((player) => {
  // Without a game connection there is no client to tell, and the invitation must not be used up.
  if (!player.game) return;
  push(player, CMD_FISH.UP_GUN_LEVEL, { code: 0, level: player.gunLevel });
  pushCannonState(player);
  inviteToSecondRoom(player);
});

/** Invites a player of the first room to the second, once, as soon as he can afford it. */
export function inviteToSecondRoom(player: Player) {
  const isAble = player.gunLevel >= SECOND_ROOM && player.coins >= ENOUGH_COINS;
  // A player without a seat fails the room check too. The flag is set only after all checks, so a
  // level of 1000 with 499,999 coins leaves the invitation open for a later call.
  if (!isAble || invitation(player).isMade || seatOf(player)?.table.room !== rooms[0]) return;
  invitation(player).isMade = true;
  const news = { msg: '新地图开启', items: '1003:1|1121:1' };
  push(player, CMD_FISH.UPGUNLEVELTO1K, news);
}

export const cannonStateAnswers = gameAnswers({
  [CMD_FISH.QUERY_GUN_LEVE]: seated(({ player }) => pushCannonState(player)),
});
