import { album } from '~/common/native/album';
import { openAddress } from '~/common/native/device';
import { methodsOf, PlatformHelper } from '~/common/native/native';
import { SDKMgr } from '~/common/native/SDKMgr';
import { compareVersion } from '~/common/tool/format';
import { showTips } from '~/common/ui/screens';
import { settings } from '~/config/settings';
import { session } from '~/config/state';
import { bus } from '~/engine/events';
import { ALiPay } from './ALiPay';
import { BaiduHelper, GismSDK, monitor, RangersAppInfo } from './analytics';
import { wechat } from './wechat';

/** The customer-service chat. */
const live800 = {
  /**
   * Opens the chat and shows its staff who is asking. Old Android apps, and all other systems, open its web page in the
   * system's browser instead.
   */
  callKefu(userId = 88888, nickName = '匿名用户', vip = 0) {
    if (!PlatformHelper.isNativeAndroid() || compareVersion('1.0.2', SDKMgr.getAppVersion())) {
      openAddress(settings.customerService);
      return;
    }
    const record = [
      { userid: userId },
      { key: 'real_name', value: nickName },
      { index: 0, key: 'id', label: '用户id', value: userId },
      { index: 1, key: 'vip', label: 'vip等级', value: vip },
      { index: 2, key: 'banben', label: '版本号', value: session.appJsVersion },
      { index: 3, key: 'qudao', label: '渠道号', value: SDKMgr.channel },
    ];
    SDKMgr.callShellMethod('openqiyuKF', 'V', JSON.stringify(record));
  },
  /** Signs the player out of the chat: the next one on this device may be somebody else. */
  kfLoginOut: () => SDKMgr.callShellMethod('loginOutKf', 'V'),

  // For callers outside the game: the phone app, host pages and the console
  callKefuNull: () => SDKMgr.callShellMethod('consultService', 'V'),
};

const callOaid = methodsOf('com/example/app/OaidHelper');
const Oaid = {
  getOaid: () => callOaid('getOaid', 'S'),
  getVaid: () => callOaid('getVaid', 'S'),
  getAaid: () => callOaid('getAaid', 'S'),
};

const callVideo = methodsOf('com/example/app/ttapi/TTGameRewardVideo');

declare module '~/engine/events' {
  interface Events {
    /** How a video for a reward ended: 1 when it was watched to the end. */
    REWARD_AD_CODE: number;
  }
}

/** Videos that reward the player for watching. */
const TTAD = {
  init: () => SDKMgr.onRegisterCallback('rewardCallback', 'TTAD', 'rewardCallback'),
  /** 1: watched to the end. */
  rewardCallback(eventCode: number | string) {
    const code = Number(eventCode);
    if (code !== 1) showTips(`播放失败,eventCode:${code}`);
    bus.fire('REWARD_AD_CODE', code);
  },

  // For callers outside the game: the phone app, host pages and the console
  loadRewardAd: () => callVideo('initLoad', 'V'),
  showRewardAd: () => callVideo('showRewardVideoAd', 'V'),
};

/** The SDKs by their names in the game, in the order in which they start. */
export const adapters = { wechat, ALiPay, live800, monitor, Oaid, TTAD, GismSDK, RangersAppInfo, BaiduHelper, album };
type Adapters = typeof adapters;
declare module '~/common/native/SDKMgr' {
  interface SDKs extends Adapters {}
}
