import { SDKMgr } from '~/common/native/SDKMgr';
import { goBack } from '~/common/ui/back';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { WebPlatform } from '~/platform/web/WebPlatform';

// The names by which the app's shell and host pages ask for something at the web platform.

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

/** Callers also give the login type, which the platform doesn't ask for. */
export const PlatformBindPhone = (phone: string, code: string) => WebHttpHelper.requestBindPhone(phone, code);

/** For the phone's "back", where it reaches the app and not the page. */
export { goBack };

export const wechatLogin = () => SDKMgr.getSDK('wechat')?.wxLogin();
