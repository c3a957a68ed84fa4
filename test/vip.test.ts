/*
 * Drives the hall's VIP pages, shop and skins by taps and on-screen text, with the server's own
 * modules running in the same process. Each test gets a fresh connection and a signed-in player
 * through the shared `network` and `player`. Payments go straight to the server with `purchase`,
 * or through the shop's buttons, and the results are checked on the screen, in the client's
 * `AccountInfo` and on the server's `player`.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { type Player, world } from '#server/core/players';
import { giveSkin, skinTime } from '#server/core/skins';
import { DAY } from '#server/core/time';
import { freeSeat, tablesOf, takeSeat } from '#server/game/table';
import { purchase } from '#server/hall/payments';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { GOODS_TYPE_WILD } from '~/common/define/goods';
import { loadScene, openPrefab, showRewardLayer } from '~/common/ui/screens';
import { online } from '~/config/state';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { BindTool } from '~/engine/observable';
import { Skeleton } from '~/engine/widgets/skeleton';
import { RedDots } from '~/hall/lobby/RedDots';
import { arrive } from './help/arrive';
import { find } from './help/find';
import type { Network } from './help/network';
import { connect, play, playUntil, prepare, read, signIn, tap, tapTwice } from './help/visitor';
import { enterRoom } from './help/visitTable';

/** The ids of packs of coins, by their prices. */
const YUAN_30 = 102;
const YUAN_68 = 103;
const [VIP_SKIN, PHOENIX] = [2, 4];

let network: Network;
let player: Player;

beforeAll(prepare);
// Vitest runs the returned `signOut` after each test.
beforeEach(() => {
  network = connect(1);
  const session = signIn();
  player = session.player;
  online.payChannel = 1;
  return session.signOut;
});

/**
 * Counts on the server's player, so a reward can be seen here before the client has its answer.
 */
const cards = () => player.count(GOODS_TYPE_WILD);

/** Opens the hall, and waits until all earlier payments have been shown. */
async function enterHall(...payments: number[]) {
  for (const id of payments) purchase(player, id);
  loadScene('hallLayer');
  await play(6);
}

test('payments in the VIP shop raise the level, and a double tap claims a reward or buys a pack once', async () => {
  await enterHall();
  await tap('VIP');
  await read('需VIP1');
  await tap('充 值');
  await read('首充双倍');
  await tap('6元', '微信支付', '收下奖励');
  await play(0.1);
  expect(find('收下奖励')).toBeNull();
  await tap('close');
  // The 6 yuan just paid count towards the 30 that the next level needs.
  await read('6/30');

  const before = cards();
  await tapTwice('领 取');
  await tap('收下奖励');
  await read('已领取');
  expect(cards()).toBe(before + 2);

  await tapTwice('立即抢购');
  await tapTwice('微信支付');
  await read('明日再来');
  // Two cards from the claim and one from the pack make three. A second claim or purchase would
  // raise the sum.
  expect([cards(), AccountInfo.menberOrder]).toEqual([before + 3, 1]);

  const { date } = clock;
  // Calls the saved function, since calling `clock.date` here would recurse without end.
  clock.date = () => date() + DAY * 1000;
  await read('立即抢购');
  clock.date = date;
});

test('a level that arrives after the list of levels changes the page, the shop and the red dot', async () => {
  await enterHall();
  const dots = director.scene!.getComponentsInChildren(RedDots)[0]!;
  await tap('VIP');
  // The list of levels must be on the page before the level is pushed, or the test would not cover
  // a late change.
  await read('需VIP1');
  const reach = (memberOrder: number) => arrive(CMD_HALL.HALL_PUSH_USER_INFO, { userId: player.userId, memberOrder });
  expect(dots.vipRedPoint.active).toBe(false);
  const news = vi.fn();
  const handle = BindTool.bind(AccountInfo, 'menberOrder', news);
  reach(1);
  reach(1);
  BindTool.unbind(handle);
  // Two pushes of the same level count as one change.
  expect([dots.vipRedPoint.active, news.mock.calls.length]).toEqual([true, 1]);
  await read('立即抢购');
  await tap('充 值');
  await read('再充值30元可升级VIP2');
  reach(2);
  await read('再充值100元可升级VIP3');
});

test('a payment made elsewhere is shown once, and its pack is no longer offered', async () => {
  await enterHall();
  await tap('VIP', '充 值', '30元');
  await read('微信支付');
  purchase(player, YUAN_30);
  await playUntil('end of the choice', () => !find('微信支付'));
  await tap('收下奖励');
  await play(1);
  await tap('close');
  await playUntil('end of the shop', () => !find('首充双倍'));
  // Forgets the first payment's reward, so that the count below covers the second alone.
  vi.mocked(showRewardLayer).mockClear();
  purchase(player, YUAN_30);
  await tap('收下奖励');
  // Leaves time for a wrong second showing to happen before the count.
  await play(3);
  expect(showRewardLayer).toHaveBeenCalledOnce();
});

test('a reward whose answer was lost arrives once', async () => {
  await enterHall(YUAN_30);
  await tap('VIP');
  const before = cards();
  // The delay leaves a gap between the server's grant and the arrival of its answer, in which the
  // links are cut.
  network.delay = () => 0.2;
  await tap('领 取');
  await playUntil('claim', () => cards() > before);
  for (const link of network.links) link.cut();
  await read('已领取');
  expect(cards()).toBe(before + 5);
});

test('the skin of a VIP level shows how to get it, and can then be worn', async () => {
  await enterHall(YUAN_30);
  openPrefab('skinLayer');
  await tap('翠翼', '获 取');
  await read('需VIP3');
  await tap('close');
  purchase(player, YUAN_68);
  // VIP3 takes 100 yuan in total. The first two payments make 30 + 68 = 98, and this one brings
  // them to 128.
  purchase(player, YUAN_30);
  await play(8);
  await tap('翠翼');
  await tapTwice('使 用');
  await read('使用中');
  expect([player.skinID, AccountInfo.useSkinID]).toEqual([VIP_SKIN, VIP_SKIN]);
});

test("others at the table see a player's skin", async () => {
  const other = world.createPlayer();
  giveSkin(other, PHOENIX);
  other.skinID = PHOENIX;
  const [tables] = tablesOf.values();
  const seat = takeSeat(tables![0]!, 1, other);
  const room = await enterRoom();
  await playUntil('plane', () => room.players[1]?.cannon);
  expect(room.players[1]!.cannon.getComponentsInChildren(Skeleton).map(({ path }) => path)).toContain(
    `hall/skins/skin_${PHOENIX}/skinsp`,
  );
  // The tables outlive this test, so the seat is given back.
  freeSeat(seat);
});

test('the seven nights lend their skin for payments', async () => {
  await enterHall(YUAN_30);
  openPrefab('SevenNightSkinLayer');
  await tap('活动获取');
  await tapTwice('领取');
  await tap('收下奖励');
  await tap('领取', '收下奖励');
  await playUntil('end of all claims', () => !find('领取'));
  // Two digits allow a difference of 0.005 days, about seven minutes, for the time that passes
  // during the test.
  expect(skinTime(player, PHOENIX) / DAY).toBeCloseTo(4, 2);
});
