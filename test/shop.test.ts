import { expect, test } from 'vitest';
import { world } from '#server/core/players';
import { GOODS_TYPE_COIN, GOODS_TYPE_GEM, GOODS_TYPE_LOCK } from '~/common/define/goods';
import { openGame } from './help/browser';
import { find, read, tap } from './help/fingers';

test('what is bought arrives; what is refused or given up does not', async () => {
  const { page, problems, close } = await openGame('/?shots');
  try {
    await page.waitForFunction('globalThis.shots');
    await page.evaluate("shots.show('hallLayer')");
    const player = [...world.players.values()].at(-1)!;
    const owned = () => [GOODS_TYPE_COIN, GOODS_TYPE_GEM, GOODS_TYPE_LOCK].map((id) => player.count(id));
    const [coins = 0, gems = 0, cards = 0] = owned();

    await tap(page, '商城', '6元', '微信支付');
    await read(page, '金币x132万');
    await tap(page, '收下奖励');
    await read(page, String(coins + 1_320_000));
    await read(page, '再充值24元可升级VIP2');
    expect(await find(page, '首充双倍')).toBeNull();

    await tap(page, '30元', 'close', '648元', '微信支付');
    await read(page, '支付失败：单笔金额不能超过500元');
    expect(owned()).toEqual([coins + 1_320_000, gems, cards]);

    await tap(page, '道 具', '50', '+', '购买');
    await read(page, '道具购买成功');
    await read(page, String(gems - 100));
    expect(owned()).toEqual([coins + 1_320_000, gems - 100, cards + 10]);
  } finally {
    await close();
  }
  expect(problems).toEqual([]);
}, 90_000);
