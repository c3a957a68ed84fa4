/*
 * Pushes a made-up win to each player in the hall at a fixed interval, with name, room and amount
 * drawn anew every time. Each player has a timer of his own, started on entering and cancelled on
 * leaving.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { broadcastBigHB } from '~/common/define/systemMessages';
import { between, pick } from '~/common/tool/random';
import type { Timer } from '~/engine/clock';
import { hallAnswers, push } from '../core/answers';
import { clock } from '../core/clock';
import { people } from '../core/people';
import type { Player } from '../core/players';

/** Seconds between two broadcasts. */
const EVERY = 15;
const ROOMS = ['新手基地', '进阶战区', '高级战区'];

const timers = new WeakMap<Player, Timer>();

const yellow = (text: string | number) => `[ffd23e]${text}[-]`;

function broadcast(player: Player) {
  const { nickName } = pick(people);
  const room = pick(ROOMS);
  const msg = `恭喜玩家${yellow(`【${nickName}】`)}在${yellow(room)}中获得${yellow(between(20, 800))} 红包券`;
  push(player, CMD_HALL.SYSTEM_MESSAGE, { type: broadcastBigHB, msg });
}

/** Announces wins of invented players to everybody in the hall. */
export default hallAnswers(
  {},
  {
    enter(player) {
      // If a player enters again without having left, the old timer would run on beside the new
      // one and he would get twice the messages.
      timers.get(player)?.cancel();
      timers.set(
        player,
        clock.every(EVERY, () => broadcast(player)),
      );
    },
    leave: (player) => timers.get(player)?.cancel(),
  },
);
