import { GameHeartBeatInfo, HallHeartBeatInfo } from '~/common/datamodel/HeartBeatInfo';
import { GameConnection, HallConnection, STATUS_CONNECTING } from '~/common/net/connections';
import { ports } from '~/engine/ports';

// For pictures and tests: they show what the servers have answered, however long that took.

/** Milliseconds for an answer on a busy machine. */
const PATIENCE = 60_000;

const lines = [
  { connection: HallConnection, heart: HallHeartBeatInfo },
  { connection: GameConnection, heart: GameHeartBeatInfo },
];

/** Requests to the web platform, and those that have ended. */
let asked = 0;
let ended = 0;
const { request } = ports;
ports.request = async (one) => {
  asked++;
  try {
    // While the game's time stands still no answer is late.
    return await request({ ...one, timeout: undefined });
  } finally {
    ended++;
  }
};

/** The addresses that the frames over the canvas have loaded. */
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
  for (const end = performance.now() + PATIENCE; !check(); ) {
    if (performance.now() > end) throw new Error(`waited in vain for ${what}`);
    await new Promise((resolve) => setTimeout(resolve));
  }
}

/** What has come so far, but for the answers to heartbeats. */
const news = () => lines.reduce((sum, { connection, heart }) => sum + connection.heard - heart.answered, ended);

/**
 * Resolves when nothing is under way between the page and its servers. They answer one message after the other: when
 * only heartbeats came back, there was nothing before them.
 */
export async function quiet() {
  for (let before = -1; before !== news(); ) {
    before = news();
    for (const { connection, heart } of lines) {
      await until('a connection', () => connection.socketStatus !== STATUS_CONNECTING);
      if (!connection.isConnected()) continue;
      const { answered } = heart;
      heart.sendHeartBeat();
      await until('a heartbeat', () => heart.answered > answered || !connection.isConnected());
    }
    await until('the web platform', () => ended === asked);
  }
  await until('a page in a frame', () => [...document.querySelectorAll('iframe')].every(isLoaded));
}
