import type { Page } from 'playwright-core';
import { browse } from '../../test/help/browser';
import { hostGame } from '../../test/help/host';
import { verdict } from './verdict';
import { closePopups, exposeDirector, FIND_NODE, PAINTED_SCENE, press, signIn } from './visitor';

const VISITS = 5;
/** The limit for the time from a sign-in to the hall in seconds, if the player signs in at once. */
const HALL_LIMIT = 1.5;
/** A cheap phone: its processor is slower by this factor. */
const SLOWDOWN = 4;
/** A slow line, in milliseconds and bytes per second. */
const SLOW_LINE = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 100_000 };

/** Waits for a condition. Returns the seconds since the last press, or since the page was opened. */
async function waitFor(page: Page, condition: string) {
  const time = await page.waitForFunction(`(${condition}) && performance.now() - (globalThis.pressedAt ?? 0)`);
  return Number(await time.jsonValue()) / 1000;
}

/** Goes to a table as a new player. Returns the seconds that each screen took, and how many requests were sent. */
async function visit({ address, asked }: { address: string; asked: string[] }) {
  const { page, close } = await browse('about:blank');
  const inspector = await page.context().newCDPSession(page);
  await inspector.send('Network.enable');
  await inspector.send('Network.emulateNetworkConditions', SLOW_LINE);
  await inspector.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
  asked.length = 0;
  await page.goto(address, { waitUntil: 'commit' });
  const first = await waitFor(page, `(${PAINTED_SCENE})()`);
  const login = await waitFor(page, `(${PAINTED_SCENE})() === 'login'`);
  await signIn(page);
  const hall = await waitFor(page, `(${PAINTED_SCENE})() === 'hallLayer'`);
  await press(page, '商城');
  const shop = await waitFor(page, `(${FIND_NODE})('shopLayer') && (${PAINTED_SCENE})()`);
  await closePopups(page);
  await press(page, '红包战区');
  await press(page, '新手基地');
  const table = await waitFor(page, `(${PAINTED_SCENE})() === 'gameLayer'`);
  await close();
  return { first, login, hall, shop, table, requests: asked.length };
}

/** Measures how long a new player waits for each screen, in the production build. */
export async function measureLoading(root?: string) {
  const host = await hostGame(root, [exposeDirector]);
  try {
    const visits: Awaited<ReturnType<typeof visit>>[] = [];
    for (let i = 0; i < VISITS; i++) visits.push(await visit(host));
    const median = (name: keyof (typeof visits)[0]) =>
      visits.map((one) => one[name]).sort((a, b) => a - b)[VISITS >> 1]!;
    const seconds = (name: keyof (typeof visits)[0]) => `${median(name).toFixed(2)} s`;
    return [
      `on a cheap phone the first scene is complete after ${seconds('first')}, the login after ${seconds('login')}`,
      `after the press of a button the hall takes ${seconds('hall')}${verdict(median('hall') <= HALL_LIMIT, `${HALL_LIMIT} s`)}, the shop ${seconds('shop')}, a table ${seconds('table')}`,
      `until the table is open, the page sends ${median('requests')} requests to the host`,
    ];
  } finally {
    await host.close();
  }
}
