import '~/app/program';
import { visitRoom } from '~/app/visit';
import { ServerInfo } from '~/common/datamodel/hall/ServerInfo';
import { director } from '~/engine/director';
import { touches } from '~/engine/touch';
import { FishManager } from '~/game/world/FishManager';
import { resting } from './find';

const FRAME = 1 / 30;

/** Lets the whole game run, frame by frame, with pauses for what is awaited. */
export async function play(seconds: number, act = () => {}) {
  for (let left = Math.round(seconds / FRAME); left > 0; left--) {
    act();
    director.step(FRAME);
    await new Promise(setImmediate);
  }
}

export async function playUntil(what: string, isDone: () => unknown) {
  for (let left = 20 / FRAME; !isDone(); left--) {
    if (left <= 0) throw new Error(`no ${what}`);
    await play(FRAME);
  }
}

/** Waits until it is there and has come to rest; gives its place. */
export async function read(text: string) {
  const look = resting(text);
  let place = look();
  await playUntil(`"${text}" on the screen`, () => {
    place = look();
    return place;
  });
  return place!;
}

/** Taps one after the other, each as soon as it is there. */
export async function tap(...texts: string[]) {
  for (const text of texts) {
    const { x, y } = await read(text);
    touches.start(1, x, y);
    touches.end(1, x, y);
  }
}

/** Taps so fast that nothing can have changed in between. */
export async function tapTwice(text: string) {
  const { x, y } = await read(text);
  for (let taps = 0; taps < 2; taps++) {
    touches.start(1, x, y);
    touches.end(1, x, y);
  }
}

/** Takes the player, who is signed in, to a table, and waits until he sits there. */
export async function enterRoom(index = 0) {
  await playUntil('list of rooms', () => ServerInfo.nodeItemList.length);
  visitRoom(index);
  await playUntil('seat in the room', () => FishManager.gameLayer?.my);
  return FishManager.gameLayer!;
}
