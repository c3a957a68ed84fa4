/*
 * Plays the bounty popup against the test server, from buying a tier to claiming, midnight and the
 * end of the activity. One player is signed in for all tests, and their order matters: the
 * midnight test expects the reward that the first test has claimed. The helpers read what the
 * player would see, such as button texts, red dots and tips.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { type Player, VOUCHERS } from '#server/core/players';
import { count } from '#server/core/statistics';
import { purchase } from '#server/hall/payments';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallConnection } from '~/common/net/connections';
import { NO_ANSWER } from '~/common/net/HttpHelper';
import { canvas, loadScene, openPrefab, showTips } from '~/common/ui/screens';
import { ClaimRow, dotOf } from '~/common/widget/kit';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { connect, play, prepare, signIn } from '../../../test/help/visitor';
import { bountyDataManager } from './bountyDataManager';
import { bountyLayer } from './bountyLayer';

let player: Player;
beforeAll(() => {
  prepare();
  connect(13);
  ({ player } = signIn());
});
// Without this, `tips` would also return the messages of earlier tests, and the midnight test
// compares the whole list.
beforeEach(() => {
  vi.mocked(showTips).mockClear();
  vi.mocked(openPrefab).mockClear();
});

async function open() {
  loadScene('bountyLayer');
  director.step(0);
  await play(0.3);
  return canvas()!.getComponent(bountyLayer)!;
}
const buttonsOf = ({ scrollerview }: bountyLayer) =>
  scrollerview.content.getComponentsInChildren(ClaimRow).map(({ button }) => button);
const looks = (popup: bountyLayer) => buttonsOf(popup).map(({ label }) => label.text);
/**
 * One digit for each tab: '1000' means that only the first tab has its dot on.
 */
const dots = ({ tabs }: bountyLayer) => tabs.map((tab) => Number(dotOf(tab).active)).join('');
const tips = () => vi.mocked(showTips).mock.calls.map(([text]) => text);
/** Whether a payment was opened since the last call. */
const isPaying = () =>
  vi
    .mocked(openPrefab)
    .mock.calls.splice(0)
    .some(([name]) => name === 'ChooseChargeLayer');

test('a tier is bought, counts what is done after that, and pays each task once', async () => {
  // Counted before the purchase, so these three must not help any task. The rows are still
  // unfinished after the tier is bought.
  count(player, 'envelopes', 3);
  const popup = await open();
  expect([looks(popup), dots(popup), popup.buyParent.active]).toEqual([['未激活', '未激活', '未激活'], '0000', true]);
  expect([popup.maxRewardLabel, popup.buyButton.label, popup.oldPriceLabel].map(({ text }) => text)).toEqual([
    '1元',
    '6元激活',
    '12元',
  ]);
  buttonsOf(popup)[0]!.click();
  expect(tips()).toEqual(['任务未激活']);
  popup.buyButton.click();
  popup.buyButton.click();
  await play(0.3);
  expect(isPaying()).toBe(true);

  // The test sends no request after this purchase, so the popup has to learn of it by itself.
  purchase(player, 231);
  await play(0.3);
  expect([looks(popup), popup.buyParent.active]).toEqual([['未完成', '未完成', '未完成'], false]);
  buttonsOf(popup)[0]!.click();
  expect(tips().at(-1)).toBe('任务未完成');

  count(player, 'envelopes', 2);
  bountyDataManager.sendInitBountyRequest();
  await play(0.3);
  expect([looks(popup), dots(popup)]).toEqual([['未完成', '未完成', '领取'], '1000']);
  const before = player.count(VOUCHERS);
  // Swallows one message, so the claim gets no answer. The second click must not send another one
  // while the first is pending.
  const send = vi.spyOn(HallConnection, 'send').mockImplementationOnce(() => {});
  buttonsOf(popup)[2]!.click();
  buttonsOf(popup)[2]!.click();
  expect(send).toHaveBeenCalledOnce();
  // Long enough for the claim to be given up. The button then offers the reward again, and no
  // vouchers have been added.
  await play(6);
  expect([tips().at(-1), player.count(VOUCHERS), looks(popup)[2]]).toEqual([NO_ANSWER, before, '领取']);
  // This time the message goes through. Two clicks must still add 50 vouchers, not 100.
  buttonsOf(popup)[2]!.click();
  buttonsOf(popup)[2]!.click();
  await play(0.3);
  expect([looks(popup), dots(popup), player.count(VOUCHERS)]).toEqual([
    ['未完成', '未完成', '已领取'],
    '0000',
    before + 50,
  ]);

  // Tier 1 still has unfinished tasks, so buying tier 2 must end in a message and not in a
  // payment. `isPaying` removes the calls it has seen, so the earlier payment doesn't count here.
  popup.onbtnTitleClick(2);
  popup.buyButton.click();
  await play(0.3);
  expect([tips().at(-1), isPaying()]).toEqual(['不可激活，您还有未完成的赏金任务哦', false]);
});

test('the open screen follows midnight and the end of the activity', async () => {
  const popup = await open();
  expect(looks(popup)).toContain('已领取');
  const { date, now } = clock;
  // The date starts two seconds before midnight and moves on with the game's clock, so `play(95)`
  // goes well past the change of day.
  const evening = new Date(date()).setHours(23, 59, 58, 0);
  clock.date = () => evening + (clock.now - now) * 1000;
  await play(95);
  expect([tips(), looks(popup)]).toEqual([['任务已重置'], ['未激活', '未激活', '未激活']]);

  const { endTime } = bountyDataManager.bountyInfomation!;
  // `endTime` is in seconds and the date in milliseconds. `isBountyOpen` still accepts the exact
  // end, so one millisecond more is the first moment that counts as over.
  clock.date = () => endTime * 1000 + 1;
  popup.buyButton.click();
  expect([tips().at(-1), popup.isValid]).toEqual(['活动已结束', false]);
  // The clock is shared, so the real date has to be back before the next test.
  clock.date = date;
});

test.each([
  [1, 0],
  [2, 1],
  [3, 2],
  [5, 2],
  [6, 3],
])('a player with VIP %i sees tab %i first', async (vip, tab) => {
  // Set before opening, since the test looks at the tab that the popup starts with. VIP 5 and 6
  // are neighbours on either side of a border: tab 2 and tab 3.
  AccountInfo.menberOrder = vip;
  const popup = await open();
  expect(popup.tabs.findIndex(({ isCurrent }) => isCurrent)).toBe(tab);
});
