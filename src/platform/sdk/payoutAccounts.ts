import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { TX_ALIPAY, TX_WECHAT } from '~/common/datamodel/hall/HallExternInfo';
import { storage } from '~/engine/storage';

const KEYS: Record<number, string> = { [TX_ALIPAY]: 'AliPay_openid', [TX_WECHAT]: 'Wechat_openid' };
/** Beside each account stands whose it is: nobody's money goes to who played here before. */
const ownerKey = (txType: number) => `${KEYS[txType]}_user`;

/** Remembers the account that the player's exchanges are paid out to. */
export function keepPayoutAccount(txType: number, openId: string) {
  storage.set(KEYS[txType]!, openId);
  storage.set(ownerKey(txType), String(AccountInfo.userId));
}

/** The player's own account at Alipay or WeChat, unless he is still to be asked for it. */
export const payoutAccount = (txType: number) =>
  storage.get(ownerKey(txType)) === String(AccountInfo.userId) ? storage.get(KEYS[txType]!) : null;
