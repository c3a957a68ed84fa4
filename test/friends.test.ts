import { afterEach, beforeAll, expect, test } from 'vitest';
import { leaveTable } from '#server/game/seating';
import { stage } from '#server/game/staging';
import { freeSeat, seatOf } from '#server/game/table';
import { purchase } from '#server/hall/payments';
import { visitRoom } from '~/app/visit';
import { TableInfo } from '~/common/datamodel/game/TableInfo';
import { Menus } from '~/game/room/Menus';
import { FishManager } from '~/game/world/FishManager';
import { openFriend } from './help/friend';
import { connect, play, prepare, signIn } from './help/visitor';

// What several players see of one another: each has a client of his own in this process.

type Friend = Pick<Awaited<ReturnType<typeof openFriend>>, 'player' | 'enter' | 'room' | 'step'>;
let friends: Friend[];

const together = (seconds: number) =>
  play(seconds, () => {
    for (const friend of friends) friend.step(1 / 30);
  });

beforeAll(async () => {
  prepare();
  connect(1);
  const { player } = signIn();
  const others = [await openFriend(2), await openFriend(3), await openFriend(4)];
  friends = others;
  await together(0.5);
  for (const friend of others) friend.signIn();
  await together(1);
  const own: Friend = {
    player,
    enter: () => visitRoom(0),
    get room() {
      return FishManager.gameLayer;
    },
    // `play` moves it, as the servers.
    step: () => {},
  };
  friends = [own, ...others];
});

/** By chair: who sits there, and where his plane is. */
const seatsIn = ({ room }: Friend) =>
  room!.players.flatMap((seat) => {
    if (!seat) return [];
    const { userInfo, cannon } = seat;
    return { user: userInfo.userID, x: Math.round(cannon.x / 10), y: Math.round(cannon.y / 10) };
  });

test.each([0, 0.3, 0.6, 1.2])('four who enter %f s apart stand apart, for each of them alike', async (pause) => {
  for (const friend of friends) {
    friend.enter();
    await together(pause);
  }
  await together(5);
  const [seats, ...others] = friends.map(seatsIn);
  for (const other of others) expect(other).toEqual(seats);
  expect(new Set(seats!.map(({ user }) => user)).size).toBe(4);
  expect(new Set(seats!.map(({ x, y }) => `${x} ${y}`)).size).toBe(4);
});

/** Has these enter one after the other. */
async function seat(...who: Friend[]) {
  for (const friend of who) {
    friend.enter();
    await together(2);
  }
}
async function leave(...who: Friend[]) {
  for (const { room } of who) room?.exitGame();
  await together(2);
}
afterEach(() => leave(...friends));

const tableOf = ({ player }: Friend) => seatOf(player)!.table;

test('who leaves while another is on his way to a chair is gone for him, too', async () => {
  const [first, second, third, late] = friends as [Friend, Friend, Friend, Friend];
  await seat(first, second, third);
  late.enter();
  while (!late.player.game) await together(0.03);
  expect(seatOf(late.player)).toBeUndefined();
  leaveTable(seatOf(first.player)!);
  await together(5);
  const users = [1, 2, 3, 4].flatMap((chair) => tableOf(late).seats.get(chair)?.player.userId ?? []);
  expect(seatsIn(late).map(({ user }) => user)).toEqual(users);
});

test('a locked table has no robots and takes nobody but who sat there, until its owner leaves', async () => {
  const [owner, guest, stranger] = friends as [Friend, Friend, Friend];
  await seat(owner, guest);
  const table = tableOf(owner);
  const present = () => table.players.map(({ userId }) => userId);
  expect(present()).toHaveLength(3);
  TableInfo.sendChangeLockRoomStatusRequest(1);
  await together(1);
  expect(present()).toEqual([owner.player.userId, guest.player.userId]);
  expect(owner.room!.node.getComponent(Menus)!.padlock.path).toContain('locked');
  await leave(guest);
  await seat(stranger, guest);
  expect([tableOf(stranger) === table, tableOf(guest) === table]).toEqual([false, true]);
  await leave(owner);
  expect([table.isLocked, present().length]).toEqual([false, 3]);
});

/** Each one's targets, once all have heard the same. */
async function skiesOf(...who: Friend[]) {
  tableOf(who[0]!).sky.close();
  await together(0.5);
  return who.map(({ room }) => room!.fishData.map(({ _fishID }) => _fishID));
}

test('friends whose connections break together come back to one sky', async () => {
  const [first, second] = friends as [Friend, Friend];
  await seat(first, second);
  for (const { player } of [first, second]) player.game!.close();
  // Nothing has crossed the screen by then.
  await together(2.5);
  const [sky, other] = await skiesOf(first, second);
  expect(sky!.length).toBeGreaterThan(3);
  expect(other).toEqual(sky);
});

test('who comes in during a freeze sees no target that the others lack', async () => {
  const [first, second] = friends as [Friend, Friend];
  await seat(first);
  const own = seatOf(first.player)!;
  const freeze = stage(own, 'freeze');
  while (!freeze(own)) await together(0.1);
  await seat(second);
  await together(10);
  const [sky, newcomers] = await skiesOf(first, second);
  expect(newcomers!.length).toBeGreaterThan(3);
  expect(sky).toEqual(expect.arrayContaining(newcomers!));
});

test('who buys at the table is rich for the others, too', async () => {
  const [first, second] = friends as [Friend, Friend];
  await seat(first, second);
  purchase(second.player, 102);
  await together(0.5);
  const { score, userInfo } = first.room!.players[seatOf(second.player)!.chair]!;
  expect([score, userInfo.memberOrder]).toEqual([second.player.coins, 2]);
});

test('a robot goes to a client whose player is there', async () => {
  const [first, second] = friends as [Friend, Friend];
  await seat(first);
  const [companion, robot] = [...tableOf(first).seats.values()].slice(1);
  // Then the robot is the one that stays with two.
  freeSeat(companion!);
  await seat(second);
  const drivers = [robot!.driver];
  for (let shots = 0; shots < 8; shots++) {
    second.room!.my!.fire(null);
    await together(1);
  }
  drivers.push(robot!.driver);
  second.player.game!.close();
  drivers.push(robot!.driver);
  const [one, other] = [first.player.userId, second.player.userId];
  expect(drivers.map((driver) => driver?.userId)).toEqual([one, other, one]);
});
