import './app/program';
import { signInAsGuest } from './app/visit';
import { canvas, loadScene, prefabNames, prefabOf } from './common/ui/screens';
import { director } from './engine/director';
import { FishPathManager } from './game/world/FishPathManager';

/** Development only: shows a screen alone, filled with what its layout brings as a sample. */
async function show(name: string) {
  const { Screen, sample } = prefabOf(name)!;
  loadScene(name as never);
  director.step(0);
  sample?.(canvas()!.getComponent(Screen)!);
}

await Promise.all([signInAsGuest(), FishPathManager.init()]);
// The login scene hangs up on the hall, which the others ask for what they show.
const names = [...prefabNames().filter((name) => name !== 'login'), 'login'];
Object.assign(globalThis, { shots: { show, names } });
