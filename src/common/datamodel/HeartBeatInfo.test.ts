/*
 * Runs `HeartBeatModel` against simulated servers, on a clock that the tests move by hand. `visit`
 * replaces the socket with one that behaves as a `Manner` describes, and connects again after each
 * loss. `pass` then moves time on in tenths of a second and measures how long the line seemed
 * silent. The tests check both sides: working lines must be kept, and dead ones given up in time.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { clock, type Timer } from '~/engine/clock';
import { bus } from '~/engine/events';
import { ports, type Socket } from '~/engine/ports';
import { CMD_HALL } from '../define/CMD_HALL';
import { NetworkManager, STATUS_CONNECT_FAILURE } from '../net/connections';
import { loadSchemas } from '../net/ProtoBuilder';
import { mappedBuffer } from '../net/SocketData';
import { HeartBeatModel } from './HeartBeatInfo';

beforeAll(loadSchemas);

/** Seconds that a message travels. */
const TRAVEL = 0.1;
/**
 * Both messages show that the line works, but only this one also counts as an answer.
 */
const HEARTBEAT = mappedBuffer(CMD_HALL.HEART_BEAT, new Uint8Array())!;
const OTHER = mappedBuffer(CMD_HALL.LOGOUT, new Uint8Array())!;

interface Manner {
  /** Whether the server answers a heartbeat, by its number on this line and by the time. */
  answers?(beat: number, seconds: number): boolean;
  /** Seconds between the server's own heartbeats. */
  own?: number;
  /** Seconds between other messages. */
  others?: number;
}

/**
 * Each `visit` replaces this, so that its connection and a pending retry don't last into the next
 * test.
 */
let leave = () => {};
afterEach(() => leave());

/** Logs a player in to a server with this manner, and again one second after each loss. */
function visit({ answers, own, others }: Manner) {
  const connection = new NetworkManager('test');
  const heart = new HeartBeatModel('test', connection, CMD_HALL.HEART_BEAT);
  const start = clock.now;
  const state = { losses: 0, isDead: false };
  let retry: Timer | undefined;
  vi.spyOn(ports, 'openSocket').mockImplementation(() => {
    // Counts from 0 again on each new socket, so `oneIn(5)` answers the first heartbeat of every
    // line.
    let beat = 0;
    const timers: Timer[] = [];
    // Whether the line is dead is checked on arrival, so messages that are on their way when it
    // dies are lost too.
    const deliver = (message: Uint8Array) => clock.after(TRAVEL, () => state.isDead || socket.onmessage?.(message));
    const socket: Socket = {
      onopen: null,
      onmessage: null,
      onerror: null,
      onclose: null,
      send() {
        if (answers?.(beat++, clock.now - start) && !state.isDead) deliver(HEARTBEAT);
      },
      close() {
        for (const timer of timers) timer.cancel();
      },
    };
    clock.after(TRAVEL, () => {
      socket.onopen?.();
      connection.confirmLogin();
      deliver(OTHER);
    });
    if (own) timers.push(clock.every(own, () => deliver(HEARTBEAT)));
    if (others) timers.push(clock.every(others, () => deliver(OTHER)));
    return socket;
  });
  vi.spyOn(connection, 'setSocketStatus').mockImplementation((status) => {
    if (status !== STATUS_CONNECT_FAILURE) return;
    state.losses++;
    // The next line works again; a test that wants another break must set this anew.
    state.isDead = false;
    retry = clock.after(1, () => connection.reConnect());
  });
  heart.init();
  connection.connectServer('localhost', 1);
  leave = () => {
    retry?.cancel();
    connection.closeConnect();
  };
  return { heart, state };
}

/** Lets time pass, and returns the most seconds for which the line seemed silent without a break. */
function pass(seconds: number, heart: HeartBeatModel) {
  let [silent, longest] = [0, 0];
  for (let step = 0; step < seconds * 10; step++) {
    clock.advance(0.1);
    silent = heart.isSilent ? silent + 0.1 : 0;
    longest = Math.max(longest, silent);
  }
  return longest;
}

/**
 * The first test compares `answers` with this very function to expect no silence at all, so
 * another function that returns true would not do.
 */
const always = () => true;
const oneIn = (count: number) => (beat: number) => beat % count === 0;
/** Busy for one minute in five. */
const unlessBusy = (_: number, seconds: number) => seconds % 300 < 240;
test.each<[string, Manner]>([
  ['answers all heartbeats', { answers: always }],
  ['answers every second one', { answers: oneIn(2) }],
  ['answers one in five', { answers: oneIn(5) }],
  ['answers one in five among other messages', { answers: oneIn(5), others: 7 }],
  ['answers only the first', { answers: (beat) => beat === 0 }],
  ['answers none', {}],
  ['answers none, but sends its own every ten seconds', { own: 10 }],
  ['answers none, but sends its own each minute', { own: 60 }],
  ['answers none while it is busy, but sends other messages', { answers: unlessBusy, others: 3 }],
])('a working line is never given up if the server %s', (_, manner) => {
  const { heart, state } = visit(manner);
  let silent = 0;
  for (let nap = 0; nap < 12; nap++) {
    // Silence is reported only between 1 and 6 seconds after the first unanswered heartbeat, so
    // even a server that never answers stays below the limit of 6.
    silent = Math.max(silent, pass(300, heart));
    bus.fire('onReturn', { seconds: 10, slept: 10 });
  }
  expect(state.losses).toBe(0);
  // Whoever waits for another answer mustn't wait for ever.
  expect(silent).toBeLessThan(manner.answers === always ? 0.1 : 6);
});

// Five seconds are enough for the answers at 2.1 and 4.1 seconds, the two in a row that the model
// needs. In the last case the busy minute ends at 300 with `skipped` at its most, 6. It falls by
// 0.1 every two seconds and is below 3 after about 62, just before 365.
test.each([
  ['soon after the login', 5, []],
  ['after three short tunnels', 5, [3, 3, 3]],
  ['a minute after a busy one', 365, []],
])('a dead line is noticed within eight seconds %s, if the server answers heartbeats', (_, before, tunnels) => {
  const { heart, state } = visit({ answers: unlessBusy, others: 1 });
  pass(before, heart);
  for (const pause of [...tunnels, 0]) {
    const { losses } = state;
    state.isDead = true;
    // A shorter silence is known much earlier.
    expect([pass(3.2, heart) > 0, state.losses]).toEqual([true, losses]);
    // In the worst case the line dies right after an answer. The heartbeats 2, 4 and 6 seconds
    // after the answered one then stay unanswered, and the next beat, at 8, gives the line up.
    pass(4.8, heart);
    expect(state.losses).toBe(losses + 1);
    pass(pause, heart);
  }
});

test('early breaks of the line do not make a server look as if it answered all heartbeats', () => {
  const { heart, state } = visit({ answers: oneIn(5) });
  // Each line brings one answer before it breaks. A new line sets the row back to 0, so these
  // single answers never add up to the two that are needed, and the only losses are these three.
  for (const _ of [1, 2, 3]) {
    pass(3, heart);
    bus.fire('onOffline');
  }
  pass(300, heart);
  expect(state.losses).toBe(3);
});

test('a server that stops answering heartbeats costs its players a few connections, not one every ten seconds', () => {
  const { heart, state } = visit({ answers: (_, seconds) => seconds < 60 });
  pass(3600, heart);
  // Each loss adds 0.5 to `skipped`, so after six it reaches the limit of 3, and silence no longer
  // ends a connection.
  expect(state.losses).toBeLessThan(7);
});
