import type { Component } from '~/engine/component';
import type { Fields, Target } from '~/engine/observable';
import { ask, type Question } from '../ui/ask';
import type { RewardGoodsEntry } from '../ui/screens';
import { RewardDesk } from './rewardDesk';

interface Claim<T> extends Question<T> {
  /** The goods that an answer brings. */
  gives(answer: T): RewardGoodsEntry[];
  /** The screen shows them by itself. If it has closed before the answer, the reward popup does. */
  isShown?: boolean;
}

/**
 * Asks for something whose answer lists goods, and shows them, wherever the player is by then:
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
