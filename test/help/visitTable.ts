import type { Player } from '#server/core/players';
import { seatOf } from '#server/game/table';
import { visitRoom } from '~/app/visit';
import { ServerInfo } from '~/common/datamodel/hall/ServerInfo';
import { settings } from '~/config/settings';
import { director } from '~/engine/director';
import type { gameLayer } from '~/game/gameLayer';
import { FishManager } from '~/game/world/FishManager';
import type { Network } from './network';
import { connect, play, playUntil, signIn } from './visitor';

// The whole game at a table of the practice servers, in one process and on a stepped clock. `prepare` comes first.

/** Waits for the hall that a player comes back to from a table. */
export const backInHall = () => playUntil('way back to the hall', () => director.scene?.name === 'hongbaoLayer');

/** Takes the player, who is signed in, to a table, and waits until he sits there. */
export async function enterRoom(index = 0) {
  await playUntil('list of rooms', () => ServerInfo.nodeItemList.length);
  visitRoom(index);
  await playUntil('seat in the room', () => FishManager.gameLayer?.my);
  return FishManager.gameLayer!;
}

/** A visit to a table, with a network and chances of its own. */
export async function visitTable(seed: number) {
  const network = connect(seed);
  const { player, signOut } = signIn();
  const room = await enterRoom();
  const leave = async () => {
    room.exitGame();
    await backInHall();
    signOut();
  };
  return { network, player, room, leave };
}

/** From then on only the test says what flies. */
export async function clearSky(player: Player, room: gameLayer) {
  seatOf(player)!.table.sky.close();
  // Some may still be on their way.
  await play(0.5);
  for (const target of [...room.fishData]) target.fishDead();
}

/** Breaks the connection to the game server, as a tunnel does. */
export function cutGame(network: Network) {
  const game = [...network.links].find(({ port }) => port !== settings.ServerPort);
  game?.cut();
}
