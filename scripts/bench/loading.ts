import type { Page } from 'playwright-core';
import { browse } from '../../test/help/browser';
import { hostGame } from '../../test/help/host';
import { verdict } from './verdict';
import { closePopups, expose, FIND, press, signIn, WHOLE } from './visitor';

const VISITS = 5;
/** The most seconds from a sign-in to the hall, if the player signs in at once. */
const HALL_LIMIT = 1.5;
/** A cheap phone on a slow line: the factor by which its processor is slower, milliseconds, and bytes a second. */
const SLOWER = 4;
const LINE = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 100_000 };

/** Seconds from the last press, or from the start, until something holds. */
async function wait(page: Page, condition: string) {
  const time = await page.waitForFunction(`(${condition}) && performance.now() - (globalThis.tapped ?? 0)`);
  return Number(await time.jsonValue()) / 1000;
}

/** One new player's way to a table: seconds until each thing was whole, and how often the host was asked. */
async function visit({ address, asked }: { address: string; asked: string[] }) {
  const { page, close } = await browse('about:blank');
  const inspector = await page.context().newCDPSession(page);
  await inspector.send('Network.enable');
  await inspector.send('Network.emulateNetworkConditions', LINE);
  await inspector.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
  asked.length = 0;
  await page.goto(address, { waitUntil: 'commit' });
  const first = await wait(page, `(${WHOLE})()`);
  const login = await wait(page, `(${WHOLE})() === 'login'`);
  await signIn(page);
  const hall = await wait(page, `(${WHOLE})() === 'hallLayer'`);
  await press(page, '商城');
  const shop = await wait(page, `(${FIND})('shopLayer') && (${WHOLE})()`);
  await closePopups(page);
  await press(page, '红包战区');
  await press(page, '新手基地');
  const table = await wait(page, `(${WHOLE})() === 'gameLayer'`);
  await close();
  return { first, login, hall, shop, table, requests: asked.length };
}

/** How long a new player waits for each part of the game, in the production build. */
export async function measureLoading(root?: string) {
  const host = await hostGame(root, [expose]);
  try {
    const visits: Awaited<ReturnType<typeof visit>>[] = [];
    for (let i = 0; i < VISITS; i++) visits.push(await visit(host));
    const median = (name: keyof (typeof visits)[0]) =>
      visits.map((one) => one[name]).sort((a, b) => a - b)[VISITS >> 1]!;
    const seconds = (name: keyof (typeof visits)[0]) => `${median(name).toFixed(2)} s`;
    return [
      `on a cheap phone the first scene is whole after ${seconds('first')}, the login after ${seconds('login')}`,
      `from the press of a button the hall takes ${seconds('hall')}${verdict(median('hall') <= HALL_LIMIT, `${HALL_LIMIT} s`)}, the shop ${seconds('shop')}, a table ${seconds('table')}`,
      `up to the table the host is asked ${median('requests')} times`,
    ];
  } finally {
    await host.close();
  }
}
