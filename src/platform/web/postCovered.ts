import { type AnswerHandler, HttpHelper } from '~/common/net/HttpHelper';
import { showBusy } from '~/common/ui/screens';

/** Posts what leads to a payment, and covers the screen until the answer: a player who sees nothing would pay again. */
export function postCovered<T extends object>(
  url: string,
  body: string,
  callback: AnswerHandler<T>,
  noAnswer?: () => void,
) {
  const cover = showBusy('请稍候');
  const useAnswer: AnswerHandler<T> = (...result) => {
    cover?.destroy();
    callback(...result);
  };
  HttpHelper.postBody(url, body, useAnswer, () => {
    cover?.destroy();
    noAnswer?.();
  });
}
