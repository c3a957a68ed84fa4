/*
 * Composes a broadcast text about an invented win, with colour tags around the highlighted parts.
 * `inventBroadcast` first checks the settings, the platform and the connections, then picks one of
 * two kinds: vouchers won in a room, or coins for a boss. Nothing is stored between calls, so each
 * text is drawn afresh.
 */
import { GameConnection, HallConnection } from '~/common/net/connections';
import { isAndroid, settings } from '~/config/settings';
import { random } from './random';

/**
 * Used when no entry of `MULTIPLES` is high enough. Those end at 900,000, so a boss with a base of
 * 1,000,000 leaves an empty list, and a multiple of 2 then gives 2,000,000.
 */
const TOP = 1_000_000;
/** The multiples that cannons fire at. */
const MULTIPLES = [100, 1000, 10_000, 100_000].flatMap((unit) => [1, 2, 3, 4, 5, 6, 7, 8, 9].map((n) => n * unit));

/** Name, multiple and the least cannon that beats it. */
const BOSSES: [name: string, multiple: number, base: number][] = [
  ['蜂吟', 2, 1000000],
  ['黄雀', 2, 1000000],
  ['火鸟', 3, 400000],
  ['翠神', 4, 300000],
  ['赤瞳', 5, 200000],
  ['潜袭者', 6, 200000],
  ['无畏先锋', 7, 200000],
  ['红魔', 8, 200000],
  ['突击号', 9, 200000],
  ['夜影', 10, 100000],
  ['末日号', 12, 90000],
  ['飞枭', 15, 70000],
  ['星火', 18, 60000],
  ['奥西里斯', 20, 50000],
  ['疾风', 25, 40000],
  ['行刑者', 30, 40000],
  ['雷霆', 40, 30000],
  ['流星', 50, 20000],
  ['喷火龙', 60, 20000],
  ['凌空', 70, 20000],
  ['极光', 80, 20000],
  ['霸王', 100, 10000],
  ['空袭者', 120, 9000],
  ['黄金武士', 150, 7000],
  ['星辉', 200, 5000],
  ['炽天使', 250, 4000],
  ['海皇', 300, 4000],
  ['魔龙', 480, 3000],
  ['冥王', 600, 2000],
  ['深空骑士', 800, 2000],
  ['天鲨', 1000, 2000],
  ['雷神号', 200, 5000],
  ['冰河号', 20, 50000],
  ['毁灭号', 0, 2000],
];

const yellow = (text: string | number) => `<color=#ffff00>${text}</color>`;
const player = () => yellow(`【ID_****${random(0, 9)}】`);

function voucherWin() {
  // One draw decides the room, with the higher threshold tested first: 60 gives the VIP room, 30
  // the second, 10 the last.
  const draw = random(1, 100);
  const room = draw >= 50 ? 'VIP私人房' : draw >= 25 ? '高级战区' : '进阶战区';
  return `恭喜玩家${player()}在${yellow(room)}中获得${yellow(random(2000, 80000))} 红包券`;
}

function bossWin() {
  // The index must stay below the length of the table; otherwise there would be no entry to take
  // apart.
  const [name, multiple, base] = BOSSES[random(0, BOSSES.length)]!;
  const cannons = MULTIPLES.filter((cannon) => cannon >= base);
  const cannon = cannons[random(0, cannons.length)] ?? TOP;
  // A multiple of 0 means that it is drawn here instead. For a fixed one, 霸王 has base 10,000 and
  // multiple 100, so a cannon of 30,000 gives 3,000,000.
  const score = cannon * (multiple || random(1000, 2000));
  return `恭喜玩家${player()}击退强大BOSS${yellow(`【${name}】`)}奖励${yellow(score)}金币!`;
}

/** A made-up winner for the broadcast line, which so never stands still; empty where there shall be none. */
export function inventBroadcast(): string {
  const isWanted = settings.inventedBroadcasts && isAndroid();
  // One open connection, to either server, is enough.
  if (!isWanted || !(HallConnection.isConnected() || GameConnection.isConnected())) return '';
  return random(0, 2) ? bossWin() : voucherWin();
}
