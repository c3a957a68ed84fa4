import type { Page } from 'playwright-core';
import { world } from '#server/core/players';
import { stage, wearSkinFor } from '#server/game/staging';
import { seatOf } from '#server/game/table';
import { browse, openPage } from '../../test/help/browser';
import { hostGame } from '../../test/help/host';
import { verdict } from './verdict';
import { closePopups, exposeDirector, PAINTED_SCENE, press, signIn } from './visitor';

const PHONE = { viewport: { width: 390, height: 844 }, deviceScaleFactor: 3 };
const ROUNDS = 5;
/** Milliseconds after which everything is shown that a press has opened. */
const SETTLE_TIME = 2500;
/** The hall's buttons that open popups. */
const POPUP_BUTTONS = ['商城', '背包', '兑换', '任务', '邮件'];
const WEAPONS = ['phoenix', 'reels', 'laser', 'moneyTree', 'fireBall'];
/** The limits for the worst frames, divided by the worst frame of an empty page. */
const LIMITS = { table: 30, popup: 30, scene: 80 };

interface TraceEvent {
  name: string;
  tid: number;
  /** Its start, its length, and how long the thread worked in it, in microseconds. */
  ts: number;
  dur: number;
  tdur: number;
}

/** Runs `act`. Returns the longest time that the page's main thread worked for one frame meanwhile, in milliseconds. */
async function worstFrame(page: Page, act: () => Promise<unknown>) {
  const inspector = await page.context().newCDPSession(page);
  const events: TraceEvent[] = [];
  inspector.on('Tracing.dataCollected', ({ value }) => events.push(...(value as unknown as TraceEvent[])));
  const complete = new Promise((resolve) => inspector.once('Tracing.tracingComplete', resolve));
  const includedCategories = ['devtools.timeline', 'disabled-by-default-devtools.timeline'];
  await inspector.send('Tracing.start', { traceConfig: { includedCategories }, transferMode: 'ReportEvents' });
  await act();
  await inspector.send('Tracing.end');
  await complete;
  await inspector.detach();

  const named = (name: string) => events.filter((event) => event.name === name).sort((a, b) => a.ts - b.ts);
  const starts = named('FireAnimationFrame');
  // A task counts towards the last frame that started before the task's end.
  const frames = starts.map(() => 0);
  for (const { tid, ts, dur, tdur } of named('RunTask')) {
    const frame = starts.findLastIndex((start) => start.ts < ts + dur);
    if (frame >= 0 && tid === starts[0]!.tid) frames[frame]! += tdur / 1000;
  }
  return Math.max(...frames);
}

const medianOf = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1]!;

async function measureEmpty() {
  const { page, close } = await openPage('/scripts/bench/empty.html', PHONE);
  await page.waitForSelector('canvas');
  const times: number[] = [];
  for (let i = 0; i < ROUNDS; i++) times.push(await worstFrame(page, () => page.waitForTimeout(SETTLE_TIME)));
  await close();
  return medianOf(times);
}

/** Plays the game on a phone's screen. Returns the median of the worst frames for each kind of moment. */
async function measureGame(root?: string) {
  const host = await hostGame(root, [exposeDirector]);
  const { page, close } = await browse(host.address, PHONE);
  const settle = () => page.waitForTimeout(SETTLE_TIME);
  const during = (act: () => Promise<unknown>) => worstFrame(page, () => act().then(settle));
  const enter = (scene: string) => page.waitForFunction(`(${PAINTED_SCENE})() === '${scene}'`);
  try {
    await enter('login');
    await settle();
    const scene = [await during(() => signIn(page).then(() => enter('hallLayer')))];
    const popup: number[] = [];
    for (const button of POPUP_BUTTONS) {
      popup.push(await during(() => press(page, button)));
      await closePopups(page);
    }
    scene.push(await during(() => press(page, '红包战区')));
    scene.push(await during(() => press(page, '新手基地').then(() => enter('gameLayer'))));
    const player = [...world.players.values()].find(({ hall }) => hall)!;
    const seat = seatOf(player)!;
    const table: number[] = [];
    for (const weapon of WEAPONS) {
      wearSkinFor(player, weapon);
      const play = stage(seat, weapon);
      table.push(
        await during(async () => {
          while (!play(seat)) await page.waitForTimeout(50);
        }),
      );
    }
    return { table: medianOf(table), popup: medianOf(popup), scene: medianOf(scene) };
  } finally {
    await close();
    await host.close();
  }
}

/** Compares the game's longest frames, in which it doesn't react to the player, with those of an empty PixiJS page. */
export async function measureFrames(root?: string) {
  const empty = await measureEmpty();
  const worst = await measureGame(root);
  const judge = (moment: keyof typeof LIMITS) => {
    const ratio = worst[moment] / empty;
    return `${worst[moment].toFixed()} ms${verdict(ratio <= LIMITS[moment], `${LIMITS[moment]} times an empty page's`)}`;
  };
  return `worst frame at a table ${judge('table')}, in a popup ${judge('popup')}, at a change of scene ${judge('scene')}; on an empty PixiJS page ${empty.toFixed()} ms`;
}
