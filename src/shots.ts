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
import { Node } from './engine/node';
import { frames } from './engine/render/page';
import { FishManager } from './game/world/FishManager';
import { FishPathManager } from './game/world/FishPathManager';
import { greetings } from './hall/lobby/greetings';
import { WebHttpHelper } from './platform/web/WebHttpHelper';

/** The steps of the current screen's sample, if it has any. */
let moments: Iterator<Moment> | undefined;

await startProgram();
FishPathManager.init();
frames.isHeld = true;
clock.holdCalendar();
// No popup may open over the hall by itself.
greetings.length = 0;

/** This account has plenty of everything, so that no screen is empty or locked. */
function signIn() {
  void reachHall(() => WebHttpHelper.requestAccountLogin('rich', 'test1234'));
  return quiet();
}

/** Fills a screen with its sample. Returns whether the sample has further steps. */
function begin(name: string, screen: Component) {
  moments = prefabOf(name)!.sample?.(screen) || undefined;
  return moments !== undefined;
}

/** What `npm run shots` can do with the page, in development only. Time passes only when it calls `pass`. */
const shots = {
  names: prefabNames(),

  /** Shows a screen alone. */
  async show(name: string) {
    // Otherwise a reward popup of the previous screen would stay open.
    director.runScene(new Node('empty'));
    // The login scene closes the connection.
    if (!HallConnection.isConnected()) await signIn();
    return begin(name, showAlone(name));
  },
  /** Opens it over what is shown. */
  open: (name: string) => begin(name, openPrefab(name as ScreenName)!),
  /** Plays the sample's next step and returns what it yields; null at its end. */
  next(): Moment | null {
    const { done, value } = moments!.next();
    return done ? null : value;
  },

  /** Shows a screen alone, before any data has come: the hall sends nothing to a player who isn't signed in. */
  async showBlank(name: string) {
    if (!HallConnection.isConnected()) HallConnection.connectServer(hosts.ServerHost, settings.ServerPort);
    await quiet();
    showAlone(name);
  },

  signIn,
  visitRoom,
  isSeated: () => Boolean(FishManager.gameLayer?.my),

  /** Lets time pass, then waits until all messages have arrived. */
  async pass(seconds: number) {
    await frames.pass(seconds);
    await quiet();
  },
  async draw() {
    await quiet();
    // Updates the layout after the last messages.
    director.step(0);
    await frames.draw();
  },
};
export type Shots = typeof shots;
Object.assign(globalThis, { shots });
