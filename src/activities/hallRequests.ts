import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { MessageInfo } from '~/common/datamodel/hall/MessageInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { RankingInfo } from '~/common/datamodel/hall/RankingInfo';
import { SignInfo } from '~/common/datamodel/hall/SignInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { activities } from './activities';

const OWN = [
  HallGoodsInfo.sendGoodslistInfoRequest,
  PayInfo.sendPayOrderItemsRequest,
  PayInfo.sendQueryVipPrivilegenInfoList,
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
 * Sends all requests for the data that the hall's buttons and red dots show, including those of the activities. This
 * happens when the hall opens, on a new day, and after each lost connection or sleep. The answers arrive in any order,
 * and reach the screens through the models.
 */
export function requestHallData() {
  for (const send of [...OWN, ...activities.flatMap(({ requests = [] }) => requests)]) send();
  // Last, since the lists above say what is in the packs that were paid for.
  PayInfo.sendPaymentNotifyRequest();
}
