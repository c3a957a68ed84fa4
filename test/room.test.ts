import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { beforeAll, expect, test } from 'vitest';
import { settings } from '~/config/settings';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { bus } from '~/engine/events';
import type { Node } from '~/engine/node';
import { SilentPlayer, speaker } from '~/engine/sound';
import { touches } from '~/engine/touch';
import type { Network } from './simulation/network';
import { connect, prepare, signIn } from './simulation/stage';
import { enterRoom, play, playUntil, preloadRoom } from './visitor';

const sounds = new SilentPlayer();

beforeAll(async () => {
  speaker.player = sounds;
  await Promise.all([prepare(), preloadRoom()]);
});

const countNodes = (node: Node): number => node.children.reduce((sum, child) => sum + countNodes(child), 1);

test('fifty visits to a table leave nothing behind', async () => {
  setFlagsFromString('--expose-gc');
  const collectGarbage = runInNewContext('gc') as () => void;
  connect(1);
  const { signOut } = signIn();
  const rooms: WeakRef<object>[] = [];
  const visit = async () => {
    const room = await enterRoom();
    rooms.push(new WeakRef(room.node));
    touches.start(1, 540, 900);
    await play(2);
    touches.end(1, 540, 900);
    room.exitGame();
    await playUntil('way back to the hall', () => director.scene?.name === 'hongbaoLayer');
    await play(1);
    return {
      listeners: bus.size,
      timers: clock.size,
      nodes: countNodes(director.stage),
      sounds: [...sounds.playing.values()],
    };
  };
  const first = await visit();
  let last = first;
  for (let visits = 1; visits < 50; visits++) last = await visit();
  expect(last).toEqual(first);
  signOut();
  collectGarbage();
  expect(rooms.filter((room) => room.deref()).length).toBeLessThan(2);
}, 60_000);

/** Breaks the connection to the game server, as a tunnel does. */
function cutGame(network: Network) {
  const game = [...network.links].find(({ port }) => port !== settings.ServerPort);
  game?.cut();
}

test('after a thousand shots and five lost connections the seat has the coins that the server has', async () => {
  const network = connect(2);
  const { player, signOut } = signIn();
  const room = await enterRoom();
  let shots = 0;
  for (let round = 0; round < 6; round++) {
    touches.start(1, 540, 900);
    const before = room.GLOBAL_BULLET_ID;
    await play(36);
    shots += room.GLOBAL_BULLET_ID - before;
    if (round === 5) break;
    cutGame(network);
    await play(0.5);
    expect([room.isFiring, director.scene!.getChild('prefabs_tips')]).toEqual([false, expect.anything()]);
    await playUntil('way back to the table', () => room.GLOBAL_BULLET_ID === 1);
    touches.end(1, 540, 900);
  }
  touches.end(1, 540, 900);
  await play(4);
  expect(shots).toBeGreaterThan(1000);
  expect(room.my!.score).toBe(player.coins);
  room.exitGame();
  await play(3);
  signOut();
}, 60_000);
