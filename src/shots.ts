import './app/program';
import { startSignedIn, visitRoom } from './app/visit';
import type { Moment } from './common/ui/prefab';
import { canvas, loadScene, prefabNames, prefabOf, type ScreenName } from './common/ui/screens';
import { director } from './engine/director';
import { frames } from './engine/render/page';
import { FishManager } from './game/world/FishManager';
import { FishPathManager } from './game/world/FishPathManager';
import { WebHttpHelper } from './platform/web/WebHttpHelper';

/** What plays the screen that is shown, if its layout's sample does. */
let moments: Iterator<Moment> | undefined;

// Has everything, so that nothing stands empty or locked.
await startSignedIn(() => WebHttpHelper.requestAccountLogin('rich', 'test1234'));
FishPathManager.init();
frames.isHeld = true;

/** Development only: what `npm run shots` does with the page. Time passes only when it says so. */
const shots = {
  // The login scene hangs up on the hall, which the others ask for what they show.
  names: [...prefabNames().filter((name) => name !== 'login'), 'login'],

  /** Shows a screen alone, filled with what its layout brings as a sample. Tells whether that plays it. */
  show(name: string) {
    const { Screen, sample } = prefabOf(name)!;
    loadScene(name as ScreenName);
    director.step(0);
    moments = sample?.(canvas()!.getComponent(Screen)!) || undefined;
    return moments !== undefined;
  },
  /** Plays on to what the sample asks for next; null at its end. */
  next(): Moment | null {
    const { done, value } = moments!.next();
    return done ? null : value;
  },

  visitRoom,
  isSeated: () => Boolean(FishManager.gameLayer?.my),

  pass: (seconds: number) => frames.pass(seconds),
  draw: () => frames.draw(),
};
export type Shots = typeof shots;
Object.assign(globalThis, { shots });
