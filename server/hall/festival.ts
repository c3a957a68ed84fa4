/*
 * Runs a festival with daily gifts, rewards for the number of days on which a player came, packs
 * for sale and sets of word cards to exchange. The count of days is the shared state: it grows on
 * entering the hall or on the first request that needs it, and begins anew when the festival's
 * start changes. Claims are tied to the same start, so count and claims renew together. Gifts are
 * defined with a placeholder for random words, which `draw` replaces when they are handed out.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { GOODS_TYPE_ANY_WORD as ANY_WORD, GOODS_TYPE_SKIN_DAYS, goodsList, WORD_CARDS } from '~/common/define/goods';
import { between, pick } from '~/common/tool/random';
import { hallAnswers } from '../core/answers';
import { claim, isTaken, refusal } from '../core/claims';
import { isCelebrated, shownTime } from '../core/festivals';
import { goodsText, trade } from '../core/goods';
import { type Player, partOf, VOUCHERS } from '../core/players';
import { giveSkin } from '../core/skins';
import { DAY, daysSince, startOfDay, startOfMonth } from '../core/time';
import { goodsOf, type Pack, sell } from './payments';

/**
 * The highest number of daily gifts; the last milestone needs as many days.
 */
const DAYS = 18;
/**
 * Day 4 gives 4 * 5000 = 20,000 of goods 1001, 1 + 4 % 3 = 2 of goods 1202 and one random word.
 */
const dailyGift = (day: number) => `1001:${day * 5000}|1202:${1 + (day % 3)}|${ANY_WORD}:1`;
/**
 * The client names a milestone by its position, counted from 1, so the order here matters to
 * `GET_LOGIN_PRIZE`.
 */
const MILESTONES = [
  { days: 3, items: `1001:50000|${ANY_WORD}:2` },
  { days: 5, items: `1002:50|${ANY_WORD}:3` },
  { days: 8, items: `1001:200000|${ANY_WORD}:4` },
  { days: 12, items: `1203:20|${ANY_WORD}:5` },
  { days: 18, items: `1001:1000000|${ANY_WORD}:8` },
];

/**
 * The client gets these lists with the placeholder `ANY_WORD`; the words are drawn in the `goods`
 * callback given to `sell`.
 */
const PACKS = [
  {
    id: 411,
    name: '八折礼包',
    price: 6,
    discount: 8,
    gold: 750_000,
    gift: 30,
    itemList: `1202:3|${ANY_WORD}:1`,
    desc: '',
  },
  {
    id: 412,
    name: '七折礼包',
    price: 30,
    discount: 7,
    gold: 4_200_000,
    gift: 150,
    itemList: `1201:5|${ANY_WORD}:3`,
    desc: '',
  },
  {
    id: 413,
    name: '五折礼包',
    price: 68,
    discount: 5,
    gold: 13_600_000,
    gift: 340,
    itemList: `1203:10|${ANY_WORD}:5`,
    desc: '',
  },
  {
    id: 414,
    name: '二折礼包',
    price: 128,
    discount: 2,
    gold: 64_000_000,
    gift: 640,
    itemList: `1201:20|${ANY_WORD}:10`,
    desc: '',
  },
];

/** The skin that a set of all words lends. */
const SKIN = 5;
/** The rewards for sets of words; 1 marks the words that a set needs. */
const EXCHANGES = [
  { word: [1, 1, 1, 1, 1, 1, 1, 1], items: '998:7|1001:1000000|1003:100' },
  { word: [1, 1, 0, 0, 0, 1, 1, 1], items: '1001:300000|1003:20' },
  { word: [0, 0, 1, 1, 0, 1, 1, 1], items: '1001:300000|1003:20' },
  { word: [1, 1, 0, 0, 0, 0, 1, 1], items: '1001:150000' },
  { word: [0, 0, 1, 1, 0, 0, 1, 1], items: '1002:100' },
  { word: [1, 1, 0, 0, 0, 0, 0, 0], items: '1201:5' },
  { word: [0, 0, 1, 1, 0, 0, 0, 0], items: '1203:5' },
];

/** Players who see all festivals have this one each month. */
const time = (player: Player) => shownTime(player, 'doubleFestival', startOfMonth);
/**
 * Identifies the current festival, both for the visits and for the claims.
 */
const start = (player: Player) => time(player).startTime;

/** The number of days on which the player came since the festival's start, and when the last of them began. */
const visits = partOf('festival', () => ({ start: 0, days: 0, last: 0 }));

/** Draws the random words of a gift, and adds up equal ones. */
function draw(items: string): string {
  // Draws one word at a time, so a gift of three words can hold three different ones.
  const drawWord = () => ({ goodsID: pick(WORD_CARDS), goodsCount: 1 });
  const goods = goodsList(items).flatMap((item) =>
    item.goodsID === ANY_WORD ? Array.from({ length: item.goodsCount }, drawWord) : item,
  );
  return goodsText(goods);
}
// Puts the drawn words into a copy of the pack. `PACKS` keeps its placeholders, so the next call
// draws again.
sell(PACKS, { goods: (_, pack: Pack & { itemList: string }) => goodsOf({ ...pack, itemList: draw(pack.itemList) }) });

/** The number of days on which the player came, today included. */
function daysOf(player: Player): number {
  const visit = visits(player);
  // The reset must come before the count, so that the first visit to a new festival becomes day 1.
  if (visit.start !== start(player)) Object.assign(visit, { start: start(player), days: 0, last: 0 });
  // `last` makes this count once a day, however often the function is called. Outside the festival
  // nothing is added.
  if (isCelebrated(player, 'doubleFestival') && visit.last !== startOfDay())
    Object.assign(visit, { days: visit.days + 1, last: startOfDay() });
  return visit.days;
}
/**
 * Counts visits, not calendar days: a player who first comes on the fifth day gets the gift of day
 * 1.
 */
const today = (player: Player) => Math.min(daysOf(player), DAYS);
/** The number of daily gifts that the player can still reach: each day that he missed costs him one. */
const reachable = (player: Player) => Math.min(DAYS, today(player) + Math.max(0, -daysSince(time(player).endTime)));
/**
 * `stateOf` and the claims must use the same text for a reward, or a taken gift would be shown as
 * open.
 */
const dailyReward = (day: number) => `festival day ${day}`;
const milestoneReward = (days: number) => `festival: ${days} days`;

function stateOf(player: Player) {
  const isOpen = isCelebrated(player, 'doubleFestival');
  const days = daysOf(player);
  // Only claims since the festival's start matter, so the same reward can be claimed again in the
  // next festival.
  const isGot = (reward: string) => isTaken(player, reward, start(player));
  const loginSumDays = MILESTONES.map((stone, index) => ({
    id: index + 1,
    days: stone.days,
    rewardStr: stone.items,
    canGet: days >= stone.days,
    isGet: isGot(milestoneReward(stone.days)),
  }));
  // The list of daily gifts gets shorter with missed days: after 4 visits, with the end 10 days
  // away, it has min(18, 4 + 10) = 14 entries. The red mark needs an open festival and a gift of
  // today or a reached milestone that is not yet taken.
  return {
    isOpen,
    ...time(player),
    isRed: isOpen && (!isGot(dailyReward(today(player))) || loginSumDays.some(({ canGet, isGet }) => canGet && !isGet)),
    login: {
      loginIndex: today(player),
      loginNum: days,
      loginEachDay: Array.from({ length: reachable(player) }, (_, index) => ({
        id: index + 1,
        rewardStr: dailyGift(index + 1),
        isGet: isGot(dailyReward(index + 1)),
      })),
      loginSumDays,
    },
    pay: PACKS,
    activity: {
      word: WORD_CARDS.map((id) => player.count(id)),
      asubitem: EXCHANGES.map(({ word, items }, index) => ({ id: index + 1, rewardStr: items, word })),
    },
  };
}

export default hallAnswers(
  {
    [CMD_HALL.DOUBEL_SECTION]: (player) => stateOf(player),

    [CMD_HALL.GET_TODAY_PRIZE]: (player, { id }) => {
      // The vouchers are added only here and are not in the `rewardStr` that the client was shown.
      const items = draw(`${dailyGift(id)}|${VOUCHERS}:${between(1, 6)}`);
      // Before the festival, today is day 0, which has no gift.
      return claim(player, dailyReward(id), items, id > 0 && id === today(player), start(player));
    },

    [CMD_HALL.GET_LOGIN_PRIZE]: (player, { id }) => {
      const stone = MILESTONES[id - 1];
      const isReached = stone && daysOf(player) >= stone.days;
      return stone
        ? claim(player, milestoneReward(stone.days), draw(stone.items), isReached, start(player))
        : refusal('没有奖励可领取');
    },

    [CMD_HALL.CHANGE_WORD_REWARD]: (player, { id }) => {
      // An unknown id yields empty `items`, which skips the trade below.
      const { word, items } = EXCHANGES[id - 1] ?? { word: [], items: '' };
      // The sixth set takes one each of the first two words; words marked 0 change by nothing.
      const cards = word.map((needed, index) => ({ goodsID: WORD_CARDS[index], goodsCount: -needed }));
      const skin = goodsList(items).find(({ goodsID }) => goodsID === GOODS_TYPE_SKIN_DAYS);
      // Skin days are lent by `giveSkin` and must stay out of the trade. Without a skin in the
      // set, this filter keeps all goods.
      const goods = goodsList(items).filter((one) => one.goodsID !== skin?.goodsID);
      const isDone = items !== '' && trade(player, [...cards, ...goods]);
      // Lends the skin only after the words were paid, for as many days as the goods' count.
      if (isDone && skin) giveSkin(player, SKIN, skin.goodsCount * DAY);
      return {
        code: isDone ? 0 : 1,
        msg: isDone ? '' : '卡片不足，无法兑换',
        id,
      };
    },
  },
  // Counts today's visit.
  { enter: daysOf },
);
