import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { TX_ALIPAY, TX_WECHAT } from '~/common/datamodel/hall/HallExternInfo';
import { storage } from '~/engine/storage';

const KEYS: Record<number, string> = { [TX_ALIPAY]: 'AliPay_openid', [TX_WECHAT]: 'Wechat_openid' };
/** Each account is stored with its owner, so that nobody's money goes to another player of this device. */
const ownerKey = (txType: number) => `${KEYS[txType]}_user`;

/** Stores the account to which the player's exchanges are paid out. */
export function keepPayoutAccount(txType: number, openId: string) {
  storage.set(KEYS[txType]!, openId);
  storage.set(ownerKey(txType), String(AccountInfo.userId));
}

/** The player's own account at Alipay or WeChat; null if he has to be asked for it. */
export const payoutAccount = (txType: number) =>
  storage.get(ownerKey(txType)) === String(AccountInfo.userId) ? storage.get(KEYS[txType]!) : null;
