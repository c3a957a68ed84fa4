import { type AnswerHandler, type FormAnswer, isDone } from '~/common/net/HttpHelper';
import { showNoAnswer } from '~/common/ui/ask';
import { showBusy } from '~/common/ui/screens';
import { forPlayer, session, type UserInfo } from '~/config/state';
import { showMessage, WebHttpHelper } from './WebHttpHelper';

/** Where a player may have to prove his name: the platform's type of check, and the field in its answer. */
const CHECKS = {
  /** A fault of the platform must not shut the rooms. */
  room: { type: 2, mark: 'is_vip_card', needsReadableAnswer: false },
  payment: { type: 3, mark: 'is_pay_card', needsReadableAnswer: true },
  exchange: { type: 4, mark: 'is_exchange_card', needsReadableAnswer: true },
} as const;

interface Ways {
  /** Called if he has to prove his name first. */
  prove(): void;
  goOn(): void;
  onAnswer?(answer: FormAnswer): void;
}

/** The player whose request has no answer yet. */
let asking: UserInfo | undefined;

/**
 * Asks the platform whether the player has to prove his name, unless he has done so. Only one request runs at a time.
 */
export function checkName(check: keyof typeof CHECKS, { prove, goOn, onAnswer }: Ways) {
  if (session.MyUserInfo.isRealName) {
    goOn();
    return;
  }
  if (asking === session.MyUserInfo) return;
  asking = session.MyUserInfo;
  const { type, mark, needsReadableAnswer } = CHECKS[check];
  const wait = showBusy('请稍候');
  const end = () => {
    asking = undefined;
    wait?.destroy();
  };
  const useAnswer: AnswerHandler<FormAnswer> = (ok, answer) => {
    end();
    if (ok) onAnswer?.(answer);
    if (ok && isDone(answer) && Number(answer[mark]) === 1) prove();
    else if (ok || !needsReadableAnswer) goOn();
    else showMessage(answer);
  };
  const onSilence = () => {
    end();
    showNoAnswer();
  };
  WebHttpHelper.checkCard(type, forPlayer(useAnswer), forPlayer(onSilence));
}
