import { expect, test } from 'vitest';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { OWN_CHAIR, openTable } from '../../../test/help/openTable';
import { stepFor } from '../../../test/help/stepFor';

test.each([
  ['the chair before', { 1: 540 }, 320],
  ['the chair behind', { 3: 540 }, 540],
  ['both, of whom one gives way as well', { 1: 540, 3: 320 }, 760],
])('who chose the same landing place at the same moment as %s lands beside it', (_, told, landing) => {
  const { room, heard } = openTable();
  const users = DataManager.tableInfo;
  DataManager.tableInfo = users.filter(({ chairID }) => chairID !== OWN_CHAIR);
  room.seats.initPlayers();
  DataManager.tableInfo = users;
  room.seats.initPlayers();

  stepFor(0.6);
  expect(room.my!.cannon.x).toBe(540);
  for (const [chair, x] of Object.entries(told)) FishInfo.setBackMoveBullet({ chairId: Number(chair), x, y: 450 });
  stepFor(3);
  expect([room.my!.cannon.x, heard('MoveBullet').at(-1)]).toEqual([landing, expect.objectContaining({ x: landing })]);
});
