/*
 * Plays the festival popup against the server's own code, with one signed-in player whose goods
 * are checked directly. The player and the network are shared by the tests, so cards and claimed
 * days carry over from one to the next, while the scene and the festival data are loaded afresh.
 * Requests are answered only while time is played. A test that moves the clock puts the old date
 * function back at its end.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { COINS, type Player } from '#server/core/players';
import { purchase } from '#server/hall/payments';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { WORD_CARDS } from '~/common/define/goods';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import { NO_ANSWER } from '~/common/net/HttpHelper';
import { canvas, loadScene, openPrefab, showRewardLayer, showTips } from '~/common/ui/screens';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { buyOffer } from '~/platform/payment/purchase';
import { arrive } from '../../../test/help/arrive';
import { connect, play, playUntil, prepare, signIn, tap } from '../../../test/help/visitor';
import { enterRoom } from '../../../test/help/visitTable';
import { buyGift } from './buyGift';
import { collectWordLayout } from './collectWordLayout';
import { loginGift, progressOf } from './loginGift';
import { openBox } from './openBox';
import { section } from './section';

// Replaces buyOffer alone, so a tap on a pack only marks it as bought. The payment itself then
// comes from purchase() or from a notice that a test lets arrive.
vi.mock(import('~/platform/payment/purchase'), async (original) => ({ ...(await original()), buyOffer: vi.fn() }));

let player: Player;
let network: ReturnType<typeof connect>;
beforeAll(() => {
  prepare();
  network = connect(3);
  ({ player } = signIn());
});

let hub: section;
beforeEach(async () => {
  // Without this, the wait below would end at once with the data of the previous test.
  TaskSystemInfo.setDoubleSection(null);
  loadScene('section');
  director.step(0);
  hub = canvas()!.getComponent(section)!;
  await playUntil('festival', () => TaskSystemInfo.doubleSection);
  // Comes last, so that calls made while the scene loads don't count in a test. Only the records
  // are cleared.
  vi.clearAllMocks();
});

/**
 * Finds the component below the popup that is open now. Look it up again after a switch of pages,
 * since the old page closes.
 */
const page = <T>(kind: abstract new (...args: never[]) => T) =>
  hub.node.getComponentsInChildren(kind as never)[0] as unknown as T;
/** The last rewards shown, as "id:count". */
const rewards = () =>
  vi.mocked(showRewardLayer).mock.lastCall?.[0].map(({ goodsID, goodsCount }) => `${goodsID}:${goodsCount}`) ?? [];
/**
 * Sums over the kinds of cards, because the server draws them and a test can't know which ones
 * come.
 */
const words = () => WORD_CARDS.reduce((sum, id) => sum + player.count(id), 0);
/** The coins and word cards that this brings. */
async function gain(act: () => void) {
  // Counts what the server has booked, not what the page shows. The half second lets the request
  // and its answer pass.
  const before = [player.count(COINS), words()];
  act();
  await play(0.5);
  return [player.count(COINS) - before[0]!, words() - before[1]!];
}

test('a tap on the mark above a chest claims it', async () => {
  // The claim is swallowed, because the chest below is open only in the client's data and the
  // server knows nothing of it.
  const claim = vi.spyOn(TaskSystemInfo, 'sendGetLoginGift').mockImplementationOnce(() => {});
  const logins = TaskSystemInfo.LoginItem!;
  const loginSumDays = logins.loginSumDays.map((stone) => ({ ...stone, canGet: stone.id === 2, isGet: false }));
  TaskSystemInfo.setLoginItem({ ...logins, loginSumDays });
  // The popup has just opened.
  await play(0.5);
  // The mark lies inside the chest, and both have the same click handler. One tap must still send
  // one request.
  await tap('可领取');
  expect(claim).toHaveBeenCalledExactlyOnceWith(2);
});

test('each day gives its gift and each milestone its chest, once, while the popup stays open', async () => {
  const { date } = clock;
  const claims: string[] = [];
  for (let day = 1; day <= 18; day++) {
    // Day 18 is the last one with a gift, so the panel for tomorrow is hidden there.
    const { getButton, chests, tomorrowShow } = page(loginGift);
    expect([getButton.interactable, tomorrowShow.active]).toEqual([true, day < 18]);
    const twice = () => {
      getButton.click();
      getButton.click();
    };
    // The coins grow with the day, for example 20000 on day 4, and one card comes with them. The
    // second click adds nothing, because the first has already marked the gift as taken.
    expect(await gain(twice)).toEqual([5000 * day, 1]);
    expect([getButton.interactable, getButton.label.text]).toEqual([false, '已领取']);
    for (const [index, chest] of chests.entries()) {
      if (!chest.canGet.active) continue;
      const [, cards] = await gain(() => {
        // The second call returns early, since the first has set isGet on the same milestone.
        page(loginGift).onClickGetLogin(index);
        page(loginGift).onClickGetLogin(index);
      });
      claims.push(`${chest.days.text}: ${cards}`);
    }
    // The red dot in the hall.
    expect(TaskSystemInfo.doubleSection!.isRed).toBe(false);
    // The offset counts from the original date, so after the round for day 3 the clock stands
    // three days later, which is day 4 of the festival.
    clock.date = () => date() + day * 86_400_000;
    await play(2);
  }
  expect(claims).toEqual(['第3天: 2', '第5天: 3', '第8天: 4', '第12天: 5', '第18天: 8']);
  clock.date = date;
  expect(showTips).not.toHaveBeenCalled();
});

test('a claim lost with the connection shows a message, and can be repeated', async () => {
  const { date } = clock;
  // In steps, since messages contain only a part of the time.
  for (const days of [20, 40]) {
    // Both offsets count from the original date, so the second step adds 20 days, not 40.
    clock.date = () => date() + days * 86_400_000;
    await play(2);
  }
  const { getButton } = page(loginGift);
  getButton.click();
  // The links are cut after the click, when the button is already off but no time has passed for
  // an answer.
  for (const link of network.links) link.cut();
  expect(getButton.interactable).toBe(false);
  await play(5.5);
  expect(showTips).toHaveBeenCalledWith(NO_ANSWER);
  // The click had marked the gift as taken. Fresh festival data must undo that, or the player
  // could not try again.
  expect(getButton.interactable).toBe(true);
  // The player switches to another page before the answer.
  getButton.click();
  // The claim belongs to the popup, not to the login page, so the box has to open although that
  // page is gone.
  hub.onClickChoose(2);
  await playUntil('prize', () => vi.mocked(openPrefab).mock.calls.some(([name]) => name === 'openBox'));
  await playUntil('rewards', () => rewards().length);
  expect(rewards()).toContain('999:1');
  clock.date = date;
});

test('a pack deals the cards drawn by the server, and shows its other goods after the box', async () => {
  hub.onClickChoose(2);
  const bought = async () => {
    // 412 is the ID of the second pack, the one at index 1.
    const [, cards] = await gain(() => purchase(player, 412));
    return [cards, hub.node.getComponentsInChildren(openBox).length];
  };
  // A purchase made elsewhere is shown as usual, and its cards count, too.
  expect(await bought()).toEqual([3, 0]);
  expect(TaskSystemInfo.collectWordItem!.word.reduce((sum, count) => sum + count, 0)).toBe(words());
  expect(rewards()).toContain('1001:4200000');
  // rewards() reads the last call, which would otherwise still be that of the first purchase.
  vi.mocked(showRewardLayer).mockClear();
  // This marks the pack as bought here, so the same purchase now opens a box instead of the usual
  // popup.
  page(buyGift).onClickBuy(1);
  expect(vi.mocked(buyOffer).mock.calls[0]![0]).toMatchObject({ id: 412, price: 30 });
  expect(await bought()).toEqual([3, 1]);
  // While the box is playing nothing else may be shown.
  expect(rewards()).toEqual([]);
  await playUntil('rewards', () => rewards().length);
  // The goods keep the order of the pack: first its item list, then gold and gift. An entry that
  // the notice repeats replaces the pack's entry without a second line.
  expect(rewards()).toEqual(['999:3', '1201:5', '1001:4200000', '1002:150']);
});

// The numbers are the seconds after which the goods and the notice arrive. The text is the item
// list of the notice, where 31:3 means three cards of kind 31.
test.each([
  ['its goods first, then a notice that lists only the cards', 0, 2, '31:3'],
  ['its goods first, then a notice that lists nothing', 0, 2, ''],
  ['the notice first, with the cards', 1, 0, '31:3'],
])('a pack is shown once, and soon: %s', async (_, grantAt, noticeAt, itemList) => {
  hub.onClickChoose(2);
  page(buyGift).onClickBuy(1);
  const { id: payID, gold, gift } = TaskSystemInfo.PayItem[1]!;
  const { userId } = player;
  // The cards come in a message of their own.
  clock.after(grantAt, () => {
    arrive(CMD_HALL.HALL_OFFSET_GOODS, { userId, gold, gift, goodsInfoList: [] });
    arrive(CMD_HALL.HALL_OFFSET_GOODS, { userId, goodsInfoList: [{ goodsID: 31, goodsCount: 3, useTime: 0 }] });
  });
  clock.after(noticeAt, () =>
    arrive(CMD_HALL.PAYMENT_NOTIFY, {
      paymentNotifyItem: [{ payID, orderID: `${grantAt} ${itemList}`, readResult: 0, price: 3000, itemList }],
    }),
  );
  // The first look, after 8 seconds, proves that the pack is shown soon. The second, 12 seconds
  // later, proves that nothing shows it again.
  for (const seconds of [8, 12]) {
    await play(seconds);
    const shown = vi.mocked(showRewardLayer).mock.calls.flatMap(([list]) => list);
    expect(shown.filter(({ goodsID }) => goodsID === COINS)).toEqual([{ goodsID: COINS, goodsCount: gold }]);
    // A box has dealt the cards, if the notice lists them.
    expect(shown.some(({ goodsID }) => goodsID === 31)).toBe(!itemList);
  }
});

test('a set of words is exchanged once for each tap that has its cards, and a refusal returns them', async () => {
  hub.onClickChoose(3);
  for (const id of WORD_CARDS) player.goods.set(id, 1);
  TaskSystemInfo.sendDoubleSectionQuery();
  await play(0.5);
  const list = page(collectWordLayout);
  const counts = () => list.counts.map(({ text }) => text).join('');
  // Takes the first exchange, which needs one of each card, and the sixth, which needs the first
  // two cards.
  const [all, , , , , pair] = TaskSystemInfo.collectWordItem!.asubitem;

  // The hall has fewer cards than the page shows.
  player.goods.set(WORD_CARDS[0]!, 0);
  list.onClickChange(pair!);
  // Both cards of the pair are gone before the server has answered.
  expect(counts()).toBe('00111111');
  await play(0.5);
  expect(showTips).toHaveBeenCalledWith('卡片不足，无法兑换');
  // The refusal is followed by a new query, whose answer brings the second card back. The first
  // stays at 0, as the server has none.
  expect(counts()).toBe('01111111');

  player.goods.set(WORD_CARDS[0]!, 1);
  TaskSystemInfo.sendDoubleSectionQuery();
  await play(0.5);
  // The first tap empties the counts at once, so the second fails the check for a complete set and
  // sends nothing. One million coins therefore come once.
  const [coins] = await gain(() => {
    list.onClickChange(all!);
    list.onClickChange(all!);
  });
  expect([coins, counts()]).toEqual([1_000_000, '00000000']);
  expect(vi.mocked(showRewardLayer).mock.calls).toHaveLength(1);
  // The reward string lists days of a skin. rewardsOf turns them into the skin itself, with the
  // number of days as its caption.
  expect(vi.mocked(showRewardLayer).mock.lastCall![0][0]).toMatchObject({ goodsID: 6666, desp: '7天' });
  // At a table, the skin's button follows this list.
  expect(AccountInfo.SkinInfo?.at(-1)).toMatchObject({ id: 5, isUnlock: 1, isNew: 0 });
});

test('a late answer to one exchange of words is not taken for the next one', async () => {
  hub.onClickChoose(3);
  for (const id of WORD_CARDS) player.goods.set(id, 5);
  TaskSystemInfo.sendDoubleSectionQuery();
  await play(0.5);
  const [all, other] = TaskSystemInfo.collectWordItem!.asubitem;
  page(collectWordLayout).onClickChange(other!);
  // A success that names another exchange must be left alone, so no rewards appear until the real
  // answer comes.
  arrive(CMD_HALL.CHANGE_WORD_REWARD, { code: 0, msg: '', id: all!.id });
  expect(showRewardLayer).not.toBeCalled();
  await playUntil('rewards', () => rewards().length);
  expect(rewards()).toEqual(
    OnceGoldSplit(other!.rewardStr).map(({ goodsID, goodsCount }) => `${goodsID}:${goodsCount}`),
  );

  // A refusal needn't name the exchange.
  vi.spyOn(TaskSystemInfo, 'sendChangeWordReward').mockImplementationOnce(() => {});
  page(collectWordLayout).onClickChange(other!);
  arrive(CMD_HALL.CHANGE_WORD_REWARD, { code: 1, msg: '活动已结束', id: 0 });
  expect(showTips).toHaveBeenLastCalledWith('活动已结束');
});

test('on the last evening no gift is promised for tomorrow, and midnight begins no new festival', async () => {
  const { date } = clock;
  // Months count from 0, so this is 7 October, ten seconds before midnight. Subtracting the time
  // already played makes the next line start at that moment and run on with the clock.
  const evening = new Date(2026, 9, 7, 23, 59, 50).getTime() - clock.now * 1000;
  clock.date = () => evening + clock.now * 1000;
  const { startTime } = TaskSystemInfo.doubleSection!;
  player.seesAll = false;
  Object.assign(player.parts.festival!, { start: new Date(2026, 8, 18).getTime() / 1000, days: 15, last: 0 });
  TaskSystemInfo.sendDoubleSectionQuery();
  // The start time is the sign that the answer with the changed festival has arrived.
  await playUntil('festival', () => TaskSystemInfo.doubleSection!.startTime !== startTime);
  const shown = () => [hub.timeLabel.text, page(loginGift).loginTimes.text, page(loginGift).tomorrowShow.active];
  const before = shown();
  expect(before[2]).toBe(false);
  await playUntil('end', () => !TaskSystemInfo.doubleSection!.isOpen, 60);
  // After the end the popup keeps its last texts, and the panel for tomorrow stays hidden.
  expect(shown()).toEqual(before);
  player.seesAll = true;
  clock.date = date;
});

test('at a table rewards are also shown once', async () => {
  const { node } = await enterRoom();
  // The popup opened at the table becomes the hub, so that page() searches there and not in the
  // hall.
  hub = openPrefab('section', node)!;
  hub.onClickChoose(2);
  page(buyGift).onClickBuy(0);
  purchase(player, 411);
  await play(6);
  expect(vi.mocked(showRewardLayer).mock.calls).toHaveLength(1);
});

// Up to the first milestone the line is empty, and beyond the last it is full. Between them each
// gap has the same length, however many days it spans.
test.each([
  [0, 0],
  [3, 0],
  [4, 1 / 8],
  [5, 1 / 4],
  [12, 3 / 4],
  [20, 1],
])('after %i days the line is filled to %d', (days, share) => {
  expect(progressOf(days, [3, 5, 8, 12, 18])).toBe(share);
});
