import { clock } from '~/engine/clock';
import type { Component } from '~/engine/component';
import { BindTool, type Fields, type Model } from '~/engine/observable';
import type { Button } from '~/engine/widgets/button';
import { NO_ANSWER } from '../net/HttpHelper';
import { hasSeenLoss, showTips } from './screens';

export interface Question<T> {
  /** Ignores taps until the answer has come. */
  button?: Button;
  onAnswer?(answer: T): void;
  /** Called first, with or without an answer, even if the screen that asked has closed meanwhile. */
  onEnd?(answer?: T): void;
  /** Whether an answer belongs to this request, for fields that also get others. */
  isMine?(answer: T): boolean;
  /** Called if no answer came; the player has already seen a message. */
  onNoAnswer?(): void;
  /**
   * Requests the current state afterwards, whether an answer came or not: the server may have acted without answering.
   * It does so even if the screen has closed meanwhile, since red dots outside depend on it.
   */
  query?(): void;
}

/** Tells the player that the server has not answered. */
export const showNoAnswer = () => showTips(NO_ANSWER);

/** Seconds within which a second tap belongs to the first. */
const DOUBLE_TAP = 0.3;

/** Seconds that an answer may take. */
const TIMEOUT = 5;

/** The requests for which each component waits. */
const questions = new WeakMap<Component, Set<string>>();

/**
 * Sends a request and waits for the next answer, which a model puts into one of its fields:
 * `ask(this, PayInfo, 'backBuyGiftToItems', () => PayInfo.sendBuyGiftToItemsRequest(order), { button, onAnswer })`.
 * If no answer comes, the player sees a message and may try again. Until then the same request isn't sent twice.
 * Returns a function that ends the waiting, for requests whose effect may come without an answer.
 */
export function ask<T extends Model, F extends keyof Fields<T> & string>(
  asker: Component,
  model: T,
  field: F,
  send: () => void,
  { button, onAnswer, onEnd, isMine, onNoAnswer, query }: Question<NonNullable<Fields<T>[F]>> = {},
): () => void {
  const open = questions.get(asker) ?? new Set();
  const question = `${model._namespace}${field}`;
  if (open.has(question)) return () => {};
  questions.set(asker, open.add(question));
  if (button) button.isDeaf = true;
  const asked = clock.now;

  const end = () => {
    BindTool.unbind(answer);
    timeout.cancel();
    open.delete(question);
    if (!button) return;
    const release = () => {
      button.isDeaf = false;
    };
    // The answer may come before the second tap of a quick double tap.
    const left = asked + DOUBLE_TAP - clock.now;
    if (left > 0) asker.scheduleOnce(release, left);
    else release();
  };
  const answer = BindTool.bind(model, field, ({ value }) => {
    if (value === null || value === undefined || isMine?.(value) === false) return;
    end();
    onEnd?.(value);
    if (asker.isValid) onAnswer?.(value);
    query?.();
  });
  const timeout = clock.after(TIMEOUT, () => {
    end();
    onEnd?.();
    if (asker.isValid) {
      if (!hasSeenLoss(asked)) showNoAnswer();
      onNoAnswer?.();
    }
    query?.();
  });
  send();
  return end;
}

/** Whether a component waits for an answer. */
export const isAsking = (asker: Component) => Boolean(questions.get(asker)?.size);
