import { CMD_HALL } from '~/common/define/CMD_HALL';
import { hallAnswers } from '../core/answers';
import { type Player, partOf } from '../core/players';
import { DAY, daysSince, seconds, startOfDay, startOfWeek } from '../core/time';
import { type Pack, sell, timesBought } from './payments';

/**
 * The seconds of one slot in a sale for VIPs. Three packs take turns: each is on sale for one slot, to players who
 * reserved it in the slot before.
 */
const SLOT = 600;
/** The last seconds of a slot, in which nothing can be reserved or bought. */
const REST = 60;
const PACKS = [
  { id: 441, name: '青铜秒杀', price: 1, gold: 500_000, gift: 20, present: 5, pool: 50 },
  { id: 442, name: '白银秒杀', price: 6, gold: 2_500_000, gift: 100, present: 20, pool: 20 },
  { id: 443, name: '黄金秒杀', price: 30, gold: 12_000_000, gift: 500, present: 100, pool: 10 },
];

/** For each pack that a player reserved: when the slot of its sale begins. */
const reserved = partOf('flash sale', (): Record<number, number> => ({}));

/** When the slot begins in which a pack is or will be on sale. */
function saleOf(pack: Pack) {
  const slot = Math.floor((seconds() - startOfDay()) / SLOT);
  const turn = PACKS.findIndex(({ id }) => id === pack.id);
  const wait = (turn + PACKS.length - (slot % PACKS.length)) % PACKS.length;
  return startOfDay() + (slot + wait) * SLOT;
}
const isOnSale = (pack: Pack) => seconds() >= saleOf(pack);
const isReserved = (player: Player, pack: Pack) => reserved(player)[pack.id] === saleOf(pack);
const isBought = (player: Player, pack: Pack) => timesBought(player, pack.id, saleOf(pack)) > 0;
const isOver = (pack: Pack) => seconds() >= saleOf(pack) + SLOT - REST;
const canBuy = (player: Player, pack: Pack) =>
  isOnSale(pack) && !isOver(pack) && isReserved(player, pack) && !isBought(player, pack);
/** A pack can be reserved only in the slot before its sale, until `REST`. */
const canReserve = (pack: Pack) => seconds() >= saleOf(pack) - SLOT && seconds() < saleOf(pack) - REST;

sell(PACKS, { left: (player, pack) => Number(canBuy(player, pack)) });

/** Hour and minute, as in the messages; the hours of the next day continue from 24. */
function clockTime(time: number) {
  const date = new Date(time * 1000);
  return [date.getHours() - 24 * daysSince(time), date.getMinutes()];
}

function itemOf(player: Player, pack: (typeof PACKS)[number]) {
  const sale = saleOf(pack);
  const [reserveStart, reserveStartMinute] = clockTime(sale - SLOT);
  const [reserveEnd, reserveEndMinute] = clockTime(sale - REST);
  const [buyStart, buyStartMinute] = clockTime(sale);
  const [buyEnd, buyEndMinute] = clockTime(sale + SLOT - REST);
  // It looks as if others buy, too: at the end of the slot nearly all are sold.
  const soldShare = isOnSale(pack) ? (0.9 * (seconds() - sale)) / SLOT : 0;
  return {
    ...pack,
    buyName: pack.name,
    reserveStart,
    reserveStartMinute,
    reserveEnd,
    reserveEndMinute,
    buyStart,
    buyStartMinute,
    buyEnd,
    buyEndMinute,
    isReserve: isReserved(player, pack),
    isBuy: isBought(player, pack),
    buyed: Math.floor(pack.pool * soldShare),
  };
}

export default hallAnswers({
  [CMD_HALL.QUERY_SEC_SKILL]: (player) => ({
    isOpen: player.memberOrder > 0 || player.seesAll,
    startTime: startOfWeek(),
    endTime: startOfWeek(1) - DAY,
    nowTime: seconds(),
    payitem: PACKS.map((pack) => itemOf(player, pack)),
  }),

  [CMD_HALL.RESERVE_SEC_SKILL]: (player, { id }) => {
    const pack = PACKS.find((one) => one.id === id);
    const refuse = (msg: string) => ({ code: 1, msg });
    if (player.memberOrder < 1) return refuse('VIP1及以上用户才可参加');
    if (!pack || !canReserve(pack)) return refuse('现在不能预约');
    reserved(player)[id] = saleOf(pack);
    return { code: 0, msg: '' };
  },

  [CMD_HALL.CAN_BUY_SEC_SKILL]: (player, { id }) => {
    const pack = PACKS.find((one) => one.id === id);
    const isGranted = pack !== undefined && canBuy(player, pack);
    return isGranted ? { code: 0, msg: '' } : { code: 1, msg: '没有购买资格' };
  },
});
