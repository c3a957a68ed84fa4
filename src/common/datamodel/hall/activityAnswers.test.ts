/*
 * Feeds answers of the hall into the activity, mail and sign-in models, and checks what they
 * publish and in which order. The order is part of the contract, because bound screens react to
 * each field as it is set.
 */
import { beforeAll, expect, test } from 'vitest';
import { bus } from '~/engine/events';
import { BindTool } from '~/engine/observable';
import { arrive } from '../../../../test/help/arrive';
import { CMD_HALL } from '../../define/CMD_HALL';
import { loadSchemas } from '../../net/ProtoBuilder';
import { MessageInfo } from './MessageInfo';
import { SignInfo } from './SignInfo';
import { TaskSystemInfo } from './TaskSystemInfo';

// The receivers must exist before the first message arrives.
beforeAll(() => {
  loadSchemas();
  for (const model of [TaskSystemInfo, MessageInfo, SignInfo]) model.init();
});

/**
 * A `reciveMul` of 0 means that the reel has not been turned.
 */
const reel = (isActive: boolean, reciveMul: number) => ({ id: 1, price: 6, isActive, reciveMul });
// A box counts in state 1, not in 0 or 2. In the last row the second reel is unturned but
// inactive, so it doesn't count either.
test.each([
  ['an unopened box', [2, 1], [reel(true, 3)], true],
  ['an unlocked reel that was not turned', [0, 0], [reel(true, 3), reel(true, 0)], true],
  ['nothing to do', [0, 2], [reel(true, 3), reel(false, 0)], false],
])('the reels are marked by %s', (_, boxListState, list, isMarked) => {
  const marks: unknown[] = [];
  const handle = bus.on('ZHUANZHUANLE_REDPOINT', (isLit) => marks.push(isLit));
  const sums = { totalPay: 0, baseGold: 0, diceTotalMul: 0, diceMul: 0, finalMul: 0, totalGold: 0, getGold: 0 };
  const reels = { ...sums, boxListState, list };
  arrive(CMD_HALL.QUERY_ZHUANZHUANLE_INFO, reels);
  bus.off(handle);
  // One answer fires one event, also when the value is false.
  expect(marks).toEqual([isMarked]);
});

test('a festival without logins and words still sets all its fields, the whole last', () => {
  const events: string[] = [];
  for (const field of ['LoginItem', 'PayItem', 'collectWordItem', 'doubleSection'] as const)
    BindTool.bind(TaskSystemInfo, field, ({ value }) => events.push(`${field} ${value === null}`));
  // The parts are left out on purpose: a missing single part arrives as null, a missing list as an
  // empty one.
  const festival = { isOpen: true, startTime: 0, endTime: 0, isRed: false };
  arrive(CMD_HALL.DOUBEL_SECTION, festival);
  expect(events).toEqual(['LoginItem true', 'PayItem false', 'collectWordItem true', 'doubleSection false']);
});

test('only a successful claim marks a mail as claimed, and an older message of the hall does not undo that', () => {
  const mail = { mailId: 7, title: '旧', items: '1001:5|', getStatus: 1, readStatus: 0 };
  arrive(CMD_HALL.USER_LOGON_MESSAGE, { mailInfo: [mail] });
  arrive(CMD_HALL.EXCHAGE_EMAIL, { code: 1, mailId: 7 });
  expect(MessageInfo.userLogonMsg[0]?.getStatus).toBe(1);
  arrive(CMD_HALL.EXCHAGE_EMAIL, { code: 0, mailId: 7 });
  expect(MessageInfo.userLogonMsg[0]).toMatchObject({ getStatus: 0, readStatus: 1 });
  // This message still says `getStatus` 1. The new title is taken over, but the claim stays at 0.
  arrive(CMD_HALL.PUSH_USER_MESSAGE, { mailInfo: { ...mail, title: '新' } });
  expect(MessageInfo.userLogonMsg).toEqual([expect.objectContaining({ title: '新', getStatus: 0 })]);
  MessageInfo.resetFields();
  expect(MessageInfo.userLogonMsg).toEqual([]);
});

test('a sign-in publishes its reward before the new state', () => {
  const events: string[] = [];
  BindTool.bind(SignInfo, 'sign', () => events.push('reward'));
  BindTool.bind(SignInfo, 'intoSignInfo', ({ value }) => events.push(`day ${value.loginNum}`));
  arrive(CMD_HALL.SIGN, { code: 0, loginNum: 4, recvState: 1 });
  // A refusal is published as `sign` but doesn't touch the days, so no "day 5" follows.
  arrive(CMD_HALL.SIGN, { code: 1, loginNum: 5 });
  expect(events).toEqual(['reward', 'day 4', 'reward']);
});
