/*
 * Sends the requests for tasks, the festival, reels, lotteries, funds and similar activities, and
 * keeps their answers in fields that screens can bind. Plain answers are tied to their fields by
 * one map, while `init` receives those that share a field, must be split up or also fire an event.
 * `init` finally registers the fields that contain something to buy. A request returns nothing of
 * its answer, so callers watch the field instead.
 */
import { bus } from '~/engine/events';
import { CMD_HALL } from '../../define/CMD_HALL';
import type { Received } from '../../net/commands';
import { HallConnection, receive, toHall } from '../../net/connections';
import type { Read } from '../../net/ProtoBuilder';
import { hallModel } from '../model';
import { sells, skinPackOf } from './offers';

/**
 * One task as the hall describes it; progress is `curNum` out of `allNum`.
 */
export type TaskInfo = Read<'loginServer.activity.s2c.TaskInfo'>;
/** The kind of tasks in a list: timed gifts, achievements or daily tasks. */
export type TaskKind = 0 | 1 | 2;
/**
 * The kind is a property of the array itself. A copy made by `filter` or a spread loses it, and
 * `UIManager` then takes the list for kind 0.
 */
type TaskList = TaskInfo[] & { type?: TaskKind };

/**
 * Merges the event into the shared interface, so that the bus knows its name and the type of its
 * value.
 */
declare module '~/engine/events' {
  interface Events {
    /** Whether a reel can be turned or a box opened. */
    ZHUANZHUANLE_REDPOINT: boolean;
  }
}

/** Whether a reel can be turned or a box opened. */
export const isReelWaiting = ({ boxListState, list }: Received<typeof CMD_HALL.QUERY_ZHUANZHUANLE_INFO>) =>
  boxListState.includes(1) || list.some(({ isActive, reciveMul }) => isActive && reciveMul === 0);

/**
 * Pairs each field with the command whose answer it stores. An answer that needs no other handling
 * is added here; one that does belongs in `init`.
 */
const ANSWERS = {
  Novice7dayInfo: CMD_HALL.INTO_7DAY_TASK,
  Novice7dayReward: CMD_HALL.DO_NOVICE_7DAY_TASK,
  Novice7dayRedPacket: CMD_HALL.OPEN_7DAY_TASK_PACKET,
  SevenNightState: CMD_HALL.SEVEN_NIGHT_QUERY,
  SevenNightInfo: CMD_HALL.SEVEN_NIGHT_INFO,
  SevenNightGet: CMD_HALL.SEVEN_NIGHT_GET_ITEM,
  MidautumnState: CMD_HALL.MIDAUTUMN_SKIN_STATE,

  ZhuanzhuanLeMulti: CMD_HALL.TURN_ZHUANZHUANLE_INDEX,
  ZhuanzhuanLeReward: CMD_HALL.TAKE_ZHUANZHUANLE_BOX,

  LoginDayPrize: CMD_HALL.GET_LOGIN_PRIZE,
  TodayPrize: CMD_HALL.GET_TODAY_PRIZE,
  wordExchange: CMD_HALL.CHANGE_WORD_REWARD,

  LuckyLotteryInfo: CMD_HALL.LUCKY_LOTTERY_INFO,
  LuckyLotteryResult: CMD_HALL.LUCKY_LOTTERY_DONE,
  ShareInfo: CMD_HALL.SHARE_INFO,
  ShareReward: CMD_HALL.SHARE_TAKE_REWARD,
  GrowthFundInfo: CMD_HALL.GROWTH_FUND_INFO,
  GrowthFundTakeInfo: CMD_HALL.GROWTH_FUND_TAKE,
  MammonInfo: CMD_HALL.MAMMON_RANK,
  WinRaceInfo: CMD_HALL.DAY_WIN_GOLD_RANKING,
  SuperAwardsInfo: CMD_HALL.QUERY_SEC_SKILL,
  SuperAwardsReserveInfo: CMD_HALL.RESERVE_SEC_SKILL,
  SuperAwardsCanBuyInfo: CMD_HALL.CAN_BUY_SEC_SKILL,
};

/** Tasks and activities. Each field contains the last answer, including refusals: the screens show them. */
class TaskSystemInfoModel extends hallModel('TaskSystemInfo', ANSWERS, () => ({
  /** Contains all three kinds, one after the other. */
  taskList: [] as TaskList,
  taskItem: null as Received<typeof CMD_HALL.DO_TASK_WIN> | null,
  ZhuanzhuanLeInfo: null as Received<typeof CMD_HALL.QUERY_ZHUANZHUANLE_INFO> | null,
  /** The whole festival, then its parts: logins, packs and collected words. */
  doubleSection: null as Received<typeof CMD_HALL.DOUBEL_SECTION> | null,
  LoginItem: null as Read<'loginServer.activity.s2c.BackDoubleFestival.LoginItem'> | null,
  PayItem: [] as Read<'loginServer.activity.s2c.BackDoubleFestival.PayItem'>[],
  collectWordItem: null as Read<'loginServer.activity.s2c.BackDoubleFestival.ActivityItem'> | null,
})) {
  override init() {
    super.init();
    // Builds a receiver that marks the list with its kind before publishing it. The order matters,
    // because `UIManager` derives the mark from the kind at once: kind 2 gives 18 + 2 = 20, the
    // daily tasks.
    const tasks =
      (type: TaskKind) =>
      ({ list }: { list: TaskInfo[] }) =>
        this.setTaskList(Object.assign(list, { type }));

    // The three lists share `taskList` and the three claims share `taskItem`, so a later answer
    // replaces an earlier one even if it is of another kind.
    receive(HallConnection, {
      [CMD_HALL.INTO_TIME_GIFT]: tasks(0),
      [CMD_HALL.INTO_TASK_WIN]: tasks(1),
      [CMD_HALL.INTO_DAY_TASK]: tasks(2),
      [CMD_HALL.DO_TIME_GIFT]: this.setTaskItem,
      [CMD_HALL.DO_TASK_WIN]: this.setTaskItem,
      [CMD_HALL.DO_DAY_TASK]: this.setTaskItem,

      // The field is set before the event, so a listener that reads the model finds the same reels
      // as the event reports.
      [CMD_HALL.QUERY_ZHUANZHUANLE_INFO]: (reels) => {
        this.setZhuanzhuanLeInfo(reels);
        bus.fire('ZHUANZHUANLE_REDPOINT', isReelWaiting(reels));
      },

      // The parts come before the whole. Whoever is bound to `doubleSection` can then read the
      // logins, packs and words of the same answer.
      [CMD_HALL.DOUBEL_SECTION]: (festival) => {
        this.setLoginItem(festival.login);
        this.setPayItem(festival.pay);
        this.setCollectWordItem(festival.activity);
        this.setDoubleSection(festival);
      },
    });

    // Uses the exported constant, which has no value until the constructor has returned. `init`
    // therefore can't be called from the constructor.
    sells(TaskSystemInfo, {
      // The keys are fields of this model, and each function takes that field's answer and returns
      // what is on sale in it.
      SevenNightState: (pack) => skinPackOf(pack, 4),
      MidautumnState: (pack) => skinPackOf(pack, 5),
      GrowthFundInfo: (fund) => fund,
      // These packs carry their name as `buyName`. Copies get it as `name` too, and the stored
      // answer stays unchanged.
      SuperAwardsInfo: ({ payitem }) => payitem.map((pack) => ({ ...pack, name: pack.buyName })),
    });
  }

  /**
   * Requests without data are made by `toHall`; those that carry data are methods that call
   * `send`.
   */
  sendIntoTimeGift = toHall(CMD_HALL.INTO_TIME_GIFT);
  sendIntoTaskWin = toHall(CMD_HALL.INTO_TASK_WIN);
  sendIntoDayTask = toHall(CMD_HALL.INTO_DAY_TASK);

  sendDoTimeGift(task: { id: number }) {
    HallConnection.send(CMD_HALL.DO_TIME_GIFT, task);
  }

  sendDoTaskWin(task: { id: number }) {
    HallConnection.send(CMD_HALL.DO_TASK_WIN, task);
  }

  sendDoDayTask(task: { id: number }) {
    HallConnection.send(CMD_HALL.DO_DAY_TASK, task);
  }

  sendNovice7dayIntoDayTask = toHall(CMD_HALL.INTO_7DAY_TASK);

  /**
   * A task is given by its day and its id together, whereas the red packet below needs just the
   * day.
   */
  sendNovice7dayDone(task: { day: number; id: number }) {
    HallConnection.send(CMD_HALL.DO_NOVICE_7DAY_TASK, task);
  }

  sendNovice7dayOpenRedPacket(packet: { day: number }) {
    HallConnection.send(CMD_HALL.OPEN_7DAY_TASK_PACKET, packet);
  }

  sendSevenNightQuery = toHall(CMD_HALL.SEVEN_NIGHT_QUERY);

  /** `isClick` is 1 if the player wants to claim at once. */
  sendSevenNightInfo({ isClick } = { isClick: 0 }) {
    // Without an argument it sends 0, which asks for the state and claims nothing.
    HallConnection.send(CMD_HALL.SEVEN_NIGHT_INFO, { isClick });
  }

  sendSevenNightGet(task: { id: number }) {
    HallConnection.send(CMD_HALL.SEVEN_NIGHT_GET_ITEM, task);
  }

  sendMidautumnStateQuery = toHall(CMD_HALL.MIDAUTUMN_SKIN_STATE);
  sendQueryZhuanzhuanleInfo = toHall(CMD_HALL.QUERY_ZHUANZHUANLE_INFO);

  /** Turns a reel. */
  sendFireZhuanzhuanleMulti(id: number) {
    // The answer goes to `ZhuanzhuanLeMulti`. This model renews `ZhuanzhuanLeInfo` and fires the
    // red dot's event on the answer to `sendQueryZhuanzhuanleInfo`, not on this one.
    HallConnection.send(CMD_HALL.TURN_ZHUANZHUANLE_INDEX, { id });
  }

  /** Opens the silver box (1) or the gold box (2). */
  sendTakeZhuanzhuanleReward(id: number) {
    HallConnection.send(CMD_HALL.TAKE_ZHUANZHUANLE_BOX, { id });
  }

  sendDoubleSectionQuery = toHall(CMD_HALL.DOUBEL_SECTION);

  sendGetLoginGift(id: number) {
    HallConnection.send(CMD_HALL.GET_LOGIN_PRIZE, { id });
  }

  sendGetTodayGift(id: number) {
    HallConnection.send(CMD_HALL.GET_TODAY_PRIZE, { id });
  }

  /** Exchanges collected words. */
  sendChangeWordReward(id: number) {
    HallConnection.send(CMD_HALL.CHANGE_WORD_REWARD, { id });
  }

  sendLuckyLotteryQuery = toHall(CMD_HALL.LUCKY_LOTTERY_INFO);

  /** Draws once or ten times, on the ordinary wheel (1) or the supreme one (2). */
  sendLuckyLotteryDone(luckyType: number, luckyTimes: number) {
    // Both numbers go out as they are, without a check of their range.
    HallConnection.send(CMD_HALL.LUCKY_LOTTERY_DONE, { luckyType, luckyTimes });
  }

  sendQueryShareInfo = toHall(CMD_HALL.SHARE_INFO);
  sendTakeShareReward = toHall(CMD_HALL.SHARE_TAKE_REWARD);
  sendGrowthFundInfo = toHall(CMD_HALL.GROWTH_FUND_INFO);

  sendGrowthFundTake(level: number, id: number) {
    HallConnection.send(CMD_HALL.GROWTH_FUND_TAKE, { level, id });
  }

  sendQueryMammonInfo = toHall(CMD_HALL.MAMMON_RANK);
  sendQueryWinRaceInfo = toHall(CMD_HALL.DAY_WIN_GOLD_RANKING);
  sendQuerySuperAwardsInfo = toHall(CMD_HALL.QUERY_SEC_SKILL);

  sendQuerySuperAwardsReserveInfo(id: number) {
    HallConnection.send(CMD_HALL.RESERVE_SEC_SKILL, { id });
  }

  /**
   * The answer has its own field, `SuperAwardsCanBuyInfo`, so it doesn't overwrite the one to a
   * reservation.
   */
  sendQuerySuperAwardsBuyInfo(id: number) {
    HallConnection.send(CMD_HALL.CAN_BUY_SEC_SKILL, { id });
  }
}
export const TaskSystemInfo = new TaskSystemInfoModel();
