/*
 * Checks which changes in the models turn the red dots on and off. The helpers build small
 * messages and publish them through the models' setters, and `UIManager`, bound to those fields,
 * updates its marks at once. The last test covers the welfare page, whose mark depends on those of
 * other pages.
 */
import { beforeAll, expect, test } from 'vitest';
import { bus } from '~/engine/events';
import { BindTool } from '~/engine/observable';
import { arrive } from '../../../../test/help/arrive';
import { CMD_HALL } from '../../define/CMD_HALL';
import { loadSchemas } from '../../net/ProtoBuilder';
import { AccountInfo } from './AccountInfo';
import { HallActivityInfo } from './HallActivityInfo';
import { type MailInfo, MessageInfo } from './MessageInfo';
import { PayInfo } from './PayInfo';
import { SignInfo } from './SignInfo';
import { type TaskInfo, TaskSystemInfo } from './TaskSystemInfo';
import { UIManager } from './UIManager';

// `UIManager` must be bound before a row publishes anything. Of the other models just
// `AccountInfo` is initialised, since its row sends a message of the hall while the rest call
// setters.
beforeAll(() => {
  loadSchemas();
  AccountInfo.init();
  UIManager.init();
});

/**
 * `recvState` is 0 for unclaimed and 1 for claimed; the envelope tasks also use 2 for a part.
 */
const task = (curNum: number, allNum: number, recvState = 0): TaskInfo => ({
  id: 1,
  title: '',
  allNum,
  curNum,
  nowTime: 0,
  recvState,
  items: '',
});
/**
 * Adds the kind as the real receiver does, so kind 1 ends at mark 18 + 1 = 19.
 */
const tasks = (type: 0 | 1 | 2, ...list: TaskInfo[]) => TaskSystemInfo.setTaskList(Object.assign(list, { type }));
const dayTasks = (...list: TaskInfo[]) => PayInfo.setDayTask({ startTime: 0, endTime: 0, list });
/**
 * `getStatus` 1 means not yet claimed. An `overTime` of 0 sets no deadline, while 1 lies long in
 * the past.
 */
const mail = (readStatus: number, getStatus: number, items = ''): MailInfo => ({
  mailId: 1,
  title: '',
  content: '',
  beginTime: 0,
  items,
  overTime: 0,
  getStatus,
  readStatus,
});
/**
 * The class is fixed at 3, so type 9 gives the tutorial's boss, and other types follow the rule
 * that `leftTimes` is above 0.
 */
const activity = (activityType: number, leftTimes: number) => {
  const entry = { index: 1, leftTimes, needVipLv: 0, maxLimitTimes: 3 };
  const goods = { conditionGoodsList: [], rewardGoodsList: [], completeGoodsList: [] };
  const times = { startTime: 0, currentTime: 0, endTime: 0 };
  const texts = { activityName: '', tuPianID: '', beiJingID: '', activityBtnName: '' };
  return { activityType, activityClass: 3, ActivityItemInfoList: [{ ...entry, ...goods }], ...times, ...texts };
};
const sign = (recvState: number) => SignInfo.setIntoSignInfo({ ...SignInfo.intoSignInfo, recvState });

/**
 * Starts unbound, so the mark can go off only through the answer.
 */
function bindPhone() {
  AccountInfo.bindingInfo = false;
  arrive(CMD_HALL.SETBINDINGINFO, { code: 1 });
}

// A task counts from a ratio of 1: 3 of 3 does, 1 of 3 doesn't. Without a goal, 0 / 0 is NaN,
// which fails the comparison and leaves the mark off.
test.each([
  ['unread mail', UIManager.MAIL_TIP_MARK, () => MessageInfo.setUserLogonMsg([mail(1, 1), mail(0, 1)]), true],
  ['read mail with goods', UIManager.MAIL_TIP_MARK, () => MessageInfo.setUserLogonMsg([mail(1, 1, '1001:5|')]), true],
  [
    'mail whose goods were claimed',
    UIManager.MAIL_TIP_MARK,
    () => MessageInfo.setUserLogonMsg([mail(1, 0, '1001:5|')]),
    false,
  ],
  [
    'read mail whose deadline has passed',
    UIManager.MAIL_TIP_MARK,
    () => MessageInfo.setUserLogonMsg([{ ...mail(1, 1, '1001:5|'), overTime: 1 }]),
    false,
  ],
  [
    'claimed mail that was never opened',
    UIManager.MAIL_TIP_MARK,
    () => MessageInfo.setUserLogonMsg([mail(0, 0)]),
    false,
  ],
  ['today not signed in', UIManager.SIGN_TIP_MARK, () => sign(0), true],
  ['today signed in', UIManager.SIGN_TIP_MARK, () => sign(1), false],
  [
    'an activity with a reward left',
    UIManager.ACTIVITY_TIP_MARK,
    () => HallActivityInfo.setActivityInfoList([activity(1, 0), activity(2, 3)]),
    true,
  ],
  [
    "the tutorial's boss, before its task is done",
    UIManager.ACTIVITY_TIP_MARK,
    () => HallActivityInfo.setActivityInfoList([activity(9, 3)]),
    false,
  ],
  ['a phone number that the hall reports', UIManager.BIND_PHONE_MARK, bindPhone, false],
  ['a finished achievement', UIManager.ACHIEVMENT_TASK, () => tasks(1, task(1, 3), task(3, 3)), true],
  ['an achievement without a goal', UIManager.ACHIEVMENT_TASK, () => tasks(1, task(0, 0)), false],
  ['a claimed daily task', UIManager.DAY_TASK, () => tasks(2, task(3, 3, 1)), false],
  ['an envelope task, claimed in part', UIManager.DAY_TASK_HONG, () => dayTasks(task(3, 3, 2)), true],
  ['an envelope task, claimed', UIManager.DAY_TASK_HONG, () => dayTasks(task(3, 3, 1)), false],
])('%s: mark %i', (_, id, publish, isLit) => {
  // Starts from the opposite state, so a row can't pass on what an earlier one left behind.
  UIManager.setTipsMark(id, !isLit);
  publish();
  expect(UIManager.getTipsMark(id)).toBe(isLit);
});

test('the mark of the welfare page is on while any of its pages has one', () => {
  const events: number[] = [];
  BindTool.bind(UIManager, 'tipsMarkChange', ({ value }) => events.push(value));
  AccountInfo.bindingInfo = true;
  // The event makes `UIManager` read `bindingInfo` again. With the sign-in done as well, no page
  // keeps the welfare mark on.
  bus.fire('bingPhone', true);
  sign(1);
  expect(UIManager.getTipsMark(UIManager.HALL_WEAL_MARK)).toBe(false);
  sign(0);
  expect(UIManager.getTipsMark(UIManager.HALL_WEAL_MARK)).toBe(true);
  // The page reports its own change first, then the welfare page follows. Earlier steps added ids
  // too, hence the last two.
  expect(events.slice(-2)).toEqual([UIManager.SIGN_TIP_MARK, UIManager.HALL_WEAL_MARK]);
});
