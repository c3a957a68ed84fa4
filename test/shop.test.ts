/*
 * Buys goods through the shop's own buttons and compares what the screen shows with what the
 * server's player owns. The tests cover payments, goods for gems, the shop opened over other pages
 * and an answer lost with the connection.
 */
import { beforeAll, expect, test } from 'vitest';
import { GOODS_TYPE_COIN, GOODS_TYPE_GEM, GOODS_TYPE_LOCK } from '~/common/define/goods';
import { loadScene, openPrefab } from '~/common/ui/screens';
import { online } from '~/config/state';
import { find } from './help/find';
import { connect, play, playUntil, prepare, read, signIn, tap, tapTwice } from './help/visitor';

beforeAll(prepare);

test("paid goods arrive, refused or cancelled ones don't", async () => {
  connect(1);
  const { player, signOut } = signIn();
  online.payChannel = 1;
  loadScene('hallLayer');
  // Read from the server's player, so it shows what was really credited, whatever the screen says.
  const owned = () => [GOODS_TYPE_COIN, GOODS_TYPE_GEM, GOODS_TYPE_LOCK].map((id) => player.count(id));
  const [coins = 0, gems = 0, cards = 0] = owned();

  await tap('商城', '6元', '微信支付');
  await read('金币x132万');
  await tap('收下奖励');
  // 132万 is 132 × 10,000 = 1,320,000 coins.
  await read(String(coins + 1_320_000));
  await read('再充值24元可升级VIP2');
  expect(find('首充双倍')).toBeNull();

  // 648 exceeds the limit of 500 in the message, so nothing may be credited.
  await tap('30元', 'close', '648元', '微信支付');
  await read('支付失败：单笔金额不能超过500元');
  expect(owned()).toEqual([coins + 1_320_000, gems, cards]);

  // The plus button doubles the amount: 2 × 50 = 100 gems for 10 cards.
  await tap('道 具', '50', '+', '购买');
  await read('道具购买成功');
  await tap('收下奖励');
  await read(String(gems - 100));
  expect(owned()).toEqual([coins + 1_320_000, gems - 100, cards + 10]);
  await play(3);
  signOut();
});

test.each([
  ['the hall', () => tap('商城')],
  ['the VIP page', () => tap('VIP', '充 值')],
  [
    'the exchange',
    async () => {
      await play(1);
      openPrefab('exchangeLayerNew');
      await play(0.5);
      openPrefab('shopLayer');
    },
  ],
])('stones bought in the shop over %s are shown like any goods', async (_, openShop) => {
  connect(3);
  const { signOut } = signIn();
  loadScene('hallLayer');
  await openShop();
  await tap('道 具', '10', '购买', '收下奖励');
  signOut();
});

test('props whose answer is lost with the connection are not offered again', async () => {
  const network = connect(2);
  const { player, signOut } = signIn();
  loadScene('hallLayer');
  const gems = player.count(GOODS_TYPE_GEM);
  await tap('商城', '道 具', '50');
  await tapTwice('购买');
  // Waits until the server has taken the gems, so that the cut loses just the answer.
  await playUntil('purchase', () => player.count(GOODS_TYPE_GEM) < gems);
  for (const link of network.links) link.cut();
  await playUntil('end of the popup', () => !find('购买道具'));
  await read(String(gems - 50));
  // Two taps and a lost answer must still cost 50 once.
  expect(player.count(GOODS_TYPE_GEM)).toBe(gems - 50);
  await play(3);
  signOut();
});
