/*
 * Clears the data of the last player from the shared models when the account changes. Most models
 * go back to their initial fields through one list, the activities bring their own services, and
 * two others have their own way to clear. A new model with data about a player must be added to
 * the list, or the next player sees the old values until the server answers.
 */
import { activities } from '~/activities/activities';
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import { TaskInfo } from '~/common/datamodel/game/TaskInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { BountyInfo } from '~/common/datamodel/hall/BountyInfo';
import { GuideInfo } from '~/common/datamodel/hall/GuideInfo';
import { HallActivityInfo } from '~/common/datamodel/hall/HallActivityInfo';
import { HallExternInfo } from '~/common/datamodel/hall/HallExternInfo';
import { HallFortUpgradeInfo } from '~/common/datamodel/hall/HallFortUpgradeInfo';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { HallTaskInfo } from '~/common/datamodel/hall/HallTaskInfo';
import { MessageInfo } from '~/common/datamodel/hall/MessageInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { RescueCoinInfo } from '~/common/datamodel/hall/RescueCoinInfo';
import { SignInfo } from '~/common/datamodel/hall/SignInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { UIManager } from '~/common/datamodel/hall/UIManager';
import { ZhaoCaiInfo } from '~/common/datamodel/hall/ZhaoCaiInfo';

/** What the servers have told about one player only. */
const OWN = [
  AccountInfo,
  BountyInfo,
  GuideInfo,
  HallActivityInfo,
  HallExternInfo,
  HallFortUpgradeInfo,
  HallGoodsInfo,
  HallTaskInfo,
  PayInfo,
  RescueCoinInfo,
  RoomInfo,
  SignInfo,
  TaskInfo,
  TaskSystemInfo,
  ZhaoCaiInfo,
];

/** Whoever signs in next sees nothing of the last player's, not even until the answers of his own come. */
export function forgetPlayer() {
  for (const model of OWN) model.resetFields();
  // An activity may have no services, and a service may have nothing to reset; both are skipped.
  for (const service of activities.flatMap(({ services = {} }) => Object.values(services))) service.resetFields?.();
  // These two aren't in the list, because they are cleared by methods of their own instead of
  // resetFields.
  MessageInfo.initData();
  UIManager.clearMarks();
}
