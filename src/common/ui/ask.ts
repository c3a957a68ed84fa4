import { clock } from '~/engine/clock';
import type { Component } from '~/engine/component';
import { BindTool, type Fields, type Model } from '~/engine/observable';
import type { Button } from '~/engine/widgets/button';
import { HallConnection } from '../net/connections';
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
  /**
   * How long the answer may take: `PATIENCE` where the player pays, or gets nothing without the answer. If the request has
   * a button, he reads 请稍候 meanwhile.
   */
  seconds?: number;
  /** Called if no answer came; the player has already seen a message. */
  onNoAnswer?(): void;
  /**
   * Requests the current state afterwards, whether an answer came or not: the server may have acted without answering.
   * It does so once more after a late answer, and even if the screen has closed meanwhile, since red dots outside depend
   * on it.
   */
  query?(): void;
}

/** Tells the player that the server has not answered. */
export const showNoAnswer = () => showTips(NO_ANSWER);

/** Seconds within which a second tap belongs to the first. */
const DOUBLE_TAP = 0.3;

/** Seconds that an answer may take. */
const TIMEOUT = 5;
/** The same for requests that mustn't be sent twice, or whose answer mustn't be missed. */
export const PATIENCE = 13;
/** Seconds between two checks of whether the answer was lost with the connection. */
const LOSS_CHECK = 5;
/** Seconds between the messages to a player who has to wait longer than usual. */
const REMINDER = 4;
/** Seconds after the timeout in which an answer still changes what the player sees. */
const LATE = 30;

/** The requests for which each component waits. */
const questions = new WeakMap<Component, Set<string>>();
/** The end of each button's latest request: earlier ones don't let it take taps again. */
const latest = new WeakMap<Button, () => void>();

/**
 * Sends a request and waits for the next answer, which a model puts into one of its fields:
 * `ask(this, PayInfo, 'backBuyGiftToItems', () => PayInfo.sendBuyGiftToItemsRequest(order), { button, onAnswer })`.
 * If no answer comes, the player sees a message and may try again. Until then the same request isn't sent twice. An empty
 * value only ends the waiting: the model has shown the refusal itself. Returns a function that ends the waiting, for
 * requests whose effect may come without an answer.
 */
export function ask<T extends Model, F extends keyof Fields<T> & string>(
  asker: Component,
  model: T,
  field: F,
  send: () => void,
  { button, onAnswer, onEnd, isMine, seconds = TIMEOUT, onNoAnswer, query }: Question<NonNullable<Fields<T>[F]>> = {},
): () => void {
  const open = questions.get(asker) ?? new Set();
  const question = `${model._namespace}${field}`;
  if (open.has(question)) return () => {};
  questions.set(asker, open.add(question));
  const asked = clock.now;

  const onNext = (listener: (answer: NonNullable<Fields<T>[F]> | undefined) => void) =>
    BindTool.bind(model, field, ({ value }) => {
      const answer = value ?? undefined;
      if (answer === undefined || isMine?.(answer) !== false) listener(answer);
    });
  const end = () => {
    BindTool.unbind(answer);
    for (const timer of timers) timer.cancel();
    open.delete(question);
    if (!button) return;
    const release = () => {
      if (latest.get(button) === end) button.isDeaf = false;
    };
    // The answer may come before the second tap of a quick double tap.
    const left = asked + DOUBLE_TAP - clock.now;
    if (left > 0) asker.scheduleOnce(release, left);
    else release();
  };
  if (button) {
    button.isDeaf = true;
    latest.set(button, end);
  }
  const answer = onNext((value) => {
    end();
    onEnd?.(value);
    if (asker.isValid && value !== undefined) onAnswer?.(value);
    query?.();
  });
  const tell = (word: string) => {
    if (asker.isValid && !hasSeenLoss(asked)) showTips(word);
  };
  const giveUp = () => {
    end();
    onEnd?.();
    tell(NO_ANSWER);
    if (asker.isValid) onNoAnswer?.();
    if (!query) return;
    query();
    const late = onNext(() => {
      BindTool.unbind(late);
      // If the player has tried again, the new request does it.
      if (!open.has(question)) query();
    });
    clock.after(LATE, () => BindTool.unbind(late));
  };
  const timers = [
    clock.after(seconds, giveUp),
    // A player who is back after a lost connection gets no answer to what he asked before: he needn't wait longer.
    clock.every(LOSS_CHECK, () => hasSeenLoss(asked) && HallConnection.isIn && giveUp()),
  ];
  if (button && seconds > TIMEOUT) timers.push(clock.every(REMINDER, () => tell('请稍候')));
  send();
  return end;
}

/** Whether a component waits for an answer. */
export const isAsking = (asker: Component) => Boolean(questions.get(asker)?.size);
