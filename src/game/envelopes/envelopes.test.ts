/*
 * Plays the red envelopes and the doubling game at a table, with the client and the server's own
 * code in one process. A test can therefore set the server's player and envelope directly, act
 * through taps or component methods, let time pass with `play`, and compare what the seat shows
 * with what the server has counted. Spies and a changed clock are shared by the whole file, so a
 * test that uses them puts them back, and each test ends by leaving the table.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { trade } from '#server/core/goods';
import { type Player, VOUCHERS } from '#server/core/players';
import { counted, count as did } from '#server/core/statistics';
import { envelope } from '#server/game/envelopes';
import { SPEED_UP } from '#server/hall/packs';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { HongBaoFanBeiInfo } from '~/common/datamodel/game/HongBaoFanBeiInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { openPrefab } from '~/common/ui/screens';
import { game } from '~/config/state';
import { clock } from '~/engine/clock';
import { ports } from '~/engine/ports';
import { storage } from '~/engine/storage';
import { find } from '../../../test/help/find';
import { play, playUntil, prepare, read, tap } from '../../../test/help/visitor';
import { cutGame, visitTable } from '../../../test/help/visitTable';
import type { gameLayer } from '../gameLayer';

beforeAll(prepare);
// The rules of the doubling game open by themselves only once.
beforeEach(() => storage.set('HongBaoFanBei_Enter', 'true'));

/** Fires one shot, with which the server has counted `shots` toward the envelope. */
async function count(player: Player, room: gameLayer, shots: number) {
  // One less than asked, because the shot fired next is counted too: for 32 the server holds 31
  // and the shot makes it 32.
  envelope(player).shots = shots - 1;
  room.my!.fire(null);
  await play(1);
}

/** The vouchers that the own seat shows, and those that the server has counted. */
const vouchers = (player: Player, room: gameLayer) => [Number(room.my!.m_gift_label.text), player.count(VOUCHERS)];

test('each shot counts toward the envelope, and the room knows how many are missing', async () => {
  const { player, room, leave } = await visitTable(21);
  // The first envelope needs 50 shots, so 50 - 32 = 18 are missing.
  await count(player, room, 32);
  expect([find('18'), find('可领取'), game.needPaoCount]).toEqual([expect.anything(), null, 18]);
  await tap('fishing/hongbao/bar/full', 'fishing/hongbao/closed2');
  // Tapping an envelope that isn't full explains the task and leaves the 32 shots as they were.
  expect([await read('未完成任务'), envelope(player).shots]).toEqual([expect.anything(), 32]);
  await tap('close');
  await count(player, room, 50);
  await tap('可领取', 'fishing/hongbao/closed3');
  await play(1);
  const won = player.count(VOUCHERS);
  // The next envelope needs twice as many shots.
  expect([won > 0, game.getHongBao, vouchers(player, room), game.needPaoCount]).toEqual([true, won, [won, won], 100]);
  await leave();
});

test('the second envelope opens, picks and closes by itself, and leaves time for the doubling game', async () => {
  const { player, room, leave } = await visitTable(29);
  // One envelope counts as opened already, which makes the next one the second. It needs 100
  // shots.
  did(player, 'envelopes');
  // With one voucher in hand from the start, a count above 1 further down proves that the envelope
  // has paid.
  trade(player, [{ goodsID: VOUCHERS, goodsCount: 1 }]);
  FishInfo.sendGunLevelRequest();
  await read('收下奖励');
  // The envelope waits until the player has closed the reward popup.
  await count(player, room, 100);
  expect(find('拆红包')).toBeNull();
  await play(6);
  await count(player, room, 130);
  await read('拆红包');
  await play(11);
  expect([counted(player, 'envelopes').ever, player.count(VOUCHERS) > 1]).toEqual([2, true]);
  await read('红包翻倍');
  // The offer to double must still be there after 11 seconds and be gone after 13.
  await play(11);
  expect(find('红包翻倍')).not.toBeNull();
  await play(2);
  expect(find('红包翻倍')).toBeNull();
  // Shots beyond the needed ones count for the next envelope, which waits for a tap.
  await count(player, room, 200);
  // The third envelope needs 200 shots, so exactly none are missing. It is full, yet it must not
  // open without a tap.
  expect([game.needPaoCount, find('拆红包')]).toEqual([0, null]);
  await leave();
});

test('an envelope that has opened by itself stays closed once the player closes it, though the server repeats its state', async () => {
  const { leave } = await visitTable(30);
  const repeat = () => {
    GoodsInfoDataCache.setGoodsInfoByID(VOUCHERS, 1);
    // The number of shots equals the number needed, so the client sees a full envelope without a
    // shot being fired.
    FishInfo.setHongbaoInfo({ bulletNum: game.PaoCount });
    FishInfo.setGunLevel({ ...FishInfo.gunLevel!, isSecondRedPack: true });
  };
  await play(1);
  // This repeat comes while the envelope is open, the last one after it was closed. Neither may
  // open it again.
  repeat();
  await tap('close');
  await play(1);
  repeat();
  await play(1);
  expect(find('拆红包')).toBeNull();
  await leave();
});

test('a bought speed-up counts for the current envelope and stays, also after midnight', async () => {
  const { player, room, leave } = await visitTable(28);
  await count(player, room, 31);
  await tap('加速');
  await read('6元 立即加速');
  PayInfo.sendTestPay(SPEED_UP.id);
  await read('可领取');
  // The speed-up halves the shots needed. The first envelope then takes 25 instead of 50, and the
  // 31 shots already fired leave 25 - 31 = -6.
  expect([game.needPaoCount, find('红包加速'), find('加速')]).toEqual([-6, null, null]);
  FishInfo.sendDoHongbaoInfo();
  // The 6 spare shots carry over, and the second envelope takes half of 100: 50 - 6 = 44.
  await read('44');
  const { date } = clock;
  // Moves the date on by one day in milliseconds. The count starts again with a first envelope,
  // still halved and with the spare shots: 25 - 6 = 19.
  clock.date = () => date() + 86_400_000;
  // The first envelope of a day takes fewer shots.
  await read('19');
  expect(find('加速')).toBeNull();
  clock.date = date;
  await leave();
});

// Each row gives the moment of the cut, the seconds to wait after the server's decision, and
// whether the envelope gets paid.
test.each([
  ['before the pick', 0, false],
  ['while the answer is on its way', 0, true],
  ['while it opens', 1, true],
])('a connection that is lost %s costs nothing, and pays nothing twice', async (_, seconds, isPaid) => {
  const { network, player, room, leave } = await visitTable(22);
  await count(player, room, 50);
  await tap('fishing/hongbao/bar/full');
  await read('fishing/hongbao/closed1');
  if (!isPaid) cutGame(network);
  await tap('fishing/hongbao/closed1');
  if (isPaid) {
    // The server sets the shots back to 0 when it opens the envelope. A cut right then loses the
    // answer on its way; a second later the answer has arrived and the envelope is opening.
    await playUntil('decision', () => !envelope(player).shots);
    await play(seconds);
    cutGame(network);
  }
  await play(12);
  const [shown, had = 0] = vouchers(player, room);
  expect([shown, had > 0]).toEqual([had, isPaid]);
  await leave();
});

test('an envelope opens even if its answer takes 7 seconds, and leads to the doubling game', async () => {
  const { player, room, leave } = await visitTable(33);
  did(player, 'envelopes');
  await count(player, room, 200);
  // Keeps the real function before the spy replaces it, otherwise the delayed call would run the
  // spy again and never reach the server.
  const open = FishInfo.sendDoHongbaoInfo;
  vi.spyOn(FishInfo, 'sendDoHongbaoInfo').mockImplementation(() => {
    clock.after(7, open);
  });
  await tap('fishing/hongbao/bar/full', 'fishing/hongbao/closed1');
  await tap('红包翻倍');
  await read('当前拥有');
  vi.restoreAllMocks();
  await leave();
});

/** Opens the doubling game for a player who has just opened an envelope. He has VIP unless told otherwise. */
async function openChests(seed: number, memberOrder = 1) {
  const visit = await visitTable(seed);
  const { player } = visit;
  // By then the list of his goods has arrived.
  await play(1);
  // Both sides need the VIP level: the client checks its own copy before it sends a guess.
  player.memberOrder = AccountInfo.menberOrder = memberOrder;
  player.goods.set(VOUCHERS, 80);
  visit.room.my!.updateGift(80);
  Object.assign(envelope(player), { stake: 80, doublings: 0 });
  const chests = openPrefab('HongBaoFanBeiLayer')!;
  // 160 is twice the stake of 80, shown as the next amount. Once it appears, the game has its
  // amounts and a guess can start from a known state.
  await read('160');
  return {
    ...visit,
    chests,
    guess: (isRight: boolean) => {
      // The server draws its decision from this random number: 0 wins and 0.99 loses. The chest
      // makes no difference, so the left one will do. The value stays fixed until the mocks are
      // restored.
      vi.spyOn(ports, 'random').mockReturnValue(isRight ? 0 : 0.99);
      chests.onClickBoxBtn(chests.leftBoxBtn);
    },
  };
}

test('a right guess doubles the vouchers once, however often the chest is tapped; a wrong one loses them all', async () => {
  const { player, room, leave, guess, chests } = await openChests(23);
  guess(true);
  // The second tap and the attempt to stop both come while the first guess waits for its answer,
  // so they are ignored.
  guess(true);
  chests.doneHongBao();
  await play(5);
  expect([envelope(player).doublings, vouchers(player, room), find('320')]).toEqual([1, [160, 160], expect.anything()]);
  guess(false);
  await play(5);
  expect(vouchers(player, room)).toEqual([0, 0]);
  guess(true);
  await read('很遗憾翻倍失败，宝箱无法继续开启');
  // After a loss there is nothing to pay out, so the page closes at once without the final popup,
  // and the skills paused in onLoad work again.
  chests.doneHongBao();
  expect([chests.isValid, room.skills.isPaused]).toEqual([false, false]);
  vi.restoreAllMocks();
  await leave();
});

test('a player who stops while the chest still opens gets his win, once', async () => {
  const { player, room, leave, guess, chests } = await openChests(24);
  guess(true);
  await play(0.5);
  // The server repeats the amounts, which must not reveal the result.
  HongBaoFanBeiInfo.sendHongBaoDoubleInitRequest();
  await play(0.5);
  // The server already holds 160, but the label changes only in selectCallback, after the result
  // has been shown.
  expect(chests.curGoldLabel.text).toBe('80');
  chests.doneHongBao();
  // isFinishing turns away the second stop and the guess after it. The win reaches the seat when
  // the layer is destroyed.
  chests.doneHongBao();
  guess(true);
  await play(4);
  expect([chests.isValid, vouchers(player, room), envelope(player).doublings]).toEqual([false, [160, 160], 1]);
  vi.restoreAllMocks();
  await leave();
});

test.each([[true], [false]])('after a lost connection the game shows how the guess ended (%s)', async (isRight) => {
  const { network, player, room, leave, guess, chests } = await openChests(25);
  guess(isRight);
  // A changed stake means that the server has decided. The cut then loses the answer, so the game
  // must learn the result from the amounts it requests afterwards.
  await playUntil('decision', () => envelope(player).stake !== 80);
  vi.restoreAllMocks();
  cutGame(network);
  await play(10);
  const had = isRight ? 160 : 0;
  expect([vouchers(player, room), Number(chests.curGoldLabel.text)]).toEqual([[had, had], had]);
  // Destroying the layer adds whatever addNum still holds to the seat. It must be 0 by now, or the
  // guess would count twice.
  chests.node.destroy();
  expect(vouchers(player, room)).toEqual([had, had]);
  await leave();
});

test.each([7, 15])(
  'a wrong guess that the server decides after %i seconds is shown and counted once',
  async (seconds) => {
    const { player, room, leave, guess, chests } = await openChests(31);
    const decide = HongBaoFanBeiInfo.sendHongBaoDoubleSelectRequest;
    // Delays the request, so the server still holds the old stake until then. If the client loses
    // patience first, the amounts it gets still say 80, and `begin` keeps the picked chest for the
    // late result.
    const send = vi.spyOn(HongBaoFanBeiInfo, 'sendHongBaoDoubleSelectRequest').mockImplementation(() => {
      clock.after(seconds, decide);
    });
    guess(false);
    await play(6);
    guess(false);
    chests.doneHongBao();
    expect(vouchers(player, room)).toEqual([80, 80]);
    // 6 seconds have passed already, so this ends half a second after the decision: 6 + 7 - 5.5 =
    // 7.5.
    await play(seconds - 5.5);
    // The count at the seat must not give the result away.
    expect(vouchers(player, room)).toEqual([80, 0]);
    await play(5);
    expect([send.mock.calls.length, vouchers(player, room), chests.curGoldLabel.text]).toEqual([1, [0, 0], '0']);
    vi.restoreAllMocks();
    await leave();
  },
);

test('amounts that arrive after the first guess was sent are shown', async () => {
  const { leave, chests } = await openChests(34);
  chests.node.destroy();
  const next = openPrefab('HongBaoFanBeiLayer')!;
  // No time passes between opening and tapping, so this guess is sent while `info` is still null.
  // The first amounts must be accepted even though an answer is awaited.
  next.onClickBoxBtn(next.leftBoxBtn);
  await play(5);
  expect(Number(next.potLabel.text)).toBeGreaterThan(0);
  await leave();
});

test('the vouchers at the seat change together with those of the game, not before the chest opens', async () => {
  const { room, leave, guess, chests } = await openChests(32);
  // The stake goes from 80 to 160, 320 and 640, then to 0. The check runs while the time passes,
  // so it would also catch a moment when just one of the two labels has changed.
  for (const isRight of [true, true, true, false]) {
    guess(isRight);
    await play(5.5, () => expect(room.my!.m_gift_label.text).toBe(chests.curGoldLabel.text));
  }
  vi.restoreAllMocks();
  await leave();
});

test('without VIP the chests lead to the shop', async () => {
  const { player, leave, guess } = await openChests(26, 0);
  guess(true);
  await tap('升级至VIP1即可解锁');
  await play(0.5);
  // The level is checked before anything is sent, so the server has counted no doubling.
  expect([envelope(player).doublings, find('升级至VIP1即可解锁'), find('shopLayer')]).toEqual([
    0,
    null,
    expect.anything(),
  ]);
  vi.restoreAllMocks();
  await leave();
});

test('the speed-up is offered three times a day, and shows up to five kinds of goods', async () => {
  const { room, leave } = await visitTable(27);
  const offered = [];
  for (let turn = 0; turn < 4; turn++) {
    const chests = openPrefab('HongBaoFanBeiLayer')!;
    // Amounts are set by hand because doneHongBao closes without an offer as long as it has none.
    HongBaoFanBeiInfo.setHongBaoDoubleInit({
      curNum: 0,
      curPot: 0,
      luckerName: '',
      luckerNum: 0,
      luckerFaceId: 0,
      luckerPlatformFace: '',
    });
    chests.doneHongBao();
    await play(4);
    const pack = room.node.getChild('hongbaoJiasuLayer');
    offered.push(Boolean(pack));
    if (turn < 3) pack?.destroy();
  }
  expect(offered).toEqual([true, true, true, false]);
  const pack = openPrefab('hongbaoJiasuLayer', room.node)!;
  const item = { id: 1, price: 9.9, gift: 0, name: '', num: 1, reducenum: 15, vip: 2 };
  // Returns how many goods the pack shows. Gold counts as one kind beside those in the list, so
  // gold and five listed goods make six, of which five appear.
  const show = (gold: number, itemList: string) => {
    PayInfo.setHongbaoJiasu({ canUpdate: 1, item: { ...item, gold, itemList } });
    return pack.goods.children[0]!.children.length;
  };
  expect([show(0, '1201:1|1202:1'), show(500, ''), show(500, '1201:1|1202:1|1203:1|1121:1|1002:1')]).toEqual([2, 1, 5]);
  // Without an item there is nothing to sell, and the open pack closes itself.
  PayInfo.setHongbaoJiasu({ canUpdate: 0, item: null });
  expect(pack.isValid).toBe(false);
  await leave();
});
