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

// The whole game at a table of the practice servers, in one process on the test's clock. Call `prepare` first.

/** Waits until the player is back in the hall. */
export const backInHall = () => playUntil('way back to the hall', () => director.scene?.name === 'hongbaoLayer');

/** Takes the signed-in player to a table, and waits until he has a seat. */
export async function enterRoom(index = 0) {
  await playUntil('list of rooms', () => ServerInfo.nodeItemList.length);
  visitRoom(index);
  await playUntil('seat in the room', () => FishManager.gameLayer?.my);
  return FishManager.gameLayer!;
}

/** A new player at a table, with a network and random numbers from this seed. */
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

/** Removes all targets. After this, only the test sends new ones. */
export async function clearSky(player: Player, room: gameLayer) {
  seatOf(player)!.table.sky.close();
  // Some targets may still be on their way to the client.
  await play(0.5);
  for (const target of [...room.fishData]) target.fishDead();
}

/** Cuts the connection to the game server. */
export function cutGame(network: Network) {
  const game = [...network.links].find(({ port }) => port !== settings.ServerPort);
  game?.cut();
}
