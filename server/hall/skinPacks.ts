/*
 * Sells two skins in packs for money, and also gives one of them, the phoenix, as a reward for
 * payments since its festival began. Both ways to the phoenix end in `givePhoenix`, which pays
 * diamonds by mail for time that the player can't use. The payment steps are an ordinary task
 * list, and the handler adds the skin to what that list gives.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { hallAnswers } from '../core/answers';
import { type Festival, festivalTime, isCelebrated, shownTime } from '../core/festivals';
import { GEMS, type Player } from '../core/players';
import { giveSkin, skinTime } from '../core/skins';
import { DAY } from '../core/time';
import { sendMail } from './mail';
import { type Pack, paid, sell } from './payments';
import { taskList } from './tasks';

/** Packs with a skin that the player keeps. */
interface SkinPack extends Pack {
  skin: number;
  festival: Festival;
  gold: number;
  gift: number;
  itemList: string;
}
const PHOENIX: SkinPack = {
  id: 401,
  name: '凤求凰礼包',
  price: 128,
  gold: 12_800_000,
  gift: 1280,
  itemList: '1201:20|1203:20',
  skin: 4,
  festival: 'sevenNights',
};
const MOON: SkinPack = {
  id: 402,
  name: '玉兔传说礼包',
  price: 388,
  gold: 38_800_000,
  gift: 3880,
  itemList: '1201:50|1202:50|1203:50',
  skin: 5,
  festival: 'doubleFestival',
};

/**
 * A time of -1 stands for a skin owned for good. A lent skin doesn't count as owned, so its pack
 * can still be bought.
 */
const isOwned = (player: Player, { skin }: SkinPack) => skinTime(player, skin) === -1;

/** Diamonds for each day, also a begun one, of the phoenix that a player can't use since he has it for good. */
const REFUND = 100;
export function givePhoenix(player: Player, time?: number) {
  // What `giveSkin` returns is the time that is left over. With 2.5 days this comes to 3, which
  // sends 300 diamonds; with 0 no mail is sent.
  const days = Math.ceil(giveSkin(player, PHOENIX.skin, time) / DAY);
  const content = `您已永久拥有凤求凰，多余的${days}天体验时间已返还为钻石，请查收。`;
  if (days) sendMail(player, '凤求凰体验返还', content, `${GEMS}:${days * REFUND}`);
}

sell([PHOENIX, MOON], {
  left: (player, pack) => Number(!isOwned(player, pack)),
  bought(player, pack) {
    if (pack === PHOENIX) givePhoenix(player);
    else giveSkin(player, pack.skin);
  },
});

const stateOf = (player: Player, pack: SkinPack) => ({
  isOpen: isCelebrated(player, pack.festival),
  getSkinForever: isOwned(player, pack),
  ...shownTime(player, pack.festival),
  payID: pack.id,
  payPrice: pack.price,
  payGold: pack.gold,
  payGift: pack.gift,
  payRewardStr: pack.itemList,
  payName: pack.name,
});

/** The festival's payments in yuan, the goods for them, and for how many days they lend the phoenix; -1: for good. */
const STEPS: [yuan: number, items: string, days: number][] = [
  [6, '1001:120000|1201:1', 1],
  [30, '1001:600000|1201:3', 3],
  [68, '1001:1360000|1201:7', 3],
  [128, '1001:2560000|1203:13', 7],
  [328, '1001:6560000|1002:328', -1],
];
/**
 * The task list calls this on each request. Payments and claims must count from the same start, or
 * a new festival would open with old progress or old claims.
 */
const startOfNights = () => festivalTime(PHOENIX.festival).startTime;
const tasks = taskList(
  'seven nights',
  STEPS.map(([yuan, items]) => ({
    title: `累计充值${yuan}元`,
    goal: yuan,
    items,
    // `paid` is in hundredths of a yuan: 599 shows as 5, still short of the step of 6.
    progress: (player) => Math.floor(paid(player, startOfNights()) / 100),
  })),
  startOfNights,
);

export default hallAnswers({
  [CMD_HALL.SEVEN_NIGHT_QUERY]: (player) => stateOf(player, PHOENIX),
  [CMD_HALL.MIDAUTUMN_SKIN_STATE]: (player) => stateOf(player, MOON),
  [CMD_HALL.SEVEN_NIGHT_INFO]: (player) => ({
    ...shownTime(player, PHOENIX.festival),
    list: tasks.show(player).map((task, index) => ({ ...task, lastTime: STEPS[index]![2] })),
  }),
  [CMD_HALL.SEVEN_NIGHT_GET_ITEM]: (player, { id }) => {
    const result = tasks.take(player, id);
    // A refused claim must not give the skin. An id without a step ends here too, so `STEPS[id -
    // 1]` exists below.
    if (result.code !== 0) return result;
    const days = STEPS[id - 1]![2];
    const time = days < 0 ? -1 : days * DAY;
    // This must be read before `givePhoenix`. After the last step the player owns the skin, and
    // the answer would be 0 instead of -1.
    const skinTime = isOwned(player, PHOENIX) ? 0 : time;
    givePhoenix(player, time);
    return { ...result, skinTime };
  },
});
