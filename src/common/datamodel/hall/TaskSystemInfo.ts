import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection, on, receive, toHall } from '~/common/net/connections';
import type { Read } from '~/common/net/ProtoBuilder';
import { bus } from '~/engine/events';
import { observable } from '~/engine/observable';
import { sells, skinPackOf } from './offers';

export type TaskInfo = Read<'loginServer.activity.s2c.TaskInfo'>;
/** Which tasks a list holds: timed gifts, achievements or those of the day. */
export type TaskKind = 0 | 1 | 2;
type TaskList = TaskInfo[] & { type?: TaskKind };

declare module '~/engine/events' {
  interface Events {
    /** Whether a reel or a box of the reel game waits. */
    ZHUANZHUANLE_REDPOINT: boolean;
  }
}

/** A reel can be turned, or a box opened. */
export const isReelWaiting = ({ boxListState, list }: Read<'loginServer.activity.s2c.BackZhuanzhuanleInfo'>) =>
  boxListState.includes(1) || list.some(({ isActive, reciveMul }) => isActive && reciveMul === 0);

/** Tasks and activities. Each field holds the last answer, whatever its `code` says: the screens tell the player. */
class TaskSystemInfoModel extends observable('TaskSystemInfo', () => ({
  /** All three kinds come here in turn. */
  taskList: [] as TaskList,
  taskItem: null as Read<'loginServer.activity.s2c.BackDoTaskWin'> | null,
  Novice7dayInfo: null as Read<'loginServer.novice7Day.s2c.BackIntoNovice7DayTask'> | null,
  Novice7dayReward: null as Read<'loginServer.novice7Day.s2c.BackDoTask'> | null,
  Novice7dayRedPacket: null as Read<'loginServer.novice7Day.s2c.BackOpen7DayTaskPacket'> | null,
  SevenNightState: null as Read<'loginServer.novice7Day.s2c.Back77DayTaskState'> | null,
  SevenNightInfo: null as Read<'loginServer.novice7Day.s2c.BackInto77DayTask'> | null,
  SevenNightGet: null as Read<'loginServer.novice7Day.s2c.BackDo77DayTask'> | null,

  ZhuanzhuanLeInfo: null as Read<'loginServer.activity.s2c.BackZhuanzhuanleInfo'> | null,
  ZhuanzhuanLeMulti: null as Read<'loginServer.activity.s2c.BackZhuanzhuanleResult'> | null,
  ZhuanzhuanLeReward: null as Read<'loginServer.activity.s2c.BackZhuanzhuanleReward'> | null,
  /** The whole festival, and its parts: logins, packs and the collected words. */
  doubleSection: null as Read<'loginServer.activity.s2c.BackDoubleFestival'> | null,
  LoginItem: null as Read<'loginServer.activity.s2c.BackDoubleFestival.LoginItem'> | null,
  PayItem: [] as Read<'loginServer.activity.s2c.BackDoubleFestival.PayItem'>[],
  collectWordItem: null as Read<'loginServer.activity.s2c.BackDoubleFestival.ActivityItem'> | null,
  LoginDayPrize: null as Read<'loginServer.activity.s2c.BackLoginPrizeResult'> | null,
  TodayPrize: null as Read<'loginServer.activity.s2c.BackTodayPrizeResult'> | null,
  wordExchange: null as Read<'loginServer.activity.s2c.backWordChangeReward'> | null,
  MidautumnState: null as Read<'loginServer.novice7Day.s2c.BackMidAutumnState'> | null,
  LuckyLotteryInfo: null as Read<'loginServer.activity.s2c.BackPresentLucky'> | null,
  LuckyLotteryResult: null as Read<'loginServer.activity.s2c.BackDoPresentLucky'> | null,
  ShareInfo: null as Read<'loginServer.activity.s2c.ShareInfo'> | null,
  ShareReward: null as Read<'loginServer.activity.s2c.TakeShareReward'> | null,
  GrowthFundInfo: null as Read<'loginServer.activity.s2c.BackGrowthFund'> | null,
  GrowthFundTakeInfo: null as Read<'loginServer.activity.s2c.BackTakeGrowthFundReward'> | null,
  MammonInfo: null as Read<'loginServer.activity.s2c.BackMammonRanking'> | null,
  WinRaceInfo: null as Read<'loginServer.activity.s2c.BackDayWinGoldRanking'> | null,
  SuperAwardsInfo: null as Read<'loginServer.activity.s2c.BackSuperAwardsInfo'> | null,
  SuperAwardsReserveInfo: null as Read<'loginServer.activity.s2c.SeckillReserve'> | null,
  SuperAwardsCanBuyInfo: null as Read<'loginServer.activity.s2c.SeckillCanBuy'> | null,
})) {
  init() {
    const tasks = (type: TaskKind) =>
      on('loginServer.activity.s2c.BackIntoTimeGift', ({ list }) => this.setTaskList(Object.assign(list, { type })));

    receive(HallConnection, {
      [CMD_HALL.INTO_TIME_GIFT]: tasks(0),
      [CMD_HALL.INTO_TASK_WIN]: tasks(1),
      [CMD_HALL.INTO_DAY_TASK]: tasks(2),
      [CMD_HALL.DO_TIME_GIFT]: on('loginServer.activity.s2c.BackIntoTaskInfo', this.setTaskItem),
      [CMD_HALL.DO_TASK_WIN]: on('loginServer.activity.s2c.BackDoTaskWin', this.setTaskItem),
      [CMD_HALL.DO_DAY_TASK]: on('loginServer.activity.s2c.BackDoDayTask', this.setTaskItem),

      [CMD_HALL.INTO_7DAY_TASK]: on('loginServer.novice7Day.s2c.BackIntoNovice7DayTask', this.setNovice7dayInfo),
      [CMD_HALL.DO_NOVICE_7DAY_TASK]: on('loginServer.novice7Day.s2c.BackDoTask', this.setNovice7dayReward),
      [CMD_HALL.OPEN_7DAY_TASK_PACKET]: on(
        'loginServer.novice7Day.s2c.BackOpen7DayTaskPacket',
        this.setNovice7dayRedPacket,
      ),
      [CMD_HALL.SEVEN_NIGHT_QUERY]: on('loginServer.novice7Day.s2c.Back77DayTaskState', this.setSevenNightState),
      [CMD_HALL.SEVEN_NIGHT_INFO]: on('loginServer.novice7Day.s2c.BackInto77DayTask', this.setSevenNightInfo),
      [CMD_HALL.SEVEN_NIGHT_GET_ITEM]: on('loginServer.novice7Day.s2c.BackDo77DayTask', this.setSevenNightGet),
      [CMD_HALL.MIDAUTUMN_SKIN_STATE]: on('loginServer.novice7Day.s2c.BackMidAutumnState', this.setMidautumnState),

      [CMD_HALL.QUERY_ZHUANZHUANLE_INFO]: on('loginServer.activity.s2c.BackZhuanzhuanleInfo', (reels) => {
        this.setZhuanzhuanLeInfo(reels);
        bus.fire('ZHUANZHUANLE_REDPOINT', isReelWaiting(reels));
      }),
      [CMD_HALL.TURN_ZHUANZHUANLE_INDEX]: on(
        'loginServer.activity.s2c.BackZhuanzhuanleResult',
        this.setZhuanzhuanLeMulti,
      ),
      [CMD_HALL.TAKE_ZHUANZHUANLE_BOX]: on(
        'loginServer.activity.s2c.BackZhuanzhuanleReward',
        this.setZhuanzhuanLeReward,
      ),

      [CMD_HALL.DOUBEL_SECTION]: on('loginServer.activity.s2c.BackDoubleFestival', (festival) => {
        this.setLoginItem(festival.login);
        this.setPayItem(festival.pay);
        this.setCollectWordItem(festival.activity);
        this.setDoubleSection(festival);
      }),
      [CMD_HALL.GET_LOGIN_PRIZE]: on('loginServer.activity.s2c.BackLoginPrizeResult', this.setLoginDayPrize),
      [CMD_HALL.GET_TODAY_PRIZE]: on('loginServer.activity.s2c.BackTodayPrizeResult', this.setTodayPrize),
      [CMD_HALL.CHANGE_WORD_REWARD]: on('loginServer.activity.s2c.backWordChangeReward', this.setWordExchange),

      [CMD_HALL.LUCKY_LOTTERY_INFO]: on('loginServer.activity.s2c.BackPresentLucky', this.setLuckyLotteryInfo),
      [CMD_HALL.LUCKY_LOTTERY_DONE]: on('loginServer.activity.s2c.BackDoPresentLucky', this.setLuckyLotteryResult),
      [CMD_HALL.SHARE_INFO]: on('loginServer.activity.s2c.ShareInfo', this.setShareInfo),
      [CMD_HALL.SHARE_TAKE_REWARD]: on('loginServer.activity.s2c.TakeShareReward', this.setShareReward),
      [CMD_HALL.GROWTH_FUND_INFO]: on('loginServer.activity.s2c.BackGrowthFund', this.setGrowthFundInfo),
      [CMD_HALL.GROWTH_FUND_TAKE]: on('loginServer.activity.s2c.BackTakeGrowthFundReward', this.setGrowthFundTakeInfo),
      [CMD_HALL.MAMMON_RANK]: on('loginServer.activity.s2c.BackMammonRanking', this.setMammonInfo),
      [CMD_HALL.DAY_WIN_GOLD_RANKING]: on('loginServer.activity.s2c.BackDayWinGoldRanking', this.setWinRaceInfo),
      [CMD_HALL.QUERY_SEC_SKILL]: on('loginServer.activity.s2c.BackSuperAwardsInfo', this.setSuperAwardsInfo),
      [CMD_HALL.RESERVE_SEC_SKILL]: on('loginServer.activity.s2c.SeckillReserve', this.setSuperAwardsReserveInfo),
      [CMD_HALL.CAN_BUY_SEC_SKILL]: on('loginServer.activity.s2c.SeckillCanBuy', this.setSuperAwardsCanBuyInfo),
    });

    sells(TaskSystemInfo, {
      SevenNightState: (pack) => skinPackOf(pack, 4),
      MidautumnState: (pack) => skinPackOf(pack, 5),
      GrowthFundInfo: (fund) => fund,
      SuperAwardsInfo: ({ payitem }) => payitem.map((pack) => ({ ...pack, name: pack.buyName })),
    });
  }

  sendIntoTimeGift = toHall(CMD_HALL.INTO_TIME_GIFT, 'loginServer.activity.c2s.IntoTimeGift');
  sendIntoTaskWin = toHall(CMD_HALL.INTO_TASK_WIN, 'loginServer.activity.c2s.IntoTimeGift');
  sendIntoDayTask = toHall(CMD_HALL.INTO_DAY_TASK, 'loginServer.activity.c2s.IntoTimeGift');

  sendDoTimeGift(task: { id: number }) {
    HallConnection.send(CMD_HALL.DO_TIME_GIFT, 'loginServer.activity.c2s.DoTimeGift', task);
  }

  sendDoTaskWin(task: { id: number }) {
    HallConnection.send(CMD_HALL.DO_TASK_WIN, 'loginServer.activity.c2s.DoTaskWin', task);
  }

  sendDoDayTask(task: { id: number }) {
    HallConnection.send(CMD_HALL.DO_DAY_TASK, 'loginServer.activity.c2s.DoDayTask', task);
  }

  sendNovice7dayIntoDayTask = toHall(CMD_HALL.INTO_7DAY_TASK, 'loginServer.novice7Day.c2s.IntoDayTask');

  sendNovice7dayDone(task: { day: number; id: number }) {
    HallConnection.send(CMD_HALL.DO_NOVICE_7DAY_TASK, 'loginServer.novice7Day.c2s.DoNovice7DayTask', task);
  }

  sendNovice7dayOpenRedPacket(packet: { day: number }) {
    HallConnection.send(CMD_HALL.OPEN_7DAY_TASK_PACKET, 'loginServer.novice7Day.c2s.Open7DayTaskPacket', packet);
  }

  sendSevenNightQuery = toHall(CMD_HALL.SEVEN_NIGHT_QUERY, 'loginServer.novice7Day.c2s.Into77DayTaskState');

  /** `isClick` is 1 when the player asked to claim at once. */
  sendSevenNightInfo({ isClick } = { isClick: 0 }) {
    HallConnection.send(CMD_HALL.SEVEN_NIGHT_INFO, 'loginServer.novice7Day.c2s.Into77DayTask', { isClick });
  }

  sendSevenNightGet(task: { id: number }) {
    HallConnection.send(CMD_HALL.SEVEN_NIGHT_GET_ITEM, 'loginServer.novice7Day.c2s.Do77DayTask', task);
  }

  sendMidautumnStateQuery = toHall(CMD_HALL.MIDAUTUMN_SKIN_STATE, 'loginServer.novice7Day.c2s.MidautumnActiveState');
  sendQueryZhuanzhuanleInfo = toHall(
    CMD_HALL.QUERY_ZHUANZHUANLE_INFO,
    'loginServer.activity.c2s.QueryZhuanzhuanleInfo',
  );

  /** Turns a reel. */
  sendFireZhuanzhuanleMulti(id: number) {
    HallConnection.send(CMD_HALL.TURN_ZHUANZHUANLE_INDEX, 'loginServer.activity.c2s.sendZhuanzhuanleDone', { id });
  }

  /** Opens the silver box (1) or the gold box (2). */
  sendTakeZhuanzhuanleReward(id: number) {
    HallConnection.send(CMD_HALL.TAKE_ZHUANZHUANLE_BOX, 'loginServer.activity.c2s.takeZhuanzhuanleReward', { id });
  }

  sendDoubleSectionQuery = toHall(CMD_HALL.DOUBEL_SECTION, 'loginServer.activity.c2s.QueryDoubleFestival');

  sendGetLoginGift(id: number) {
    HallConnection.send(CMD_HALL.GET_LOGIN_PRIZE, 'loginServer.activity.c2s.GetLoginPrize', { id });
  }

  sendGetTodayGift(id: number) {
    HallConnection.send(CMD_HALL.GET_TODAY_PRIZE, 'loginServer.activity.c2s.GetTodayPrize', { id });
  }

  /** Exchanges collected words. */
  sendChangeWordReward(id: number) {
    HallConnection.send(CMD_HALL.CHANGE_WORD_REWARD, 'loginServer.activity.c2s.takeWordChangeReward', { id });
  }

  sendLuckyLotteryQuery = toHall(CMD_HALL.LUCKY_LOTTERY_INFO, 'loginServer.activity.c2s.QueryPresentLucky');

  /** Draws once or ten times on the ordinary wheel (1) or the supreme one (2). */
  sendLuckyLotteryDone(luckyType: number, luckyTimes: number) {
    const draw = { luckyType, luckyTimes };
    HallConnection.send(CMD_HALL.LUCKY_LOTTERY_DONE, 'loginServer.activity.c2s.DoPresentLucky', draw);
  }

  sendQueryShareInfo = toHall(CMD_HALL.SHARE_INFO, 'loginServer.activity.c2s.ShareInfo');
  sendTakeShareReward = toHall(CMD_HALL.SHARE_TAKE_REWARD, 'loginServer.activity.c2s.TakeShareReward');
  sendGrowthFundInfo = toHall(CMD_HALL.GROWTH_FUND_INFO, 'loginServer.activity.c2s.QueryGrowthFundTask');

  sendGrowthFundTake(level: number, id: number) {
    HallConnection.send(CMD_HALL.GROWTH_FUND_TAKE, 'loginServer.activity.c2s.TakeGrowthFundReward', { level, id });
  }

  sendQueryMammonInfo = toHall(CMD_HALL.MAMMON_RANK, 'loginServer.activity.c2s.QueryMammonRanking');
  sendQueryWinRaceInfo = toHall(CMD_HALL.DAY_WIN_GOLD_RANKING, 'loginServer.activity.c2s.QueryDayWinGoldRanking');
  sendQuerySuperAwardsInfo = toHall(CMD_HALL.QUERY_SEC_SKILL, 'loginServer.activity.c2s.QuerySuperAwardsInfo');

  sendQuerySuperAwardsReserveInfo(id: number) {
    HallConnection.send(CMD_HALL.RESERVE_SEC_SKILL, 'loginServer.activity.c2s.SeckillReserve', { id });
  }

  sendQuerySuperAwardsBuyInfo(id: number) {
    HallConnection.send(CMD_HALL.CAN_BUY_SEC_SKILL, 'loginServer.activity.c2s.SeckillCanBuy', { id });
  }
}
export const TaskSystemInfo = new TaskSystemInfoModel();
