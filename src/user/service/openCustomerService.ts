import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { SDKMgr } from '~/common/native/SDKMgr';

/** Opens the chat with the staff, who see which player is asking. */
export function openCustomerService() {
  const { userId, nickName, menberOrder } = AccountInfo;
  SDKMgr.getSDK('live800')?.callKefu(userId, nickName, menberOrder);
}
