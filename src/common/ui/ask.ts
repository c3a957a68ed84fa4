import { clock } from '~/engine/clock';
import type { Component } from '~/engine/component';
import { BindTool, type Fields, type Target } from '~/engine/observable';
import type { Button } from '~/engine/widgets/button';
import { NO_ANSWER } from '../net/HttpHelper';
import { hasSeenLoss, type RewardGoodsEntry, showRewardLayer, showTips } from './screens';

interface Question<T> {
  /** Deaf until the answer is there. */
  button?: Button;
  onAnswer?(answer: T): void;
  /** The goods that an answer brings: the player sees them, also when whoever asked has closed meanwhile. */
  gives?(answer: T): RewardGoodsEntry[];
  /** Whether an answer is the one that was asked for, where others are told the same way. */
  isMine?(answer: T): boolean;
  /** When none came; the player has been told. */
  onSilence?(): void;
  /** Asks how things stand now, whatever came of it: what was never answered may have been done all the same. */
  query?(): void;
}

/** What a player reads whose question stays without an answer. */
export const tellSilence = () => showTips(NO_ANSWER);

/** Seconds in which two taps are one. */
const HASTE = 0.3;

/** Seconds that an answer may take. */
const PATIENCE = 5;

/** What each component waits for. */
const questions = new WeakMap<Component, Set<string>>();

/**
 * Sends a request and hears the next answer to it, which a model tells in one of its fields:
 * `ask(this, PayInfo, 'backBuyGiftToItems', () => PayInfo.sendBuyGiftToItemsRequest(order), { button, onAnswer })`.
 * Without an answer the player gets a word and may try again. Until then nothing is asked twice.
 */
export function ask<T extends Target, F extends keyof Fields<T> & string>(
  asker: Component,
  model: T,
  field: F,
  send: () => void,
  { button, onAnswer, gives, isMine, onSilence, query }: Question<NonNullable<Fields<T>[F]>> = {},
): void {
  const open = questions.get(asker) ?? new Set();
  const question = `${model._namespace}${field}`;
  if (open.has(question)) return;
  questions.set(asker, open.add(question));
  if (button) button.isDeaf = true;
  const asked = clock.now;

  const end = () => {
    BindTool.unbind(answer);
    patience.cancel();
    open.delete(question);
    if (!button) return;
    const hear = () => {
      button.isDeaf = false;
    };
    // An answer may be faster than the second tap of a hasty finger.
    const rest = asked + HASTE - clock.now;
    if (rest > 0) asker.scheduleOnce(hear, rest);
    else hear();
  };
  const answer = BindTool.bind(model, field, ({ value }) => {
    if (value === null || value === undefined || isMine?.(value) === false) return;
    end();
    const goods = gives?.(value) ?? [];
    if (goods.length) showRewardLayer(goods);
    if (!asker.isValid) return;
    onAnswer?.(value);
    query?.();
  });
  const patience = clock.after(PATIENCE, () => {
    end();
    if (!asker.isValid) return;
    if (!hasSeenLoss(asked)) tellSilence();
    onSilence?.();
    query?.();
  });
  send();
}

/** Whether a component waits for an answer. */
export const isAsking = (asker: Component) => Boolean(questions.get(asker)?.size);
