import { type AnswerHandler, type FormAnswer, isDone } from '~/common/net/HttpHelper';
import { forPlayer, online } from '~/config/state';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';

/** The platform's type of check for exchanging vouchers for money. */
const EXCHANGE = 5;

/** Remembers whether the player may exchange vouchers for money. Other checks of the platform say so, too. */
export function keepExchange(answer: FormAnswer) {
  if (isDone(answer)) online.exchange = Number(answer.exchange) === 1;
}

/** Asks the web platform for it. `then` is not called if no answer comes. */
export function checkExchange(then = () => {}) {
  const useAnswer: AnswerHandler<FormAnswer> = (ok, answer) => {
    if (!ok) return;
    keepExchange(answer);
    then();
  };
  WebHttpHelper.checkCard(EXCHANGE, forPlayer(useAnswer));
}
