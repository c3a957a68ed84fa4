import { expect, test, vi } from 'vitest';
import { clock } from '~/engine/clock';
import { Component } from '~/engine/component';
import { ports } from '~/engine/ports';
import { seeded } from '../../../test/help/seeded';
import { NetworkManager } from './connections';
import { Recovery } from './Recovery';

class Owner extends Component {}

test('after a restart the players of a server come back over several seconds', () => {
  vi.spyOn(ports, 'random').mockImplementation(seeded(1));
  const restart = clock.now + 5;
  const back: number[] = [];
  for (let player = 0; player < 40; player++) {
    const connection = new NetworkManager('test');
    const recovery = new Recovery(new Owner(), connection);
    // The first attempt comes at once and the second 3 to 4 seconds later, both before the restart
    // at 5. The third follows after 3 to 7 more, so the returns lie between 6 and 11.
    const retry = () => recovery.pause(recovery.tries && 3, () => recovery.attempt());
    vi.spyOn(connection, 'reConnect').mockImplementation(() => {
      if (clock.now < restart) retry();
      else back.push(clock.now);
    });
    retry();
  }
  clock.advance(30);
  const together = back.map((start) => back.filter((time) => time >= start && time < start + 0.25).length);
  expect([back.length, Math.max(...together) < 10]).toEqual([40, true]);
});
