/*
 * Buys packs by tapping through the screens, and compares the rewards shown with what the server's
 * player has gained. Each test starts in the hall with a newly connected network and a signed-in
 * player, which beforeEach puts into the two shared variables. Taps name the labels in the order
 * in which the popups open, so a changed label or popup order breaks them. Besides plain
 * purchases, the tests cover lost connections and buying at a table.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { Player } from '#server/core/players';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { GOODS_TYPE_COIN, GOODS_TYPE_GEM } from '~/common/define/goods';
import { HallConnection } from '~/common/net/connections';
import { loadScene, openPrefab, showRewardLayer } from '~/common/ui/screens';
import { online } from '~/config/state';
import { clock } from '~/engine/clock';
import { arrive } from './help/arrive';
import { find } from './help/find';
import type { Network } from './help/network';
import { connect, play, playUntil, prepare, read, signIn, tap, tapTwice } from './help/visitor';
import { enterRoom } from './help/visitTable';

beforeAll(prepare);

let network: Network;
let player: Player;
beforeEach(() => {
  network = connect(1);
  const signedIn = signIn();
  player = signedIn.player;
  online.payChannel = 1;
  vi.mocked(showRewardLayer).mockClear();
  loadScene('hallLayer');
  // Vitest runs a function returned from beforeEach as the cleanup after the test.
  return signedIn.signOut;
});

test("the activities' packs can be bought in the hall: what is shown has arrived, and sold-out packs are gone", async () => {
  // Reads the server's player, not the client's copy, so it tells what has really been credited.
  const owned = () => [GOODS_TYPE_COIN, GOODS_TYPE_GEM].map((id) => player.count(id));
  /** Pays for the chosen pack. Returns the coins and diamonds received, and those that were shown. */
  async function pay() {
    const [coins = 0, gems = 0] = owned();
    // Leaves only the calls that belong to this payment.
    vi.mocked(showRewardLayer).mockClear();
    await tap('微信支付', '收下奖励');
    await play(0.5);
    const shown = vi
      .mocked(showRewardLayer)
      .mock.calls.map(([list]) =>
        [GOODS_TYPE_COIN, GOODS_TYPE_GEM].map((id) => list.find(({ goodsID }) => goodsID === id)?.goodsCount),
      );
    const [coinsNow = 0, gemsNow = 0] = owned();
    // Exactly one call is allowed, so goods shown twice fail. Goods absent from the list give
    // undefined, which does not equal a gain of 0.
    expect(shown).toEqual([[coinsNow - coins, gemsNow - gems]]);
    return shown[0];
  }

  // A new player's pack can be ordered once each time the popup opens.
  await tap('礼包', 'newPlayer', '6元抢购', 'close', '6元抢购');
  await play(0.5);
  // The second tap on the price fell into the same opening of the popup, so it must not bring up
  // the payment choice again.
  expect(find('微信支付')).toBeNull();
  await tap('close', '礼包', 'newPlayer');
  await tapTwice('6元抢购');
  expect(await pay()).toEqual([1_200_000, 20]);
  expect([find('新手礼包'), find('newPlayer')]).toEqual([null, null]);

  await tap('礼包', 'elevenGift');
  for (const times of [1, 2, 3]) {
    await tapTwice('1 元');
    expect(await pay()).toEqual([250_000, 10]);
    await read(`每日限购${times}/3次`);
  }
  await read('明日再来');
  const { date } = clock;
  // Moves the clock on by one day in milliseconds, after which the sold-out pack can be tapped
  // again. The old function was taken out first, so the new one does not call itself.
  clock.date = () => date() + 86_400_000;
  await tap('1 元', 'close', 'close');

  await tap('活动', 'midautumn');
  await tapTwice('388元抢购');
  expect(await pay()).toEqual([38_800_000, 3880]);
  await playUntil('end', () => !find('中秋战机') && !find('midautumn'));
  clock.date = date;
});

test('a purchase made while the connection was lost is shown as soon as it is back', async () => {
  await tap('活动', 'midautumn', '388元抢购');
  await read('微信支付');
  const { delay } = network;
  const { coins } = player;
  // The delay leaves a gap in which the server has credited the coins but the client has not heard
  // of it.
  network.delay = () => 0.5;
  await tap('微信支付');
  await playUntil('payment', () => player.coins > coins);
  // Cuts the links inside that gap, so the news of the purchase has to come over a new connection.
  for (const link of network.links) link.cut();
  // The reconnection runs at the usual speed again.
  network.delay = delay;
  await tap('收下奖励');
  await playUntil('end', () => !find('中秋战机') && !find('midautumn'));
  expect(showRewardLayer).toHaveBeenCalledTimes(1);
});

test('a sale closes when its connection is lost', async () => {
  await tap('礼包', 'elevenGift');
  await read('限购礼包');
  for (const link of network.links) link.cut();
  await playUntil('end', () => !find('每日限购0/3次'));
});

test('at a table a purchase shows its goods once', async () => {
  await read('商城');
  await enterRoom();
  await tap('hall/icon/new-player', '6元抢购', '微信支付', '收下奖励');
  await playUntil('end', () => !find('新手礼包'));
  openPrefab('elevenGift');
  await tap('1 元', '微信支付', '收下奖励');
  await read('每日限购1/3次');
  expect(showRewardLayer).toHaveBeenCalledTimes(2);
  // The goods of other players bring no new request.
  const send = vi.spyOn(HallConnection, 'send');
  arrive(CMD_GAME.GAME_OFFSET_GOODS, { userId: player.userId + 1, gold: 5, goodsInfoList: [] });
  expect(send).not.toHaveBeenCalled();
  // The button of a skin's weapon knows that the skin was just bought.
  await tap('close', 'phoenix', '充值', '微信支付', '收下奖励', 'phoenix');
  // The hint now asks the player to put the skin on, where the same button led to the purchase
  // before.
  await read('本技能需要装备“凤求凰”皮肤之后才能使用，快去大厅点击战机装备吧！');
});
