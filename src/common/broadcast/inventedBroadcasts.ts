import { isAndroid, settings } from '~/config/settings';
import { fortLv } from '../define/fortLv';
import { TARGETS, type Target } from '../define/targets';
import { GameConnection, HallConnection } from '../net/connections';
import { between, pick, random } from '../tool/random';

/** The highest multiple is only for bosses that no other one can beat. */
const TOP = fortLv.at(-1)!;
const MULTIPLES = fortLv.slice(0, -1);

/** The targets with a fixed multiple, and three special ones. */
const BOSSES: Target[] = [...TARGETS, ['雷神号', 200, 5000], ['冰河号', 20, 50000], ['毁灭号', 0, 2000]];

const yellow = (text: string | number) => `<color=#ffff00>${text}</color>`;
const player = () => yellow(`【ID_****${between(0, 8)}】`);

function voucherWin() {
  const draw = between(1, 100);
  const room = draw >= 50 ? 'VIP私人房' : draw >= 25 ? '高级战区' : '进阶战区';
  return `恭喜玩家${player()}在${yellow(room)}中获得${yellow(between(2000, 81999))} 红包券`;
}

function bossWin() {
  const [name, multiple, least] = pick(BOSSES);
  const cannons = MULTIPLES.filter((cannon) => cannon >= least);
  const cannon = pick(cannons) ?? TOP;
  const score = cannon * (multiple || between(1000, 2999));
  return `恭喜玩家${player()}击退强大BOSS${yellow(`【${name}】`)}奖励${yellow(score)}金币!`;
}

/** A text about an invented winner, so that the broadcast line is never empty. '' if none is wanted. */
export function inventBroadcast(): string {
  const isWanted = settings.inventedBroadcasts && isAndroid();
  if (!isWanted || !(HallConnection.isConnected() || GameConnection.isConnected())) return '';
  return random() < 0.5 ? voucherWin() : bossWin();
}
