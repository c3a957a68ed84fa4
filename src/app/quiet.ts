import { GameHeartBeatInfo, HallHeartBeatInfo } from '~/common/datamodel/HeartBeatInfo';
import { GameConnection, HallConnection, STATUS_CONNECTING } from '~/common/net/connections';
import { ports } from '~/engine/ports';

// For pictures and tests: waits until all answers of the servers have come

/** Milliseconds that an answer may take on a busy machine. */
const TIMEOUT = 60_000;

const lines = [
  { connection: HallConnection, heart: HallHeartBeatInfo },
  { connection: GameConnection, heart: GameHeartBeatInfo },
];

/** How many requests to the web platform have begun and ended. */
let begun = 0;
let ended = 0;
const { request } = ports;
ports.request = async (one) => {
  begun++;
  try {
    // The game's time may stand still, so that no answer is late.
    return await request({ ...one, timeout: undefined });
  } finally {
    ended++;
  }
};

/** The address that each frame over the canvas has loaded. */
const loaded = new WeakMap<Element, string>();
const isLoaded = (frame: HTMLIFrameElement) => (loaded.get(frame) ?? '') === frame.src;
document.addEventListener(
  'load',
  ({ target }) => {
    if (target instanceof HTMLIFrameElement) loaded.set(target, target.src);
  },
  true,
);

async function until(what: string, check: () => boolean) {
  for (const end = performance.now() + TIMEOUT; !check(); ) {
    if (performance.now() > end) throw new Error(`timeout while waiting for ${what}`);
    await new Promise((resolve) => setTimeout(resolve));
  }
}

/** How many answers have come so far, without those to heartbeats. */
const answers = () => lines.reduce((sum, { connection, heart }) => sum + connection.received - heart.answered, ended);

/**
 * Resolves when no message is on its way between the page and its servers. They answer in order: if nothing but the
 * answers to heartbeats has come, nothing else was left.
 */
export async function quiet() {
  for (let before = -1; before !== answers(); ) {
    before = answers();
    for (const { connection, heart } of lines) {
      await until('a connection', () => connection.socketStatus !== STATUS_CONNECTING);
      if (!connection.isConnected()) continue;
      const { answered } = heart;
      heart.sendHeartBeat();
      await until('a heartbeat', () => heart.answered > answered || !connection.isConnected());
    }
    await until('the web platform', () => ended === begun);
  }
  await until('a page in a frame', () => [...document.querySelectorAll('iframe')].every(isLoaded));
}
