/*
 * Tests the sign-in popup without a server. Outgoing requests end in a spy, and answers are handed
 * in through arrive, so each test decides what the hall says and when. The helper open builds the
 * popup and delivers a list, and looks reduces the seven cards to a string that can be compared.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { SignInfo } from '~/common/datamodel/hall/SignInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection } from '~/common/net/connections';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import '~/app/program';
import { buildPrefab } from '~/common/ui/screens';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { Button } from '~/engine/widgets/button';
import { Label } from '~/engine/widgets/label';
import { arrive } from '../../../test/help/arrive';

const send = vi.spyOn(HallConnection, 'send').mockImplementation(() => {});
beforeAll(() => {
  loadSchemas();
  SignInfo.init();
});
beforeEach(() => {
  // The fresh scene keeps labels of earlier popups out of the text search, and level 4 makes VIP5
  // the next one.
  director.runScene(new Node('scene'));
  AccountInfo.menberOrder = 4;
});

function open(loginNum: number, recvState: number) {
  const popup = buildPrefab('signLayer')!;
  director.scene!.addChild(popup.node);
  director.step(0.1);
  const list = Array.from({ length: 7 }, (_, day) => ({ title: `${day + 1}万金币`, rewardStr: '' }));
  arrive(CMD_HALL.SIGNIN_LIST_INFO, {
    loginNum,
    recvState,
    addSign: 40,
    nextaddSign: 50,
    list,
  });
  return popup;
}
/** The seven days: x is claimed, o can be claimed. */
const looks = ({ days }: ReturnType<typeof open>) =>
  days.map(({ dayMask, signLight }) => (dayMask.active ? 'x' : signLight[0]!.active ? 'o' : '.')).join('');

// After seven days the remainder is 0. If today is claimed the full week stays marked, otherwise a
// new week starts at the first day.
test.each([
  [0, 0, 'o......', [0]],
  [3, 1, 'xxx....', []],
  [3, 0, 'xxxo...', [3]],
  [7, 1, 'xxxxxxx', []],
  [7, 0, 'o......', [0]],
])('%i days claimed, today %i: %s', (loginNum, recvState, expected, claimable) => {
  const popup = open(loginNum, recvState);
  expect(looks(popup)).toBe(expected);
  // Clicks all seven cards and keeps the indexes whose click sent something. The spy is cleared
  // before each click, so a request counts only for its own card.
  const claims = popup.days.flatMap((day, index) => {
    send.mockClear();
    day.getComponent(Button)!.click();
    return send.mock.calls.length ? [index] : [];
  });
  expect(claims).toEqual(claimable);
});

test('the bonus line shows the next VIP level, or the highest once it is reached', () => {
  const line = ({ vipNewsShow: { firstLabel, midLabel, endLabel }, vipLabel, plusGold }: ReturnType<typeof open>) =>
    [firstLabel, vipLabel, midLabel, plusGold, endLabel].map(({ text }) => text).join('');
  expect(line(open(0, 0))).toBe('升级到VIP5签到可多领50%金币');
  // Beyond level 9 there is no next one, so the line shows the current bonus, addSign 40, instead
  // of nextaddSign 50.
  AccountInfo.menberOrder = 9;
  const highest = open(0, 0);
  expect(line(highest)).toBe('您已是VIP9签到可多领40%金币');
  expect([highest.goShopNode.active, highest.tipNode.active]).toEqual([false, true]);
});

test('a new VIP level requests its bonus', () => {
  open(0, 0);
  // Opening the popup sends requests of its own, which must not be counted.
  send.mockClear();
  AccountInfo.setMenberOrder(5);
  expect(send.mock.calls).toEqual([[CMD_HALL.SIGNIN_LIST_INFO]]);
});

test('a claim shows its reward with the bonus and marks the day, a refusal shows the reason and marks nothing', () => {
  const popup = open(0, 0);
  const answer = { msg: 'too late', loginNum: 0, recvState: 0, items: '', addSign: 15 };
  const texts = () => director.scene!.getComponentsInChildren(Label).map(({ text }) => text);
  popup.onClickSign(0);
  arrive(CMD_HALL.SIGN, { ...answer, code: 1 });
  expect(texts()).toContain('too late');
  expect(looks(popup)).toBe('o......');
  const claimed = { ...answer, code: 0, loginNum: 1, recvState: 1, items: '1001:10000' };
  popup.onClickSign(0);
  arrive(CMD_HALL.SIGN, claimed);
  // The bonus comes from the claim's answer, not from the list with its 40: 10000 * 115 / 100 =
  // 11500.
  expect(texts().some((text) => text.endsWith('x11500'))).toBe(true);
  // No new list arrives after the claim, so the mark has to come from the claim's answer alone.
  expect(looks(popup)).toBe('x......');
});
