import { SDKMgr } from '~/common/native/SDKMgr';
import { goBack } from '~/common/ui/back';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { WebPlatform } from '~/platform/web/WebPlatform';

// Requests to the web platform, by the names that the phone app and host pages use

export const {
  requestVisitorLogin: sendRegisterFast,
  requestPhoneLogin: PlatFromPhoneLogin,
  requestBindphoneSms: PlatformPhoneBindCheckCode,
} = WebHttpHelper;

export const {
  requestLoginMerge: PlatformLoginAcount,
  requestPhoneRegCheckCode: PlatformPhoneRegCheckCode,
  requestFindpwdSms: PlatformFindPasswordSmsAuth,
  requestGongGao: PlatFormGongGao,
} = WebPlatform;

export const PlatformLoginPhone = (phone: string, code: string, password: string) =>
  WebPlatform.requestLoginPhone(code, phone, password);

/** Callers also pass the login type, which the platform doesn't need. */
export const PlatformBindPhone = (phone: string, code: string) => WebHttpHelper.requestBindPhone(phone, code);

/** For the phone's back key, where the app gets it and not the page. */
export { goBack };

export const wechatLogin = () => SDKMgr.getSDK('wechat')?.wxLogin();
