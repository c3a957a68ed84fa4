import { type FormAnswer, isDone } from '~/common/net/HttpHelper';
import { tellSilence } from '~/common/ui/ask';
import { showBusy } from '~/common/ui/screens';
import { session } from '~/config/state';
import { showMessage, WebHttpHelper } from './WebHttpHelper';

/** Where a player may have to prove his name: the platform's type of check, and the field in its answer. */
const CHECKS = {
  room: { type: 2, mark: 'is_vip_card' },
  payment: { type: 3, mark: 'is_pay_card' },
  exchange: { type: 4, mark: 'is_exchange_card' },
} as const;

interface Ways {
  /** Called if he has to prove his name first. */
  prove(): void;
  goOn(): void;
  onAnswer?(answer: FormAnswer): void;
}

let isAsking = false;

/**
 * Asks the platform whether the player has to prove his name, unless he has done so. Only one request runs at a time.
 */
export function checkName(check: keyof typeof CHECKS, { prove, goOn, onAnswer }: Ways) {
  if (session.realName) {
    goOn();
    return;
  }
  if (isAsking) return;
  isAsking = true;
  const { type, mark } = CHECKS[check];
  const wait = showBusy('请稍候');
  const end = () => {
    isAsking = false;
    wait?.destroy();
  };
  WebHttpHelper.checkCard(
    type,
    (ok, answer) => {
      end();
      if (!ok) showMessage(answer);
      else {
        onAnswer?.(answer);
        if (isDone(answer) && Number(answer[mark]) === 1) prove();
        else goOn();
      }
    },
    () => {
      end();
      tellSilence();
    },
  );
}
