import '~/app/program';
import { visitRoom } from '~/app/visit';
import { ServerInfo } from '~/common/datamodel/hall/ServerInfo';
import { director } from '~/engine/director';
import { FishManager } from '~/game/world/FishManager';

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

/** Takes the player, who is signed in, to a table, and waits until he sits there. */
export async function enterRoom(index = 0) {
  await playUntil('list of rooms', () => ServerInfo.nodeItemList.length);
  visitRoom(index);
  await playUntil('seat in the room', () => FishManager.gameLayer?.my);
  return FishManager.gameLayer!;
}
