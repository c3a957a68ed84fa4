/*
 * Runs the client's two connections against practice servers in the same process and compares what
 * both sides see. Before each test new servers start and the list of statuses is emptied; a test
 * then usually calls `connect` and logs in with `codesFor`, after which the server's player holds
 * the peers through which messages can be sent back. `HallConnection` and `GameConnection` are
 * shared by the whole file, so they are closed after each test. Traffic over real sockets is
 * awaited with `until`, while the heartbeat is driven by moving the engine's clock.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { inspect } from 'node:util';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { admit, create } from '#server/core/accounts';
import { give, partOf, VOUCHERS, world } from '#server/core/players';
import { portOf, rooms } from '#server/core/rooms';
import { HallHeartBeatInfo } from '~/common/datamodel/HeartBeatInfo';
import { SystemMessageInfo } from '~/common/datamodel/SystemMessageInfo';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { SMT_EJECT, SMT_GLOBAL } from '~/common/define/systemMessages';
import { encodeFromServer } from '~/common/net/commands';
import { GameConnection, HallConnection, receive, STATUS_CONNECT_FAILURE } from '~/common/net/connections';
import { mappedBuffer, splitMessage } from '~/common/net/SocketData';
import { settings } from '~/config/settings';
import { clock } from '~/engine/clock';
import { log } from '~/engine/log';
import { BindTool } from '~/engine/observable';
import { logins, practice, until } from './help/practice';

let servers: Awaited<ReturnType<typeof practice>>;
/** All statuses that the hall connection has published. */
let statuses: string[];
// Bound once for the whole file. The callback looks up `statuses` at each change, so it writes to
// the new array that `beforeEach` assigns. The prefix is cut off: 'SOCKET_STATUS_CONNECTED' is
// recorded as 'CONNECTED'.
BindTool.bind(HallConnection, 'socketStatus', ({ value }) => {
  statuses.push(value.replace('SOCKET_STATUS_', ''));
});

beforeEach(async () => {
  servers = await practice();
  statuses = [];
});
afterEach(async () => {
  // The client closes first, because closing on this side publishes nothing, whereas servers that
  // go away first would be published as a loss.
  HallConnection.closeConnect();
  GameConnection.closeConnect();
  await servers.close();
});

async function connect() {
  HallConnection.connectServer('localhost', settings.ServerPort);
  GameConnection.connectServer('localhost', portOf(rooms[0]!));
  await until(() => HallConnection.isConnected() && GameConnection.isConnected());
}

/** Logs in to the hall and to a room with this session, and returns the codes of both answers. */
async function codesFor(session: string) {
  // The hall's answer is awaited before the room is asked, so the first code is the hall's and the
  // second the room's. An array per call keeps the answers of two logins apart.
  const codes: number[] = [];
  receive(HallConnection, {
    [CMD_HALL.LOGIN]: ({ code }) => codes.push(code),
    [CMD_GAME.LOGIN]: ({ code }) => codes.push(code),
  });
  HallConnection.sendCmd(CMD_HALL.LOGIN, logins.hall(session));
  await until(() => codes.length === 1);
  GameConnection.sendCmd(CMD_GAME.LOGIN, logins.game(session));
  await until(() => codes.length === 2);
  return codes;
}

test('each lost connection is published once, and sending never ends an attempt to connect', async () => {
  HallHeartBeatInfo.sendHeartBeat();
  expect(statuses).toEqual([]);

  HallConnection.connectServer('localhost', settings.ServerPort);
  HallHeartBeatInfo.sendHeartBeat();
  await until(() => HallConnection.isConnected());
  HallConnection.connectServer('localhost', settings.ServerPort);
  // The second `connectServer` finds an open connection and just publishes CONNECTED again.
  // `splice(0)` returns the statuses and empties the list, so the next check starts from nothing.
  expect(statuses.splice(0)).toEqual(['CONNECTING', 'CONNECTED', 'CONNECTED']);

  HallConnection.closeConnect();
  expect(statuses).toEqual([]);
  // A deliberate close is silent. The loss is published by the first attempt to send afterwards,
  // and the second attempt adds nothing.
  HallHeartBeatInfo.sendHeartBeat();
  HallHeartBeatInfo.sendHeartBeat();
  expect(statuses.splice(0)).toEqual(['CONNECT_FAILURE']);

  await connect();
  await servers.close();
  await until(() => statuses.length === 3);
  HallConnection.reConnect();
  await until(() => statuses.length === 5);
  // `until` stops at the fifth status and would miss a sixth, so a short real wait gives a
  // repeated CONNECT_FAILURE time to show up.
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(statuses).toEqual(['CONNECTING', 'CONNECTED', 'CONNECT_FAILURE', 'CONNECTING', 'CONNECT_FAILURE']);
});

test('a scene can reconnect while a loss is being published', async () => {
  await connect();
  // This listener reconnects from within the publication of the failure, so CONNECTING is
  // published before that call has returned. It must be unbound at the end, or it would reconnect
  // in later tests too.
  const handle = BindTool.bind(HallConnection, 'socketStatus', ({ value }) => {
    if (value === STATUS_CONNECT_FAILURE) HallConnection.reConnect();
  });
  const player = world.createPlayer();
  await codesFor(world.openSession(player));
  player.hall!.close();
  await until(() => statuses.length === 5);
  BindTool.unbind(handle);
  expect(statuses).toEqual(['CONNECTING', 'CONNECTED', 'CONNECT_FAILURE', 'CONNECTING', 'CONNECTED']);
});

test('hall and rooms accept only sessions of the web platform', async () => {
  await connect();
  const player = world.createPlayer();
  expect(await codesFor('1000')).toEqual([1, 1]);
  expect(player.hall).toBeNull();
  expect(await codesFor(world.openSession(player))).toEqual([0, 0]);
  expect([player.hall, player.game]).not.toContain(null);
});

test('heartbeats are sent only while there is a connection', async () => {
  let replies = 0;
  HallHeartBeatInfo.init();
  receive(HallConnection, { [CMD_HALL.HEART_BEAT]: () => replies++ });
  // Without a connection this step must not even publish a failure. The same step after `connect`
  // brings one reply.
  clock.advance(2);
  expect(statuses).toEqual([]);
  await connect();
  clock.advance(2);
  await until(() => replies === 1);
});

test('system messages of both servers are kept in their lists', async () => {
  await connect();
  SystemMessageInfo.init();
  const player = world.createPlayer();
  await codesFor(world.openSession(player));
  const sendMessage = (by: 'hall' | 'game', type: number, msg: string, is_urgent?: number) =>
    player[by]!.send(CMD_HALL.SYSTEM_MESSAGE, encodeFromServer(CMD_HALL.SYSTEM_MESSAGE, { type, msg, is_urgent }));

  sendMessage('hall', 3, 'a tip only');
  sendMessage('hall', SMT_GLOBAL, 'one', 1);
  // The next message comes over the other socket, and two sockets guarantee no order between them.
  // Waiting here makes 'one' the first entry of the list.
  await until(() => SystemMessageInfo.messages[SMT_GLOBAL]);
  sendMessage('game', SMT_GLOBAL, 'two');
  await until(() => SystemMessageInfo.messages[SMT_GLOBAL]!.length === 2);
  // 'one' was flagged as urgent too and stayed in the SMT_GLOBAL list; with this setting an urgent
  // message goes to SMT_EJECT instead. The setting must stay until the message has been handled.
  settings.system = 'android';
  sendMessage('game', SMT_GLOBAL, 'urgent', 1);
  await until(() => SystemMessageInfo.msgRresh === SMT_EJECT);
  settings.system = 'browser';
  expect(SystemMessageInfo.messages).toEqual({ [SMT_GLOBAL]: ['one', 'two'], [SMT_EJECT]: ['urgent'] });
});

test("an unreadable message or a failing listener doesn't stop the others", () => {
  const error = vi.spyOn(log.sink, 'error').mockImplementation(() => {});
  const seen: string[] = [];
  receive(HallConnection, {
    [CMD_HALL.LOGIN]: () => seen.push('unreadable'),
    [CMD_HALL.LOGOUT]: () => {
      throw new Error('a faulty listener');
    },
    [CMD_HALL.IP_ADRESS]: ({ ip }) => seen.push(ip),
  });
  // A login cut off in its first field.
  const secret = new TextEncoder().encode('\x0a\x06secret');
  // The three commands carry the same bytes: a login that can't be decoded, a logout whose
  // listener throws, and an address that is read correctly as 'secret'. They are joined into one
  // buffer, so `splitMessage` has to go on after both failures.
  const frames = [CMD_HALL.LOGIN, CMD_HALL.LOGOUT, CMD_HALL.IP_ADRESS].map((code) => mappedBuffer(code, secret)!);
  splitMessage(Buffer.concat(frames), (code, data) => HallConnection.onNetworkSocketReceiveData(code, data));
  expect(seen).toEqual(['secret']);
  expect(error.mock.calls.map(([line]) => line)).toEqual(['command 0x000100 failed:', 'command 0x000101 failed:']);
  // `inspect` also covers objects passed along with the line, so no part of a message may reach
  // the log.
  expect(inspect(error.mock.calls)).not.toContain('secret');
  error.mockRestore();
});

test('players are kept over a restart, sessions are not', async () => {
  await servers.close();
  const folder = mkdtempSync(join(tmpdir(), 'players-'));
  const store = join(folder, 'players.json');
  servers = await practice({ store });
  const player = create({ name: 'captain' });
  const guest = create();
  admit(guest, 'here');
  const session = world.openSession(player);
  // 7 - 8 would be negative, so the second call is refused as a whole and the count stays at 7.
  expect([give(player, VOUCHERS, 7), give(player, VOUCHERS, -8)]).toEqual([true, false]);
  partOf('tasks', () => ({ done: [0] }))(player).done.push(3);
  await servers.close();

  servers = await practice({ store });
  const again = world.players.get(player.userId)!;
  expect(again).not.toBe(player);
  expect([again.count(VOUCHERS), again.coins, again.nickName]).toEqual([7, player.coins, player.nickName]);
  // Defaults fill in only what the stored part lacks: `done` keeps its saved [0, 3], and
  // `addedLater` is taken from here.
  const tasks = partOf('tasks', () => ({ done: [0], addedLater: true }));
  expect(tasks(again)).toEqual({ done: [0, 3], addedLater: true });
  expect(world.playerOf(session)).toBeUndefined();
  expect(world.createPlayer().userId).toBeGreaterThan(guest.userId);
  expect(world.players.has(guest.userId)).toBe(true);
  await servers.close();
  // In files of earlier versions each player has one id.
  world.load('[{"userId":10001,"goods":[]}]');
  // With no `pid` stored, the player is found by his `userId`. Numbering goes on after the highest
  // loaded id, and the new player's two ids differ by 900,000.
  expect([world.byPid(10001), world.createPlayer()]).toMatchObject([{ userId: 10001 }, { userId: 10002, pid: 910002 }]);

  // Two days later, a guest who never fired is deleted.
  const { date } = clock;
  // The original function is called through the captured `date`; calling `clock.date` here would
  // recurse without end. It is put back once the servers have started with the later date.
  clock.date = () => date() + 2 * 86_400_000;
  servers = await practice({ store });
  clock.date = date;
  expect([player, guest].map(({ userId }) => world.players.has(userId))).toEqual([true, false]);
  rmSync(folder, { recursive: true });
});
