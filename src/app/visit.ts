import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { ServerInfo } from '~/common/datamodel/hall/ServerInfo';
import { makeEarlyCalls } from '~/common/native/earlyCalls';
import { HallConnection, STATUS_CONNECTED } from '~/common/net/connections';
import { SIGN_IN_TIMEOUT } from '~/common/net/HttpHelper';
import { canvas, loadScene, prefabOf, type ScreenName } from '~/common/ui/screens';
import { ENVELOPE_HALL } from '~/config/state';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { BindTool } from '~/engine/observable';
import { picturePack, tablePack } from '~/engine/packs';
import { RoomEntry } from '~/hall/rooms/RoomEntry';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { Hall } from './program';

// For development and tests: opens a screen or a table without the scenes before it

/** Seconds that a sign-in may take, on the platform and in the hall. */
const TIMEOUT = SIGN_IN_TIMEOUT + 5;

/** Shows a screen alone. Returns it before its `start`, so that the caller can fill it. */
export function showAlone(name: string) {
  loadScene(name as ScreenName);
  clock.advance(0);
  return canvas()!.getComponent(prefabOf(name)!.Screen)!;
}

/** Takes the signed-in player to a table of a room. */
export function visitRoom(index: number) {
  const scene = new Node('visit');
  director.runScene(scene);
  scene.addComponent(new RoomEntry(ENVELOPE_HALL)).enterRoomRequestfunction(index);
}

/** Starts the program as the first scene does. */
export async function startProgram() {
  await Promise.all([picturePack.load(), tablePack.load()]);
  Hall.init();
  // No login scene follows.
  makeEarlyCalls();
}

/** Signs in, as a new guest by default. Resolves when the hall has sent its rooms. */
export async function reachHall(request = () => WebHttpHelper.requestVisitorLogin()) {
  const connected = BindTool.bind(HallConnection, 'socketStatus', ({ value }) => {
    if (value === STATUS_CONNECTED) AccountInfo.sendSimulatorLoginRequest('');
  });
  request();
  // Tries again, since an answer may come too late on a busy machine.
  const again = clock.every(TIMEOUT, request);
  await new Promise<void>((resolve) => {
    const listed = BindTool.bind(ServerInfo, 'nodeItemList', () => {
      BindTool.unbind(connected);
      BindTool.unbind(listed);
      again.cancel();
      resolve();
    });
  });
}

/** Signs in as a new guest and goes to a table. */
export async function visitAsGuest(index: number) {
  await startProgram();
  await reachHall();
  visitRoom(index);
}
