/*
 * Feeds randomly damaged frames to the hall, the game server and the client, and then checks that
 * a sound message still works. `frame` builds a message, one of `DAMAGES` spoils it, and `storm`
 * hands thousands of them to a receiver. Servers and client are called directly through hand-made
 * peers and sockets, so no network is involved until the last test, which sends real requests to
 * the web platform.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Peer } from '#server/core/client';
import { world } from '#server/core/players';
import { portOf, rooms } from '#server/core/rooms';
import type { Service } from '#server/core/service';
import { game } from '#server/game';
import { hall } from '#server/hall';
import { IpAdressInfo } from '~/app/outside/IpAdressInfo';
import { CMD_FISH } from '~/common/define/CMD_FISH';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { encodeFromServer } from '~/common/net/commands';
import { HallConnection } from '~/common/net/connections';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import { mappedBuffer, splitMessage } from '~/common/net/SocketData';
import { settings } from '~/config/settings';
import { log } from '~/engine/log';
import { ports, type Socket } from '~/engine/ports';
import { logins, practice } from './help/practice';
import { seeded } from './help/seeded';

const SEED = 20_260_101;
const MESSAGES = 4000;

/**
 * One generator serves the whole file, so the frames of a test also depend on what ran before it.
 * To repeat a failure, keep the seed and run the tests in the same order.
 */
const random = seeded(SEED);
const below = (count: number) => Math.floor(random() * count);
const oneOf = <T>(list: readonly T[]) => list[below(list.length)]!;

const CODES = [CMD_HALL, CMD_GAME, CMD_FISH].flatMap((table) => Object.values<number>(table));
/** Numbers that often cause errors, encoded as in a message. */
const NUMBERS = [[0], [1], [5], [0xe9, 7], [0xff, 0xff, 3], [0xff, 0xff, 0xff, 0xff, 0xff, 0xff, 0xff, 0xff, 0xff, 1]];

/** A random payload that can often be decoded as a message of numbers. */
const payload = () =>
  Uint8Array.from(Array.from({ length: below(8) }, (_, at) => [(at + 1) << 3, ...oneOf(NUMBERS)]).flat());
/**
 * The code is drawn from three command tables, so a receiver also gets commands meant for others.
 * The payload has 0 to 7 fields; the first one's tag is (0 + 1) << 3 = 8, which means field 1
 * holding a varint.
 */
const frame = () => mappedBuffer(oneOf(CODES), payload())!;

/**
 * In order: unchanged, cut short by at least one byte, one byte replaced, a second frame and a
 * piece of the first appended, and about one byte in twenty replaced.
 */
const DAMAGES: ((bytes: Uint8Array) => Uint8Array)[] = [
  (bytes) => bytes,
  (bytes) => bytes.subarray(0, below(bytes.length)),
  (bytes) => bytes.with(below(bytes.length), below(256)),
  (bytes) => Buffer.concat([bytes, frame(), bytes.subarray(below(bytes.length))]),
  (bytes) => bytes.map((byte) => (below(20) ? byte : below(256))),
];

/**
 * There is no catch here: an exception that escapes from the receiver fails the test.
 */
function storm(receiver: (message: Uint8Array) => void) {
  for (let count = 0; count < MESSAGES; count++) receiver(oneOf(DAMAGES)(frame()));
}

beforeAll(() => {
  loadSchemas();
  log.sink = { debug: () => {}, warn: () => {}, error: () => {} };
});
afterAll(() => {
  log.sink = console;
});

const LOGIN = { hall: CMD_HALL.LOGIN, game: CMD_GAME.LOGIN };

/** A client that has just logged in, without a socket. `codes` collects what it receives. */
function enter(service: Service) {
  const codes: number[] = [];
  const peer: Peer = {
    onMessage: null,
    onClose: null,
    send: (bytes) => splitMessage(bytes, (code) => codes.push(code)),
    // Closing does nothing, so a server that gives up on this client still receives the rest of
    // the storm.
    close: () => {},
  };
  // `accept` sets `onMessage`, so it must come before the login is passed in. The port tells the
  // service what the client wants to enter.
  service.accept(peer, service === hall ? settings.ServerPort : portOf(rooms[0]!));
  const login = logins[service.name](world.openSession(world.createPlayer()));
  peer.onMessage!(mappedBuffer(LOGIN[service.name], login)!);
  return { codes, receive: (message: Uint8Array) => peer.onMessage!(message) };
}

test.each([hall, game])(`the $name server survives damaged frames, seed ${SEED}`, (service) => {
  storm(enter(service).receive);
  // A second client with a new player logs in after the storm, since the first may have been
  // logged out or closed by it.
  expect(enter(service).codes).toContain(LOGIN[service.name]);
  for (const { goods } of JSON.parse(world.store())) {
    for (const [, count] of goods) expect(count).toBeGreaterThanOrEqual(0);
  }
});

test(`the client survives damaged frames, seed ${SEED}`, () => {
  const socket: Socket = {
    onopen: null,
    onmessage: null,
    onerror: null,
    onclose: null,
    send: () => {},
    close: () => {},
  };
  // The connection puts its handlers on this object, and the test calls them in place of a
  // network. Port 1 is therefore never contacted.
  ports.openSocket = () => socket;
  HallConnection.connectServer('localhost', 1);
  socket.onopen!();
  IpAdressInfo.init();
  storm((message) => socket.onmessage!(message));
  socket.onmessage!(mappedBuffer(CMD_HALL.IP_ADRESS, encodeFromServer(CMD_HALL.IP_ADRESS, { ip: 'sound' }))!);
  expect([HallConnection.isConnected(), IpAdressInfo.ipAdress]).toEqual([true, 'sound']);
});

test('the web platform survives unreadable requests', async () => {
  const servers = await practice();
  const status = (path: string, body?: string) =>
    fetch(`http://${settings.serverHost}${path}`, { method: 'POST', body }).then(
      (answer) => answer.status,
      () => 'cut off',
    );
  expect(await status('//')).toBe(500);
  // 2 << 20 is 2,097,152 characters. The server breaks off such a body, so `fetch` rejects and
  // `status` yields 'cut off'.
  expect(await status('/', 'x'.repeat(2 << 20))).toBe('cut off');
  // Plain objects inherit a property named `constructor`, so a careless lookup by path would find
  // it. The body is a broken percent escape.
  expect(await status('/constructor', '%')).toBe(404);
  await servers.close();
});
