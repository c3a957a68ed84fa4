import { SDKMgr } from '~/common/native/SDKMgr';
import { goBack } from '~/common/ui/back';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { WebPlatform } from '~/platform/web/WebPlatform';

// Requests to the web platform, by the names that the phone app and host pages use

export const { requestVisitorLogin: sendRegisterFast } = WebHttpHelper;

export const {
  requestLoginMerge: PlatformLoginAcount,
  requestPhoneRegCheckCode: PlatformPhoneRegCheckCode,
  requestFindpwdSms: PlatformFindPasswordSmsAuth,
  requestGongGao: PlatFormGongGao,
} = WebPlatform;

export const PlatformLoginPhone = (phone: string, code: string, password: string) =>
  WebPlatform.requestLoginPhone(code, phone, password);

// Callers of these also pass the login type or the player's id, which the platform doesn't need.

export const PlatFromPhoneLogin = (phone: string, code: string) => WebHttpHelper.requestPhoneLogin(phone, code);
export const PlatformPhoneBindCheckCode = (phone: string, type: 1 | 2 | 3) =>
  WebHttpHelper.requestBindphoneSms(phone, type);
export const PlatformBindPhone = (phone: string, code: string) => WebHttpHelper.requestBindPhone(phone, code);

/** For the phone's back key, where the app gets it and not the page. */
export { goBack };

export const wechatLogin = () => SDKMgr.getSDK('wechat')?.wxLogin();
