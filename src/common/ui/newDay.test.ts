import { expect, test } from 'vitest';
import { clock } from '~/engine/clock';
import { Component } from '~/engine/component';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { onNewDay } from './newDay';

test('a day that begins while a screen is open is told once, for as long as the screen is there', () => {
  const start = new Date(2024, 4, 31, 23, 59, 50).getTime();
  const since = clock.now;
  clock.date = () => start + (clock.now - since) * 1000;
  const screen = new (class extends Component {})();
  director.runScene(new Node('scene'));
  director.scene!.addChild(new Node()).addComponent(screen);
  let days = 0;
  onNewDay(screen, () => days++);

  const daysAfter = (seconds: number) => {
    clock.advance(seconds);
    return days;
  };
  expect([daysAfter(9), daysAfter(10), daysAfter(3600), daysAfter(86_400)]).toEqual([0, 1, 1, 2]);
  screen.node.destroy();
  director.step(0.1);
  expect(daysAfter(86_400)).toBe(2);
});
