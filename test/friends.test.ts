/*
 * Puts up to four players with a client each at the servers' tables and checks that clients and
 * servers agree about chairs, planes, targets, coins and robots. The clients are opened once and
 * kept in `friends`; a test takes them in with `seat`, moves everything with `playAll`, and
 * compares what `room` shows with the other clients or with the table on the server. After each
 * test all of them leave, so the next one begins without seated friends.
 */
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

// Several players at one table, each with his own client in this process.

type Friend = Pick<Awaited<ReturnType<typeof openFriend>>, 'player' | 'enter' | 'room' | 'step'>;
let friends: Friend[];

const playAll = (seconds: number) =>
  play(seconds, () => {
    for (const friend of friends) friend.step(1 / 30);
  });

beforeAll(async () => {
  prepare();
  connect(1);
  const { player } = signIn();
  const others = [await openFriend(2), await openFriend(3), await openFriend(4)];
  // `playAll` steps whoever is in `friends`, so the three clients have to be in the list before
  // the first call.
  friends = others;
  await playAll(0.5);
  for (const friend of others) friend.signIn();
  await playAll(1);
  const own: Friend = {
    player,
    enter: () => visitRoom(0),
    // A getter, because a value copied here would stay what it was before anyone entered a room.
    get room() {
      return FishManager.gameLayer;
    },
    // `play` moves this client and the servers.
    step: () => {},
  };
  friends = [own, ...others];
});

/** The player and the position of his plane on each taken chair. */
const seatsIn = ({ room }: Friend) =>
  room!.players.flatMap((seat) => {
    if (!seat) return [];
    const { userInfo, cannon } = seat;
    // Tenths hide small differences between clients: 401 and 404 both become 40.
    return { user: userInfo.userID, x: Math.round(cannon.x / 10), y: Math.round(cannon.y / 10) };
  });

test.each([0, 0.3, 0.6, 1.2])(
  'four players who enter %f s apart get four places, the same ones in each client',
  async (pause) => {
    for (const friend of friends) {
      friend.enter();
      await playAll(pause);
    }
    await playAll(5);
    const [seats, ...others] = friends.map(seatsIn);
    for (const other of others) expect(other).toEqual(seats);
    // Equal lists could still show two players in one place, so ids and positions must also be
    // four different ones.
    expect(new Set(seats!.map(({ user }) => user)).size).toBe(4);
    expect(new Set(seats!.map(({ x, y }) => `${x} ${y}`)).size).toBe(4);
  },
);

/** Lets these players enter one after the other. */
async function seat(...who: Friend[]) {
  for (const friend of who) {
    friend.enter();
    await playAll(2);
  }
}
async function leave(...who: Friend[]) {
  // Players without a room are skipped, so `afterEach` can pass all friends.
  for (const { room } of who) room?.exitGame();
  await playAll(2);
}
afterEach(() => leave(...friends));

const tableOf = ({ player }: Friend) => seatOf(player)!.table;

test('a player who leaves while another is sitting down is gone for that one, too', async () => {
  const [first, second, third, late] = friends as [Friend, Friend, Friend, Friend];
  await seat(first, second, third);
  late.enter();
  // Steps of 0.03 seconds stop between the connection to the game server and the seat, which the
  // next line confirms.
  while (!late.player.game) await playAll(0.03);
  expect(seatOf(late.player)).toBeUndefined();
  leaveTable(seatOf(first.player)!);
  await playAll(5);
  const users = [1, 2, 3, 4].flatMap((chair) => tableOf(late).seats.get(chair)?.player.userId ?? []);
  expect(seatsIn(late).map(({ user }) => user)).toEqual(users);
});

test('a locked table has no robots and admits only those who sat there, until its owner leaves', async () => {
  const [owner, guest, stranger] = friends as [Friend, Friend, Friend];
  await seat(owner, guest);
  // Kept in a variable, since the owner has no seat to find the table by once he has left.
  const table = tableOf(owner);
  const present = () => table.players.map(({ userId }) => userId);
  // The third one is a robot, which has to go when the table is locked.
  expect(present()).toHaveLength(3);
  TableInfo.sendChangeLockRoomStatusRequest(1);
  await playAll(1);
  expect(present()).toEqual([owner.player.userId, guest.player.userId]);
  expect(owner.room!.node.getComponent(Menus)!.padlock.path).toContain('locked');
  await leave(guest);
  await seat(stranger, guest);
  expect([tableOf(stranger) === table, tableOf(guest) === table]).toEqual([false, true]);
  await leave(owner);
  expect([table.isLocked, present().length]).toEqual([false, 3]);
});

/** The ids of each player's targets, after the next wave has reached them all. */
async function targetsOf(...who: Friend[]) {
  // Only the table of the first one is touched, so all of `who` must sit there.
  tableOf(who[0]!).sky.close();
  await playAll(0.5);
  return who.map(({ room }) => room!.fishData.map(({ _fishID }) => _fishID));
}

test('friends who lose their connections together see the same targets afterwards', async () => {
  const [first, second] = friends as [Friend, Friend];
  await seat(first, second);
  for (const { player } of [first, second]) player.game!.close();
  // Too early for any target to have left the screen.
  await playAll(2.5);
  const [sky, other] = await targetsOf(first, second);
  // Two empty lists would be equal, too.
  expect(sky!.length).toBeGreaterThan(3);
  expect(other).toEqual(sky);
});

test('a player who joins during a freeze sees no target that the others lack', async () => {
  const [first, second] = friends as [Friend, Friend];
  await seat(first);
  const own = seatOf(first.player)!;
  const freeze = stage(own, 'freeze');
  while (!freeze(own)) await playAll(0.1);
  await seat(second);
  await playAll(10);
  const [sky, newcomers] = await targetsOf(first, second);
  expect(newcomers!.length).toBeGreaterThan(3);
  // One direction only: the first player may still have targets that the newcomer never got.
  expect(sky).toEqual(expect.arrayContaining(newcomers!));
});

test('the others at the table see the coins that a player buys', async () => {
  const [first, second] = friends as [Friend, Friend];
  await seat(first, second);
  purchase(second.player, 102);
  await playAll(0.5);
  const { score, userInfo } = first.room!.players[seatOf(second.player)!.chair]!;
  expect([score, userInfo.memberOrder]).toEqual([second.player.coins, 2]);
});

test('a robot moves to the client of an active player', async () => {
  const [first, second] = friends as [Friend, Friend];
  await seat(first);
  const [companion, robot] = [...tableOf(first).seats.values()].slice(1);
  // With two people at the table, the robot is the companion that stays.
  freeSeat(companion!);
  await seat(second);
  // The driver is noted three times: before the second player shoots, after eight shots a second
  // apart, and right after his connection closes, with no time for a slower handover.
  const drivers = [robot!.driver];
  for (let shots = 0; shots < 8; shots++) {
    second.room!.my!.fire(null);
    await playAll(1);
  }
  drivers.push(robot!.driver);
  second.player.game!.close();
  drivers.push(robot!.driver);
  const [one, other] = [first.player.userId, second.player.userId];
  expect(drivers.map((driver) => driver?.userId)).toEqual([one, other, one]);
});
