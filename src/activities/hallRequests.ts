import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { MessageInfo } from '~/common/datamodel/hall/MessageInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { RankingInfo } from '~/common/datamodel/hall/RankingInfo';
import { SignInfo } from '~/common/datamodel/hall/SignInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { activities } from './activities';

/** The shop comes before the payments: it tells which of them counted double. */
const OWN = [
  HallGoodsInfo.sendGoodslistInfoRequest,
  PayInfo.sendPayOrderItemsRequest,
  PayInfo.sendQueryVipPrivilegenInfoList,
  PayInfo.sendPaymentNotifyRequest,
  MessageInfo.sendRequestMessageRequest,
  RankingInfo.sendScoreActivityRequest,
  SignInfo.sendIntoSignRequest,
  PayInfo.sendAutoFireCardRequest,
  TaskSystemInfo.sendIntoTimeGift,
  TaskSystemInfo.sendIntoTaskWin,
  TaskSystemInfo.sendIntoDayTask,
  AccountInfo.sendIntoSkinInfo,
];

/**
 * Asks the hall server, all at once, for what the hall's buttons and badges show, and for what the activities ask: when
 * the hall opens, with a new day, and after each absence. The answers come in any order and reach whoever shows them
 * through the models' fields.
 */
export function requestHallData() {
  for (const ask of [...OWN, ...activities.flatMap(({ asks = [] }) => asks)]) ask();
}
