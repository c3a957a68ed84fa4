/*
 * Checks `onNewDay` against a simulated clock around midnight. `openAt` ties the device's date to
 * `clock.now`, so advancing the clock moves the timers and the date together, while
 * `serverTime.learn` plays the part of a server's answer. Both are shared by the tests, so the
 * hooks put them back.
 */
import { afterAll, afterEach, expect, test } from 'vitest';
import { clock } from '~/engine/clock';
import { Component } from '~/engine/component';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { serverTime } from '../tool/serverTime';
import { onNewDay } from './newDay';

const { date } = clock;
afterAll(() => {
  clock.date = date;
});
afterEach(() => serverTime.learn(clock.date() / 1000));

/**
 * Opens a screen shortly before midnight. `daysAfter` waits some seconds and returns how many new days the screen has
 * noticed.
 */
function openAt(evening: Date) {
  const since = clock.now;
  clock.date = () => evening.getTime() + (clock.now - since) * 1000;
  const screen = new (class extends Component {})();
  director.runScene(new Node('scene'));
  director.scene!.addChild(new Node()).addComponent(screen);
  let days = 0;
  onNewDay(screen, () => days++);
  const daysAfter = (seconds: number) => {
    clock.advance(seconds);
    return days;
  };
  return { screen, daysAfter };
}

test('an open screen notices each new day once, until it closes', () => {
  const { screen, daysAfter } = openAt(new Date(2024, 4, 31, 23, 59, 50));
  // Counted from 23:59:50, 14 seconds lead to 00:00:04, before the shortest delay of 5. Another 90
  // lead to 94 seconds after midnight, which is the longest delay (5 + 89), so the result doesn't
  // depend on the player's pid.
  expect([daysAfter(14), daysAfter(90), daysAfter(3600), daysAfter(86_400)]).toEqual([0, 1, 1, 2]);
  screen.node.destroy();
  director.step(0.1);
  expect(daysAfter(86_400)).toBe(2);
});

test('a day that had begun only on the device counts again when it begins for the servers', () => {
  const { daysAfter } = openAt(new Date(2024, 4, 31, 23, 59, 50));
  // Some messages have a count in the field for the time.
  serverTime.learn(75);
  expect(daysAfter(120)).toBe(1);
  serverTime.learn(new Date(2024, 4, 31, 23, 59, 50).getTime() / 1000);
  // The learned time puts midnight ahead again: 10 seconds only reach it, and 100 more exceed the
  // longest delay, so the day counts a second time.
  expect([daysAfter(10), daysAfter(100), daysAfter(3600)]).toEqual([1, 2, 2]);
});
