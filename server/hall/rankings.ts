/*
 * Ranks players together with invented people and mails the rewards of two daily contests. The
 * rankings all come from rank, which takes one score function for players and one for the
 * invented, and are computed anew for each request. A Contest bundles what settle needs: which
 * days count, who placed and what he won. settle runs when a player enters and before a contest is
 * shown; the settled mark of each player keeps a day from being paid twice.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { goodsList } from '~/common/define/goods';
import { hallAnswers } from '../core/answers';
import { isCelebrated, shownTime } from '../core/festivals';
import { goodsText } from '../core/goods';
import { type Person, people } from '../core/people';
import { COINS, type Player, partOf, VOUCHERS, world } from '../core/players';
import { counted, countOn, pastDays, RACE_END } from '../core/statistics';
import { seconds, startOfDay, startOfWeek } from '../core/time';
import { sendMail } from './mail';

const LONGEST = 50;

/**
 * Picks the fields of a player that others may see in a ranking. Note that userId becomes userID
 * here, the name by which winners are looked up later.
 */
const cardOf = ({ userId, gameId, nickName, faceID, memberOrder }: Player) => ({
  userID: userId,
  gameId,
  nickName,
  faceID,
  memberOrder,
});

/** All players and invented players with a score, the highest first. */
function rank(scoreOf: (player: Player) => number, madeUp: (person: Person) => number) {
  const players = [...world.players.values()].map((player) => ({ ...cardOf(player), score: scoreOf(player) }));
  const others = people.map((person) => ({ ...person, score: madeUp(person) }));
  // The sort is stable and players stand first, so a player comes before an invented person with
  // the same score. Scores of 0 are dropped, so a list can be short or empty.
  return [...players, ...others]
    .filter(({ score }) => score > 0)
    .sort((a, b) => b.score - a.score)
    .slice(0, LONGEST);
}

const FIRST_REWARDS = [5_000_000, 3_000_000, 1_000_000, 500_000, 200_000];
/**
 * One entry for each place that a ranking can have. The first gets 5,000,000 gold and 300
 * vouchers, the third 1,000,000 and 100, the fourth 500,000 and none, and from the sixth on it is
 * 100,000 gold.
 */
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

type Ranking = ReturnType<typeof rank>;

/** The ranking of the race with this start. */
const raceRanking = (day: number) =>
  rank(
    (one) => countOn(one, 'race', day),
    ({ wealth }) => wealth * 1000,
  );

/** The tiers of a race, with their winners. */
const tiersOf = (player: Player, winners: Ranking) =>
  TIERS.map(([targetGold, totalNum, reward], index) => {
    // Winners are sorted already, so the slice keeps the best. Tiers do not exclude each other: a
    // score of 6,000,000 can place in the first three. A selfIndex of 0 means not placed.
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

const wonInRace = (player: Player, winners: Ranking) =>
  tiersOf(player, winners).flatMap(({ selfIndex, reward }) => (selfIndex ? reward : []));

/**
 * Invented people score their wealth today and wealth minus faceID on other days, so the two lists
 * differ: wealth 500 with faceID 3 gives 500 and 497.
 */
const mammonRanking = (day: number) =>
  rank(
    (one) => countOn(one, 'mammon', day),
    ({ wealth, faceID }) => (day === startOfDay() ? wealth : wealth - faceID),
  );

function wonFromMammon(player: Player, winners: Ranking) {
  // For a player who is not listed, the index is -1 and the reward undefined, which gives an empty
  // list.
  const reward = POINT_REWARDS[winners.findIndex(({ userID }) => userID === player.userId)];
  return reward ? [`${COINS}:${reward.gold}`, ...(reward.present ? [`${VOUCHERS}:${reward.present}`] : [])] : [];
}

/** A contest of each day. */
interface Contest {
  title: string;
  statistic: 'race' | 'mammon';
  /** The player has got his rewards for all days before `settled`. */
  stateOf(player: Player): { settled: number };
  rankingOf(day: number): Ranking;
  wonBy(player: Player, winners: Ranking): string[];
}
const RACE: Contest = {
  title: '赢金争霸榜',
  statistic: 'race',
  stateOf: partOf('winRace', () => ({ settled: 0 })),
  rankingOf: raceRanking,
  wonBy: wonInRace,
};
const MAMMON: Contest = {
  title: '财神榜',
  statistic: 'mammon',
  stateOf: partOf('mammon', () => ({ settled: 0 })),
  rankingOf: mammonRanking,
  wonBy: wonFromMammon,
};

/**
 * Mails the rewards of finished days to everybody who took part. This happens whenever somebody comes: if he plays on, the
 * scores that decide the others' places are forgotten.
 */
function settle({ title, statistic, stateOf, rankingOf, wonBy }: Contest) {
  // Each day's ranking is computed once and shared by all players in this run.
  const rankings = new Map<number, Ranking>();
  for (const player of world.players.values()) {
    // The filter runs before the loop starts, so moving settled inside the loop does not skip a
    // player's remaining days.
    for (const day of pastDays(player, statistic).filter((one) => one >= stateOf(player).settled)) {
      // Marked even if the player won nothing, so that the day is not looked at again.
      stateOf(player).settled = counted(player, statistic).day;
      const winners = rankings.get(day) ?? rankingOf(day);
      rankings.set(day, winners);
      const rewards = wonBy(player, winners);
      if (rewards.length)
        sendMail(player, title, `恭喜您登上${title}，奖励已送达，请查收。`, goodsText(goodsList(rewards.join('|'))));
    }
  }
}

export default hallAnswers(
  {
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
      settle(MAMMON);
      const listed = (day: number) => mammonRanking(day).map(({ score, ...one }) => ({ ...one, mammon: score }));
      return {
        todayMammon: counted(player, 'mammon').today,
        yesterdayMammon: counted(player, 'mammon').yesterday,
        ...shownTime(player, 'wealth'),
        isFinish: !isCelebrated(player, 'wealth'),
        todayDaylist: listed(startOfDay()),
        yesterDaylist: listed(startOfDay(-1)),
        rewardList: POINT_REWARDS,
      };
    },

    [CMD_HALL.DAY_WIN_GOLD_RANKING]: (player) => {
      // Settles first, so the rewards of finished races are mailed before the current one is
      // shown. Race days are bounded by RACE_END, unlike those of the other contest, so the list
      // and the time left both pass it to startOfDay.
      settle(RACE);
      return {
        isOpen: true,
        startTime: startOfWeek(),
        endTime: startOfWeek(1),
        leftTime: startOfDay(1, RACE_END) - seconds(),
        gold: counted(player, 'race').today,
        list: tiersOf(player, raceRanking(startOfDay(0, RACE_END))),
      };
    },
  },
  { enter: () => [RACE, MAMMON].forEach(settle) },
);
