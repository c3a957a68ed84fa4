import { CMD_HALL } from '~/common/define/CMD_HALL';
import { answer, hallAnswers, reply } from '../core/answers';
import type { Player } from '../core/players';
import { giveSkin, skinTime } from '../core/skins';
import { DAY, startOfDay, startOfWeek, WEEK } from '../core/time';
import { type Pack, paid, sell } from './payments';
import { taskList } from './tasks';

/** Packs that bring a skin for good. */
interface SkinPack extends Pack {
  skin: number;
  gold: number;
  gift: number;
  itemList: string;
}
const PHOENIX: SkinPack = {
  id: 401,
  name: '火凤凰礼包',
  price: 128,
  gold: 12_800_000,
  gift: 1280,
  itemList: '1201:20|1203:20',
  skin: 4,
};
const MOON: SkinPack = {
  id: 402,
  name: '月影礼包',
  price: 388,
  gold: 38_800_000,
  gift: 3880,
  itemList: '1201:50|1202:50|1203:50',
  skin: 5,
};

const isOwned = (player: Player, { skin }: SkinPack) => skinTime(player, skin) === -1;
sell([PHOENIX, MOON], {
  left: (player, pack) => Number(!isOwned(player, pack)),
  bought: (player, { skin }) => giveSkin(player, skin),
});

const stateOf = (player: Player, pack: SkinPack) => ({
  isOpen: true,
  getSkinForever: isOwned(player, pack),
  startTime: startOfWeek(),
  endTime: startOfWeek() + WEEK,
  payID: pack.id,
  payPrice: pack.price,
  payGold: pack.gold,
  payGift: pack.gift,
  payRewardStr: pack.itemList,
  payName: pack.name,
});

/** Each of the week's tasks lends the phoenix for three days. */
const TRIAL = 3;
const tasks = taskList(
  'seven nights',
  [6, 30, 68, 128].map((yuan) => ({
    title: `今日充值${yuan}元`,
    goal: yuan,
    items: `1001:${yuan * 20_000}|1201:${Math.ceil(yuan / 10)}`,
    progress: (player) => Math.floor(paid(player, startOfDay()) / 100),
  })),
  startOfDay,
);

export const skinPackAnswers = hallAnswers({
  [CMD_HALL.SEVEN_NIGHT_QUERY]: answer('loginServer.novice7Day.c2s.Into77DayTaskState', (player) =>
    reply('loginServer.novice7Day.s2c.Back77DayTaskState', stateOf(player, PHOENIX)),
  ),
  [CMD_HALL.MIDAUTUMN_SKIN_STATE]: answer('loginServer.novice7Day.c2s.MidautumnActiveState', (player) =>
    reply('loginServer.novice7Day.s2c.BackMidAutumnState', stateOf(player, MOON)),
  ),
  [CMD_HALL.SEVEN_NIGHT_INFO]: answer('loginServer.novice7Day.c2s.Into77DayTask', (player) =>
    reply('loginServer.novice7Day.s2c.BackInto77DayTask', {
      startTime: startOfWeek(),
      endTime: startOfWeek() + WEEK,
      list: tasks.show(player).map((task) => ({ ...task, lastTime: TRIAL })),
    }),
  ),
  [CMD_HALL.SEVEN_NIGHT_GET_ITEM]: answer('loginServer.novice7Day.c2s.Do77DayTask', (player, { id }) => {
    const result = tasks.take(player, id);
    if (result.code === 0) giveSkin(player, PHOENIX.skin, TRIAL * DAY);
    return reply('loginServer.novice7Day.s2c.BackDo77DayTask', {
      ...result,
      skinTime: result.code === 0 ? TRIAL * DAY : 0,
    });
  }),
});
