import { type FormAnswer, isDone } from '~/common/net/HttpHelper';
import { tellSilence } from '~/common/ui/ask';
import { showBusy } from '~/common/ui/screens';
import { session } from '~/config/state';
import { tell, WebHttpHelper } from './WebHttpHelper';

/** What a player may have to prove his name for: the number of the platform's check, and the mark in its answer. */
const CHECKS = {
  room: { type: 2, mark: 'is_vip_card' },
  payment: { type: 3, mark: 'is_pay_card' },
  exchange: { type: 4, mark: 'is_exchange_card' },
} as const;

interface Ways {
  /** He has to prove it first. */
  prove(): void;
  goOn(): void;
  hear?(answer: FormAnswer): void;
}

let isAsking = false;

/** Asks whether the player has to prove his name, if he has not. One question is asked at a time, whoever has it. */
export function checkName(check: keyof typeof CHECKS, { prove, goOn, hear }: Ways) {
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
      if (!ok) tell(answer);
      else {
        hear?.(answer);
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
