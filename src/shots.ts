import { quiet } from './app/quiet';
import { reachHall, showAlone, startProgram, visitRoom } from './app/visit';
import { HallConnection } from './common/net/connections';
import type { Moment } from './common/ui/prefab';
import { openPrefab, prefabNames, prefabOf, type ScreenName } from './common/ui/screens';
import { settings } from './config/settings';
import { hosts } from './config/state';
import { clock } from './engine/clock';
import type { Component } from './engine/component';
import { director } from './engine/director';
import { frames } from './engine/render/page';
import { FishManager } from './game/world/FishManager';
import { FishPathManager } from './game/world/FishPathManager';
import { greetings } from './hall/lobby/greetings';
import { WebHttpHelper } from './platform/web/WebHttpHelper';

/** What plays the screen that is shown, if its layout's sample does. */
let moments: Iterator<Moment> | undefined;

await startProgram();
FishPathManager.init();
frames.isHeld = true;
clock.holdCalendar();
// Nothing stands before the hall.
greetings.length = 0;

/** This account has everything, so that nothing stands empty or locked. */
function signIn() {
  void reachHall(() => WebHttpHelper.requestAccountLogin('rich', 'test1234'));
  return quiet();
}

/** Fills a screen with what its layout brings as a sample. Tells whether that plays it. */
function begin(name: string, screen: Component) {
  moments = prefabOf(name)!.sample?.(screen) || undefined;
  return moments !== undefined;
}

/** Development only: what `npm run shots` does with the page. Time passes only when it says so. */
const shots = {
  names: prefabNames(),

  /** Shows a screen alone. */
  async show(name: string) {
    // The login hangs up.
    if (!HallConnection.isConnected()) await signIn();
    return begin(name, showAlone(name));
  },
  /** Opens it over what is shown. */
  open: (name: string) => begin(name, openPrefab(name as ScreenName)!),
  /** Plays on to what the sample asks for next; null at its end. */
  next(): Moment | null {
    const { done, value } = moments!.next();
    return done ? null : value;
  },

  /** Shows a screen alone as it is before anything has come for it: to a stranger the hall says nothing. */
  async showBlank(name: string) {
    if (!HallConnection.isConnected()) HallConnection.connectServer(hosts.ServerHost, settings.ServerPort);
    await quiet();
    showAlone(name);
  },

  signIn,
  visitRoom,
  isSeated: () => Boolean(FishManager.gameLayer?.my),

  /** Lets time pass, and whatever page and servers have to say to each other arrive. */
  async pass(seconds: number) {
    frames.pass(seconds);
    await quiet();
  },
  async draw() {
    await quiet();
    // What came last is laid out, too.
    director.step(0);
    frames.draw();
  },
};
export type Shots = typeof shots;
Object.assign(globalThis, { shots });
