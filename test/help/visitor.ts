import '~/app/program';
import { type Player, world } from '#server/core/players';
import { ALL_STEPS, tutorial } from '#server/core/tutorial';
import { answerRequest } from '#server/core/web';
import { pages } from '#server/platform';
import { requestHallData } from '~/activities/hallRequests';
import { services } from '~/app/services';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GameConnection, HallConnection, STATUS_CONNECT_FAILURE, STATUS_CONNECTED } from '~/common/net/connections';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import { onNewDay } from '~/common/ui/newDay';
import { canvas } from '~/common/ui/screens';
import { settings } from '~/config/settings';
import { POP_LAYER_ZORDER, session } from '~/config/state';
import { clock, type Timer } from '~/engine/clock';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { BindTool } from '~/engine/observable';
import { type HttpRequest, ports } from '~/engine/ports';
import { presence } from '~/engine/presence';
import { touches } from '~/engine/touch';
import { greetings } from '~/hall/lobby/greetings';
import { resting } from './find';
import { Network } from './network';
import { seeded } from './seeded';
import './veterans';

// The whole game and its practice servers in one process. The test moves their clock: nothing waits for real.

/** Seconds. This fraction adds up exactly, so that the same seed always gives the same run. */
const STEP = 1 / 16;

/** Starts the client's services. Only the test moves the clock. */
export function prepare() {
  loadSchemas();
  // No gifts begin at this hour, and midnight is far away.
  const start = new Date(2026, 0, 1, 14).getTime();
  clock.date = () => start + clock.now * 1000;
  for (const service of Object.values(services)) service.init();
  // No popup opens between the test and the buttons of the hall.
  greetings.length = 0;
}

const request = async (asked: HttpRequest) => answerRequest(pages, asked, 'here');

/** Signs out the last player. */
let signOut = () => {};

/** Removes what a test has left, even if it failed, so that the next one starts clean. */
export function clearAway() {
  signOut();
  GameConnection.closeConnect();
  director.runScene(new Node('empty'));
  presence.show();
  // The server keeps a seat for 30 seconds.
  wait(30);
}

/** Connects client and practice servers by a new simulated network. All random numbers come from the seed. */
export function connect(seed: number): Network {
  // Starts at a full minute, so that timers which outlive a test are always at the same point.
  const start = 60 * Math.floor(clock.now / 60 + 1);
  clock.advance(start - clock.now);
  clock.now = start;
  const network = new Network(seeded(~seed));
  Object.assign(ports, { random: seeded(seed), openSocket: network.openSocket, request });
  return network;
}

/** Lets time pass without drawing a frame: the screen doesn't change. */
export function wait(seconds: number, act = () => {}) {
  for (let steps = Math.round(seconds / STEP); steps > 0; steps--) {
    act();
    clock.advance(STEP);
  }
}

export function waitFor(what: string, isDone: () => boolean) {
  for (let steps = 20 / STEP; !isDone(); steps--) {
    if (steps <= 0) throw new Error(`no ${what}`);
    clock.advance(STEP);
  }
}

/**
 * Signs in a new player, and again after each lost connection, as the scenes do. He has finished the tutorial by
 * default.
 */
export function signIn(stepsDone = ALL_STEPS): { player: Player; handOver(): void; signOut(): void } {
  const player = world.createPlayer();
  tutorial(player).steps = stepsDone;
  session.SessionId = world.openSession(player);
  const handle = BindTool.bind(HallConnection, 'socketStatus', ({ value }) => {
    if (value === STATUS_CONNECTED) AccountInfo.sendSimulatorLoginRequest('');
    if (value === STATUS_CONNECT_FAILURE) clock.after(0.5, () => HallConnection.reConnect());
  });
  // The scenes' link to the hall does this, too; a test may open a popup without one.
  let days: Timer | undefined;
  onNewDay({ schedule: (run, seconds) => (days = clock.every(seconds, run)) }, requestHallData);
  HallConnection.connectServer('localhost', settings.ServerPort);
  waitFor('login', () => AccountInfo.userId === player.userId);
  /** After this, only the scenes sign him in again. */
  const handOver = () => {
    BindTool.unbind(handle);
    days?.cancel();
  };
  signOut = () => {
    handOver();
    HallConnection.closeConnect();
  };
  return { player, handOver, signOut };
}

const FRAME = 1 / 30;

/** Runs the whole game, frame by frame, and lets promises resolve in between. */
export async function play(seconds: number, act = () => {}) {
  for (let left = Math.round(seconds / FRAME); left > 0; left--) {
    act();
    director.step(FRAME);
    await new Promise(setImmediate);
  }
}

export async function playUntil(what: string, isDone: () => unknown, seconds = 20) {
  for (let left = seconds / FRAME; !isDone(); left--) {
    if (left <= 0) throw new Error(`no ${what}`);
    await play(FRAME);
  }
}

/** Closes all popups that greet the player, and returns their names. */
export async function closeGreetings() {
  const names: string[] = [];
  for (let quiet = 0; quiet < 4; quiet++) {
    await play(0.5);
    const popup = canvas()!.children.find(({ order, isValid }) => isValid && order >= POP_LAYER_ZORDER);
    if (!popup) continue;
    names.push(popup.name);
    popup.destroy();
    quiet = 0;
  }
  return names;
}

/** Waits until a text or picture is there and at rest, and returns its position. */
export async function read(text: string) {
  const look = resting(text);
  let place = look();
  await playUntil(`"${text}" on the screen`, () => {
    place = look();
    return place;
  });
  return place!;
}

/** Taps these one after the other, each as soon as it is at rest. */
export async function tap(...texts: string[]) {
  for (const text of texts) {
    const { x, y } = await read(text);
    touches.start(1, x, y);
    touches.end(1, x, y);
  }
}

/** Taps twice within one frame. */
export async function tapTwice(text: string) {
  const { x, y } = await read(text);
  for (let taps = 0; taps < 2; taps++) {
    touches.start(1, x, y);
    touches.end(1, x, y);
  }
}
