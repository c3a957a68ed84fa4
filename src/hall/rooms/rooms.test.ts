/*
 * Plays a change of server and the way to a seat against a game server, through the texts and
 * pictures a player would tap. It covers both branches of a tap on a server: connecting to a new
 * one, and closing the list for the current one.
 */
import { beforeAll, expect, test } from 'vitest';
import { seatOf } from '#server/game/table';
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import { ServerInfo } from '~/common/datamodel/hall/ServerInfo';
import { GameConnection } from '~/common/net/connections';
import { loadScene } from '~/common/ui/screens';
import { director } from '~/engine/director';
import { FishManager } from '~/game/world/FishManager';
import { connect, play, playUntil, prepare, read, signIn, tap } from '../../../test/help/visitor';
import { roomServerListLayer } from './roomServerListLayer';

beforeAll(prepare);

test('a player changes to another server of the room, chooses a chair at one of its tables, and sits there', async () => {
  connect(1);
  const { player, signOut } = signIn();
  await playUntil('list of rooms', () => ServerInfo.nodeItemList.length);
  // With no current server, the first tap on 新手海湾1 has to connect instead of just closing the
  // list.
  ServerInfo.GameServerInfo = undefined;
  loadScene('roomSelectLayer');
  await tap('换服务器', '新手海湾1');
  await playUntil('tables', () => RoomInfo.tableStatusList.length);
  await read('新手海湾1:第1桌');
  const scene = director.scene;
  // Choosing the current server changes nothing.
  await tap('换服务器', '新手海湾1');
  // Longer than the 0.3 seconds after which the list closes itself.
  await play(0.5);
  // The same scene object proves that the table screen wasn't loaded again.
  expect([director.stage.getComponentsInChildren(roomServerListLayer), director.scene]).toEqual([[], scene]);
  expect(GameConnection.isConnected()).toBe(true);

  await tap('第2桌');
  await read('新手海湾1:第2桌');
  await tap('fishing/popView/selectTable/btn_down');
  await playUntil('seat in the room', () => FishManager.gameLayer?.my);
  // Asks the server's own table, so the seat is confirmed on both sides.
  const seat = seatOf(player)!;
  expect([seat.table.id, seat.chair]).toEqual([2, 4]);
  signOut();
});
