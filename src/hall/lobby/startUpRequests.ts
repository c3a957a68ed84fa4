/*
 * Sends a burst of queries without arguments through the hall's data models and returns without
 * waiting for a reply. It hands nothing back, so a caller can't tell from it when the data is
 * complete or whether a query failed. Whoever shows the data has to watch the models.
 */
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { MessageInfo } from '~/common/datamodel/hall/MessageInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { RankingInfo } from '~/common/datamodel/hall/RankingInfo';
import { SignInfo } from '~/common/datamodel/hall/SignInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';

/**
 * Asks the hall server, all at once, for what the hall's buttons and badges show. The answers come in any order and
 * reach the hall through the models' fields.
 */
export function requestHallData() {
  // The calls run one after another in the same turn, so an exception in one would keep those
  // below it from being sent.
  HallGoodsInfo.sendGoodslistInfoRequest();
  PayInfo.sendPayOrderItemsRequest();
  PayInfo.sendQueryVipPrivilegenInfoList();
  PayInfo.sendPaymentNotifyRequest();
  MessageInfo.sendRequestMessageRequest();
  RankingInfo.sendScoreActivityRequest();
  SignInfo.sendIntoSignRequest();
  PayInfo.sendQueryWeekZZCardRequest();
  PayInfo.sendAutoFireCardRequest();
  TaskSystemInfo.sendIntoTimeGift();
  TaskSystemInfo.sendIntoTaskWin();
  TaskSystemInfo.sendIntoDayTask();
  PayInfo.sendQueryDayTaskHBState();
  PayInfo.sendQueryIntoDayTask();
  PayInfo.sendQueryWeekDiscountRequset();
  PayInfo.sendQueryChargeOrderState();
  TaskSystemInfo.sendQueryZhuanzhuanleInfo();
  AccountInfo.sendIntoSkinInfo();
  TaskSystemInfo.sendSevenNightQuery();
  TaskSystemInfo.sendMidautumnStateQuery();
  // Until `TaskSystemInfo.doubleSection` is set and open, a tap on the festival button only shows
  // that the activity has expired.
  TaskSystemInfo.sendDoubleSectionQuery();
  PayInfo.sendQueryNewPlayerPackageInfo();
  TaskSystemInfo.sendQueryShareInfo();
  PayInfo.sendQueryInvestPlan();
  PayInfo.sendQueryElevenGiftInfo();
  PayInfo.sendQueryDouble11GiftRequset();
  TaskSystemInfo.sendGrowthFundInfo();
  TaskSystemInfo.sendQueryMammonInfo();
  TaskSystemInfo.sendQueryWinRaceInfo();
  TaskSystemInfo.sendQuerySuperAwardsInfo();
}
