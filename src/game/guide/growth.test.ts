/*
 * Plays a whole purchase through the interface: a visitor signs in, enters a room, taps from the
 * upgrade to the shop, and is led on to another room, which he leaves before signing out.
 */
import { beforeAll, expect, test } from 'vitest';
import { GEMS } from '#server/core/players';
import { connect, playUntil, prepare, signIn, tap } from '../../../test/help/visitor';
import { backInHall, enterRoom } from '../../../test/help/visitTable';
import { FishManager } from '../world/FishManager';

beforeAll(prepare);

test('buying the missing stones upgrades the cannon at once, and unlocks the next room', async () => {
  connect(41);
  const { player, signOut } = signIn();
  const first = await enterRoom();
  const gems = player.count(GEMS);
  await tap('火力升级', '补齐', '购买', '立即前往');
  expect([player.gunLevel, gems - player.count(GEMS)]).toEqual([1000, 450]);
  // Compared with the layer from before the tap, because that one alone would already satisfy a
  // check for a room.
  await playUntil('second room', () => FishManager.gameLayer !== first && FishManager.gameLayer?.my);
  expect(FishManager.gameLayer!.roomIndex).toBe(2);
  FishManager.gameLayer!.exitGame();
  await backInHall();
  signOut();
});
