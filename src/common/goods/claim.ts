import type { Component } from '~/engine/component';
import type { Fields, Target } from '~/engine/observable';
import { ask, type Question } from '../ui/ask';
import type { RewardGoodsEntry } from '../ui/screens';
import { RewardDesk } from './rewardDesk';

interface Claim<T> extends Question<T> {
  /** The goods that an answer lists. */
  gives(answer: T): RewardGoodsEntry[];
  /** The screen shows the goods itself. If it closes before the answer, the reward popup shows them. */
  isShown?: boolean;
}

/**
 * Like `ask`, for requests whose answer lists goods. They are shown even if the screen has closed meanwhile:
 * `claim(this, SignInfo, 'sign', () => SignInfo.sendSignRequest(), { gives: ({ items }) => goodsList(items) })`.
 */
export function claim<T extends Target, F extends keyof Fields<T> & string>(
  asker: Component,
  model: T,
  field: F,
  send: () => void,
  { gives, isShown = false, ...question }: Claim<NonNullable<Fields<T>[F]>>,
): void {
  let endWait = () => {};
  const begin = () => {
    endWait = RewardDesk.awaitAnswer();
    send();
  };
  const onEnd = (answer?: NonNullable<Fields<T>[F]>) => {
    endWait();
    if (answer) RewardDesk.report(gives(answer), isShown && asker.isValid ? () => {} : undefined);
  };
  ask(asker, model, field, begin, { ...question, onEnd });
}
