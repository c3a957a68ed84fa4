import { CMD_HALL } from '~/common/define/CMD_HALL';
import { hallAnswers } from '../core/answers';
import { festivalTime, isCelebrated } from '../core/festivals';
import { type Person, people } from '../core/people';
import { COINS, type Player, partOf, VOUCHERS, world } from '../core/players';
import { counted, RACE_END } from '../core/statistics';
import { seconds, startOfDay, startOfWeek } from '../core/time';
import { sendMail } from './mail';

const LONGEST = 50;

const cardOf = ({ userId, nickName, faceID, memberOrder }: Player) => ({
  userID: userId,
  gameId: userId,
  nickName,
  faceID,
  memberOrder,
});

/** All players and invented players with a score, the highest first. */
function rank(scoreOf: (player: Player) => number, madeUp: (person: Person) => number) {
  const players = [...world.players.values()].map((player) => ({ ...cardOf(player), score: scoreOf(player) }));
  const others = people.map((person) => ({ ...person, score: madeUp(person) }));
  return [...players, ...others]
    .filter(({ score }) => score > 0)
    .sort((a, b) => b.score - a.score)
    .slice(0, LONGEST);
}

const FIRST_REWARDS = [5_000_000, 3_000_000, 1_000_000, 500_000, 200_000];
const POINT_REWARDS = Array.from({ length: LONGEST }, (_, index) => ({
  gold: FIRST_REWARDS[index] ?? 100_000,
  present: Math.max(0, 300 - index * 100),
}));

/** The tiers of the daily race: the coins to win, the number of winners, and their reward. */
const TIERS: [target: number, places: number, reward: string][] = [
  [1_000_000, 100, '1001:50000'],
  [3_000_000, 80, '1001:200000'],
  [5_000_000, 60, '1001:500000'],
  [10_000_000, 40, '1001:1000000'],
  [30_000_000, 20, '1003:100'],
  [50_000_000, 10, '1003:300'],
  [100_000_000, 5, '1003:800'],
  [300_000_000, 1, '1003:2000'],
];

const winRace = partOf('winRace', () => ({ settled: 0 }));
const mammon = partOf('mammon', () => ({ settled: 0 }));

/** Sends the rewards of a finished contest by mail, when the player first looks at it. */
function settle(player: Player, contest: { settled: number }, end: number, title: string, rewardsOf: () => string[]) {
  if (contest.settled >= end) return;
  contest.settled = end;
  const rewards = rewardsOf();
  if (rewards.length) sendMail(player, title, `恭喜您登上${title}，奖励已送达，请查收。`, rewards.join('|'));
}

/** The tiers of today's or yesterday's race, with their winners. */
function tiersOf(player: Player, race: 'today' | 'yesterday') {
  const winners = rank(
    (one) => counted(one, 'race')[race],
    ({ wealth }) => wealth * 1000,
  );
  return TIERS.map(([targetGold, totalNum, reward], index) => {
    const placed = winners.filter(({ score }) => score >= targetGold).slice(0, totalNum);
    return {
      id: index + 1,
      totalNum,
      curNum: placed.length,
      targetGold,
      reward,
      selfIndex: placed.findIndex(({ userID }) => userID === player.userId) + 1,
      userList: placed.map((one, place) => ({ ...one, id: place + 1 })),
    };
  });
}

const wonInRace = (player: Player) =>
  tiersOf(player, 'yesterday').flatMap(({ selfIndex, reward }) => (selfIndex ? reward : []));

const mammonRanking = (day: 'today' | 'yesterday') =>
  rank(
    (one) => counted(one, 'mammon')[day],
    ({ wealth, faceID }) => (day === 'today' ? wealth : wealth - faceID),
  );

function wonFromMammon(player: Player) {
  const reward = POINT_REWARDS[mammonRanking('yesterday').findIndex(({ userID }) => userID === player.userId)];
  return reward ? [`${COINS}:${reward.gold}`, ...(reward.present ? [`${VOUCHERS}:${reward.present}`] : [])] : [];
}

export default hallAnswers({
  [CMD_HALL.QUERY_WEALTH_RANKING]: () => ({
    list1: rank(
      (player) => player.coins,
      ({ wealth }) => wealth * 10_000,
    ),
    list2: rank(
      (player) => counted(player, 'coins').ever,
      ({ wealth }) => wealth * 3000,
    ),
    list3: rank(
      (player) => counted(player, 'envelopes').ever,
      ({ wealth }) => Math.floor(wealth / 20),
    ),
  }),

  [CMD_HALL.QUERY_TITLE_INFO]: () => ({
    list: ['富甲天下', '腰缠万贯', '财运亨通'].map((titleName, index) => ({
      titleType: 1,
      titleId: index + 1,
      titleName,
    })),
  }),

  [CMD_HALL.MAMMON_RANK]: (player) => {
    settle(player, mammon(player), startOfDay(), '财神榜', () => wonFromMammon(player));
    const listed = (day: 'today' | 'yesterday') =>
      mammonRanking(day).map(({ score, ...one }) => ({ ...one, mammon: score }));
    return {
      todayMammon: counted(player, 'mammon').today,
      yesterdayMammon: counted(player, 'mammon').yesterday,
      ...festivalTime('wealth'),
      isFinish: !isCelebrated(player, 'wealth'),
      todayDaylist: listed('today'),
      yesterDaylist: listed('yesterday'),
      rewardList: POINT_REWARDS,
    };
  },

  [CMD_HALL.DAY_WIN_GOLD_RANKING]: (player) => {
    settle(player, winRace(player), startOfDay(0, RACE_END), '赢金争霸榜', () => wonInRace(player));
    return {
      isOpen: true,
      startTime: startOfWeek(),
      endTime: startOfWeek(1),
      leftTime: startOfDay(1, RACE_END) - seconds(),
      gold: counted(player, 'race').today,
      list: tiersOf(player, 'today'),
    };
  },
});
