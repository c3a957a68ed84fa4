import { bus } from '~/engine/events';
import { observable } from '~/engine/observable';
import { CMD_HALL } from '../../define/CMD_HALL';
import type { Received } from '../../net/commands';
import { HallConnection, receive, toHall } from '../../net/connections';
import type { Read } from '../../net/ProtoBuilder';
import { sells, skinPackOf } from './offers';

export type TaskInfo = Read<'loginServer.activity.s2c.TaskInfo'>;
/** The kind of tasks in a list: timed gifts, achievements or daily tasks. */
export type TaskKind = 0 | 1 | 2;
type TaskList = TaskInfo[] & { type?: TaskKind };

declare module '~/engine/events' {
  interface Events {
    /** Whether a reel can be turned or a box opened. */
    ZHUANZHUANLE_REDPOINT: boolean;
  }
}

/** Whether a reel can be turned or a box opened. */
export const isReelWaiting = ({ boxListState, list }: Received<typeof CMD_HALL.QUERY_ZHUANZHUANLE_INFO>) =>
  boxListState.includes(1) || list.some(({ isActive, reciveMul }) => isActive && reciveMul === 0);

/** Tasks and activities. Each field contains the last answer, including refusals: the screens show them. */
class TaskSystemInfoModel extends observable('TaskSystemInfo', () => ({
  /** Contains all three kinds, one after the other. */
  taskList: [] as TaskList,
  taskItem: null as Received<typeof CMD_HALL.DO_TASK_WIN> | null,
  Novice7dayInfo: null as Received<typeof CMD_HALL.INTO_7DAY_TASK> | null,
  Novice7dayReward: null as Received<typeof CMD_HALL.DO_NOVICE_7DAY_TASK> | null,
  Novice7dayRedPacket: null as Received<typeof CMD_HALL.OPEN_7DAY_TASK_PACKET> | null,
  SevenNightState: null as Received<typeof CMD_HALL.SEVEN_NIGHT_QUERY> | null,
  SevenNightInfo: null as Received<typeof CMD_HALL.SEVEN_NIGHT_INFO> | null,
  SevenNightGet: null as Received<typeof CMD_HALL.SEVEN_NIGHT_GET_ITEM> | null,

  ZhuanzhuanLeInfo: null as Received<typeof CMD_HALL.QUERY_ZHUANZHUANLE_INFO> | null,
  ZhuanzhuanLeMulti: null as Received<typeof CMD_HALL.TURN_ZHUANZHUANLE_INDEX> | null,
  ZhuanzhuanLeReward: null as Received<typeof CMD_HALL.TAKE_ZHUANZHUANLE_BOX> | null,
  /** The whole festival, then its parts: logins, packs and collected words. */
  doubleSection: null as Received<typeof CMD_HALL.DOUBEL_SECTION> | null,
  LoginItem: null as Read<'loginServer.activity.s2c.BackDoubleFestival.LoginItem'> | null,
  PayItem: [] as Read<'loginServer.activity.s2c.BackDoubleFestival.PayItem'>[],
  collectWordItem: null as Read<'loginServer.activity.s2c.BackDoubleFestival.ActivityItem'> | null,
  LoginDayPrize: null as Received<typeof CMD_HALL.GET_LOGIN_PRIZE> | null,
  TodayPrize: null as Received<typeof CMD_HALL.GET_TODAY_PRIZE> | null,
  wordExchange: null as Received<typeof CMD_HALL.CHANGE_WORD_REWARD> | null,
  MidautumnState: null as Received<typeof CMD_HALL.MIDAUTUMN_SKIN_STATE> | null,
  LuckyLotteryInfo: null as Received<typeof CMD_HALL.LUCKY_LOTTERY_INFO> | null,
  LuckyLotteryResult: null as Received<typeof CMD_HALL.LUCKY_LOTTERY_DONE> | null,
  ShareInfo: null as Received<typeof CMD_HALL.SHARE_INFO> | null,
  ShareReward: null as Received<typeof CMD_HALL.SHARE_TAKE_REWARD> | null,
  GrowthFundInfo: null as Received<typeof CMD_HALL.GROWTH_FUND_INFO> | null,
  GrowthFundTakeInfo: null as Received<typeof CMD_HALL.GROWTH_FUND_TAKE> | null,
  MammonInfo: null as Received<typeof CMD_HALL.MAMMON_RANK> | null,
  WinRaceInfo: null as Received<typeof CMD_HALL.DAY_WIN_GOLD_RANKING> | null,
  SuperAwardsInfo: null as Received<typeof CMD_HALL.QUERY_SEC_SKILL> | null,
  SuperAwardsReserveInfo: null as Received<typeof CMD_HALL.RESERVE_SEC_SKILL> | null,
  SuperAwardsCanBuyInfo: null as Received<typeof CMD_HALL.CAN_BUY_SEC_SKILL> | null,
})) {
  init() {
    const tasks =
      (type: TaskKind) =>
      ({ list }: { list: TaskInfo[] }) =>
        this.setTaskList(Object.assign(list, { type }));

    receive(HallConnection, {
      [CMD_HALL.INTO_TIME_GIFT]: tasks(0),
      [CMD_HALL.INTO_TASK_WIN]: tasks(1),
      [CMD_HALL.INTO_DAY_TASK]: tasks(2),
      [CMD_HALL.DO_TIME_GIFT]: this.setTaskItem,
      [CMD_HALL.DO_TASK_WIN]: this.setTaskItem,
      [CMD_HALL.DO_DAY_TASK]: this.setTaskItem,

      [CMD_HALL.INTO_7DAY_TASK]: this.setNovice7dayInfo,
      [CMD_HALL.DO_NOVICE_7DAY_TASK]: this.setNovice7dayReward,
      [CMD_HALL.OPEN_7DAY_TASK_PACKET]: this.setNovice7dayRedPacket,
      [CMD_HALL.SEVEN_NIGHT_QUERY]: this.setSevenNightState,
      [CMD_HALL.SEVEN_NIGHT_INFO]: this.setSevenNightInfo,
      [CMD_HALL.SEVEN_NIGHT_GET_ITEM]: this.setSevenNightGet,
      [CMD_HALL.MIDAUTUMN_SKIN_STATE]: this.setMidautumnState,

      [CMD_HALL.QUERY_ZHUANZHUANLE_INFO]: (reels) => {
        this.setZhuanzhuanLeInfo(reels);
        bus.fire('ZHUANZHUANLE_REDPOINT', isReelWaiting(reels));
      },
      [CMD_HALL.TURN_ZHUANZHUANLE_INDEX]: this.setZhuanzhuanLeMulti,
      [CMD_HALL.TAKE_ZHUANZHUANLE_BOX]: this.setZhuanzhuanLeReward,

      [CMD_HALL.DOUBEL_SECTION]: (festival) => {
        this.setLoginItem(festival.login);
        this.setPayItem(festival.pay);
        this.setCollectWordItem(festival.activity);
        this.setDoubleSection(festival);
      },
      [CMD_HALL.GET_LOGIN_PRIZE]: this.setLoginDayPrize,
      [CMD_HALL.GET_TODAY_PRIZE]: this.setTodayPrize,
      [CMD_HALL.CHANGE_WORD_REWARD]: this.setWordExchange,

      [CMD_HALL.LUCKY_LOTTERY_INFO]: this.setLuckyLotteryInfo,
      [CMD_HALL.LUCKY_LOTTERY_DONE]: this.setLuckyLotteryResult,
      [CMD_HALL.SHARE_INFO]: this.setShareInfo,
      [CMD_HALL.SHARE_TAKE_REWARD]: this.setShareReward,
      [CMD_HALL.GROWTH_FUND_INFO]: this.setGrowthFundInfo,
      [CMD_HALL.GROWTH_FUND_TAKE]: this.setGrowthFundTakeInfo,
      [CMD_HALL.MAMMON_RANK]: this.setMammonInfo,
      [CMD_HALL.DAY_WIN_GOLD_RANKING]: this.setWinRaceInfo,
      [CMD_HALL.QUERY_SEC_SKILL]: this.setSuperAwardsInfo,
      [CMD_HALL.RESERVE_SEC_SKILL]: this.setSuperAwardsReserveInfo,
      [CMD_HALL.CAN_BUY_SEC_SKILL]: this.setSuperAwardsCanBuyInfo,
    });

    sells(TaskSystemInfo, {
      SevenNightState: (pack) => skinPackOf(pack, 4),
      MidautumnState: (pack) => skinPackOf(pack, 5),
      GrowthFundInfo: (fund) => fund,
      SuperAwardsInfo: ({ payitem }) => payitem.map((pack) => ({ ...pack, name: pack.buyName })),
    });
  }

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

  sendNovice7dayDone(task: { day: number; id: number }) {
    HallConnection.send(CMD_HALL.DO_NOVICE_7DAY_TASK, task);
  }

  sendNovice7dayOpenRedPacket(packet: { day: number }) {
    HallConnection.send(CMD_HALL.OPEN_7DAY_TASK_PACKET, packet);
  }

  sendSevenNightQuery = toHall(CMD_HALL.SEVEN_NIGHT_QUERY);

  /** `isClick` is 1 if the player wants to claim at once. */
  sendSevenNightInfo({ isClick } = { isClick: 0 }) {
    HallConnection.send(CMD_HALL.SEVEN_NIGHT_INFO, { isClick });
  }

  sendSevenNightGet(task: { id: number }) {
    HallConnection.send(CMD_HALL.SEVEN_NIGHT_GET_ITEM, task);
  }

  sendMidautumnStateQuery = toHall(CMD_HALL.MIDAUTUMN_SKIN_STATE);
  sendQueryZhuanzhuanleInfo = toHall(CMD_HALL.QUERY_ZHUANZHUANLE_INFO);

  /** Turns a reel. */
  sendFireZhuanzhuanleMulti(id: number) {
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

  sendQuerySuperAwardsBuyInfo(id: number) {
    HallConnection.send(CMD_HALL.CAN_BUY_SEC_SKILL, { id });
  }
}
export const TaskSystemInfo = new TaskSystemInfoModel();
