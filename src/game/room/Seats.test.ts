import { expect, test } from 'vitest';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { ports } from '~/engine/ports';
import { OWN_CHAIR, openTable } from '../../../test/help/openTable';
import { stepFor } from '../../../test/help/stepFor';
import { MoveTip } from './MoveTip';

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
  expect([Math.round(room.my!.cannon.x), heard('MoveBullet').at(-1)]).toEqual([
    landing,
    expect.objectContaining({ x: landing }),
  ]);
});

test('who sits down while the own plane lands learns where it will stand', () => {
  const { room, heard } = openTable();
  const users = DataManager.tableInfo;
  const sit = (...chairs: number[]) => {
    DataManager.tableInfo = users.filter(({ chairID }) => chairs.includes(chairID));
    room.seats.initPlayers();
  };
  sit(1);
  sit(1, OWN_CHAIR);
  stepFor(1.2);
  heard('MoveBullet');
  sit(1, OWN_CHAIR, 3);
  expect(heard('MoveBullet')).toEqual([{ chairId: OWN_CHAIR, x: 540, y: 450 }]);
});

test('the hint hangs over the own plane until that fires, also without a finger', () => {
  ports.store.removeItem(`${OWN_CHAIR}moveTime`);
  const { room, my } = openTable();
  const { move_plane_tips: hint } = room.node.getComponent(MoveTip)!;
  for (const x of [320, 900]) {
    my.cannon.x = x;
    stepFor(0.1);
    expect([hint.active, hint.toWorld().x]).toEqual([true, x]);
  }
  my.fire(null);
  stepFor(0.1);
  expect(hint.active).toBe(false);
});
