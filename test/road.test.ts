import { expect, test } from 'vitest';
import { world } from '#server/core/players';
import { counted } from '#server/core/statistics';
import { seatOf } from '#server/game/table';
import { openGame, SMALL } from './help/browser';
import { read, tap } from './help/fingers';
import { until } from './help/practice';

test('a new player reaches his first catch, returns to the hall, and is still signed in after a reload', async () => {
  const { page, problems, close } = await openGame('/', SMALL);
  try {
    await tap(page, '我已阅读并同意', '快速开始');
    await read(page, '商城');
    const [player] = [...world.players.values()].filter(({ hall }) => hall);
    // The tutorial shows the way.
    await tap(page, 'm_gift', '去赢红包', '红包战区', '新手基地');
    await until(() => seatOf(player!));

    // The plane fires while a finger moves it.
    await read(page, 'feiji/game/menu/exit');
    await page.mouse.move(135, 300);
    await page.mouse.down();
    for (let step = 0; !counted(player!, 'kills').ever; step++) {
      if (step > 900) throw new Error('no catch');
      await page.mouse.move(135 + 100 * Math.sin(step / 5), 300);
      await page.waitForTimeout(100);
    }
    await page.mouse.up();

    await tap(page, 'feiji/game/menu/exit', '退出', '返回');
    // Appears when the platform has sent the places of the icons.
    await read(page, '幸运抽奖');
    expect(seatOf(player!)).toBeUndefined();

    // An app may report a press of the back key and a purchase before the program has loaded.
    const report = "{ goBack(); AppleCallBack('14', '上次的购买已完成'); }";
    await page.addInitScript(`addEventListener('DOMContentLoaded', () => ${report})`);
    await page.reload();
    await read(page, '上次的购买已完成');
    await read(page, '商城');
    await read(page, `ID:${player!.userId}`);
    // Closing the page now would break off requests.
    await read(page, '幸运抽奖');
  } finally {
    await close();
  }
  expect(problems).toEqual([]);
});
