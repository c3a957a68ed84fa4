/*
 * Relays shots, bullet moves and fort messages to the rest of the table, and hands hits and
 * explosions to the code that settles them. A shot must come before its net: firing stores the
 * stake under the bullet's number, and the net uses that entry up.
 */
import { CMD_FISH } from '~/common/define/CMD_FISH';
import { GOODS_REQUEST, GOODS_SHOT_OFFSET } from '~/common/define/goods';
import { gameAnswers, push } from '../core/answers';
import { clock } from '../core/clock';
import { COINS } from '../core/players';
import { count } from '../core/statistics';
import { growCannon } from '../hall/cannon';
import { inviteToSecondRoom } from './cannon';
import { countShot } from './envelopes';
import { pushGoods } from './goods';
import { explodeBomb, fire, openNet } from './shots';
import { seated } from './table';

/** Shots and catches. A client may act only for its own chair and for the robots assigned to it. */
export const playAnswers = gameAnswers({
  [CMD_FISH.USER_FIRE]: seated((seat, { userGoodsInfo, ...shot }) => {
    const shooter = seat.actsFor(shot.chairID);
    const isFired = shooter && fire(shooter, shot.bulletID, shot.bulletMultiple);
    // Answered even when the shot is refused, and to the client's own player even when a robot
    // fired.
    if (userGoodsInfo.some(({ goodsID }) => goodsID === GOODS_REQUEST)) pushGoods(seat.player);
    if (!isFired) return;
    const goods = userGoodsInfo.filter(({ goodsID }) => goodsID === GOODS_SHOT_OFFSET);
    // The stake is already taken here, so with 1000 coins and a stake of 50 the others receive
    // 950.
    push(seat.table.others(shooter), CMD_FISH.USER_FIRE, {
      ...shot,
      userGoodsInfo: [{ goodsID: COINS, goodsCount: shooter.player.coins }, ...goods],
    });
    count(shooter.player, 'shots');
    countShot(shooter.player);
    // A robot's shot counts in its own statistics, but must not mark this seat as active or grow
    // its player's cannon.
    if (shooter !== seat) return;
    seat.playedAt = clock.now;
    growCannon(seat.player);
    inviteToSecondRoom(seat.player);
  }),

  [CMD_FISH.BIG_NET_CATCH_FISH]: seated((seat, net) => {
    const shooter = seat.actsFor(net.chairID);
    if (shooter) openNet(shooter, net.bulletID, net.catchFishIDList);
  }),

  [CMD_FISH.CATCH_SWEEP_FISH]: seated((seat, { chairID, sweepID, fishIDList }) => {
    const shooter = seat.actsFor(chairID);
    if (shooter) explodeBomb(shooter, sweepID, fishIDList);
  }),

  [CMD_FISH.MOVE_BULLET]: seated((seat, { x, y }) => {
    // The position stays on the seat because players who enter later are sent it.
    Object.assign(seat, { x, y, playedAt: clock.now });
    push(seat.table.others(seat), CMD_FISH.MOVE_BULLET, { chairId: seat.chair, x, y });
  }),

  [CMD_FISH.USER_FORT]: seated((seat, fort) => {
    if (fort.chairID === seat.chair) {
      push(seat.table.others(seat), CMD_FISH.USER_FORT, fort);
    }
  }),
});
