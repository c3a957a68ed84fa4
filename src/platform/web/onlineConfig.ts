import { isDone } from '~/common/net/HttpHelper';
import { isAndroid } from '~/config/settings';
import { type OnlineConfig, online, session } from '~/config/state';
import { clock, type Timer } from '~/engine/clock';
import { bus } from '~/engine/events';
import { log } from '~/engine/log';
import { WebPlatform } from './WebPlatform';

/** Seconds until the next try. They double with each one, up to the limit. */
const FIRST_PAUSE = 3;
const LONGEST_PAUSE = 60;

declare module '~/engine/events' {
  interface Events {
    onlineConfigCame: undefined;
  }
}

let next: Timer | undefined;

/**
 * Loads the platform's switches, and tries until it succeeds: without them nobody can pay. A further call tries at once,
 * in place of the earlier one's next try. Resolves after the first try, even if that failed.
 */
export function loadOnlineConfig(pause = FIRST_PAUSE) {
  next?.cancel();
  return new Promise<void>((resolve) => {
    const again = () => {
      resolve();
      next?.cancel();
      next = clock.after(pause, () => loadOnlineConfig(Math.min(2 * pause, LONGEST_PAUSE)));
    };
    WebPlatform.syncOnlineConfig((ok, answer) => {
      if (ok && isDone(answer)) {
        apply(answer);
        bus.fire('onlineConfigCame');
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
  const isTest = session.APP_CHANNEL === 'testapk';
  online.isStopService = isOn('state') && !isTest;
  if (isAndroid()) online.isUpdateCDN = isTest || Boolean(Number.parseInt(String(answer.game_download), 10));
  online.stopTips = answer.content;
  online.serverMsg = answer;
}
