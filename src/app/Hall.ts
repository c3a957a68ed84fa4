import { signOut } from '~/account/signOut';
import { SDKMgr } from '~/common/native/SDKMgr';
import { isDone } from '~/common/net/HttpHelper';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import { isAndroid } from '~/config/settings';
import { type OnlineConfig, online, session } from '~/config/state';
import { log } from '~/engine/log';
import { adapters } from '~/platform/sdk/adapters';
import { WebPlatform } from '~/platform/web/WebPlatform';
import { publish } from './publish';
import { services } from './services';

/** Composes the program and starts it. */
export const Hall = {
  /** Starts every service, once. The online configuration may come later. */
  init() {
    loadSchemas();
    publish(Hall);
    WebPlatform.syncOnlineConfig((ok, answer) => {
      if (ok && isDone(answer)) applyOnlineConfig(answer);
      else log.warn('http syncOnlineConfig error', answer.msg);
    });
    for (const service of Object.values(services)) service.init();
    SDKMgr.init(adapters);
    adapters.GismSDK.initSDK();
  },

  exitGame: signOut,
};

function applyOnlineConfig(answer: OnlineConfig) {
  const isOn = (field: string) => Number(answer[field]) === 1;
  online.payChannel = Number(isOn('wx_pay')) + 2 * Number(isOn('zfb_pay')) + 4 * Number(isOn('yi_pay'));
  if (isAndroid()) {
    const isTest = session.APP_CHANNEL === 'testapk';
    online.isStopService = isOn('state') && !isTest;
    online.isUpdateCDN = isTest || Boolean(Number.parseInt(String(answer.game_download), 10));
  }
  online.stopTips = answer.content;
  online.serverMsg = answer;
}
