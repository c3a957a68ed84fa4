import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { ServerInfo } from '~/common/datamodel/hall/ServerInfo';
import { HallConnection, STATUS_CONNECTED } from '~/common/net/connections';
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

// For development and tests: a screen or a table without the scenes on the way there.

/** Seconds for a sign-in. */
const PATIENCE = 8;

/** Shows a screen alone, and gives it before it starts: then whoever opens one fills it. */
export function showAlone(name: string) {
  loadScene(name as ScreenName);
  clock.advance(0);
  return canvas()!.getComponent(prefabOf(name)!.Screen)!;
}

/** Takes the player, who is signed in, to a table of the room. */
export function visitRoom(index: number) {
  const scene = new Node('visit');
  director.runScene(scene);
  scene.addComponent(new RoomEntry(ENVELOPE_HALL)).enterRoomRequestfunction(index);
}

/** Starts the program as the first scene does. */
export async function startProgram() {
  await Promise.all([picturePack.load(), tablePack.load()]);
  Hall.init();
}

/** Signs in, as a new guest unless told otherwise; resolves when the hall has listed its rooms. */
export async function reachHall(request = () => WebHttpHelper.requestVisitorLogin()) {
  const connected = BindTool.bind(HallConnection, 'socketStatus', ({ value }) => {
    if (value === STATUS_CONNECTED) AccountInfo.sendSimulatorLoginRequest('');
  });
  request();
  // On a busy machine an answer may come too late.
  const again = clock.every(PATIENCE, request);
  await new Promise<void>((resolve) => {
    const listed = BindTool.bind(ServerInfo, 'nodeItemList', () => {
      BindTool.unbind(connected);
      BindTool.unbind(listed);
      again.cancel();
      resolve();
    });
  });
}

/** Signs in as a new guest, and goes on to a table. */
export async function visitAsGuest(index: number) {
  await startProgram();
  await reachHall();
  visitRoom(index);
}
