import { isDone } from '~/common/net/HttpHelper';
import { isAndroid } from '~/config/settings';
import { type OnlineConfig, online, session } from '~/config/state';
import { clock } from '~/engine/clock';
import { log } from '~/engine/log';
import { WebPlatform } from './WebPlatform';

/** Seconds until the platform is asked again. Each further time it has twice as long, up to a limit. */
const FIRST_PAUSE = 3;
const LONGEST_PAUSE = 60;

/**
 * Asks what the web platform switches until it has said so: without it nobody can pay. Resolves when it has answered or
 * kept silent for the first time.
 */
export function loadOnlineConfig(done = () => {}, pause = FIRST_PAUSE) {
  return new Promise<void>((resolve) => {
    const again = () => {
      resolve();
      clock.after(pause, () => loadOnlineConfig(done, Math.min(2 * pause, LONGEST_PAUSE)));
    };
    WebPlatform.syncOnlineConfig((ok, answer) => {
      if (ok && isDone(answer)) {
        apply(answer);
        done();
        resolve();
      } else {
        log.warn('http syncOnlineConfig error', answer.msg);
        again();
      }
    }, again);
  });
}

function apply(answer: OnlineConfig) {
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
