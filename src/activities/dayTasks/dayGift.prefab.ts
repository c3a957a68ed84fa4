/*
 * Builds the popup of the day's voucher tasks and lends its parts to `dayGift`. The layout stores
 * the labels, the list column and a row builder on the component, which fills them whenever tasks
 * arrive. A tap on a row goes back to `onClickGet` with the task and its row. The generator at the
 * end feeds sample tasks through `PayInfo`, so its pictures take the same path as real answers.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { prefab } from '~/common/ui/prefab';
import {
  banner,
  type ClaimRow,
  capsule,
  claimRow,
  column,
  growingWell,
  headline,
  inside,
  label,
  picture,
  popup,
  progress,
  row,
  rulesOf,
  strip,
  WIDE,
} from '~/common/widget/kit';
import { money, onEnamel, TEXT } from '~/common/widget/look';
import { clock } from '~/engine/clock';
import { type DayTask, dayGift, vouchersOf } from './dayGift';

const WIDTH = inside(WIDE);
const ROW = { width: WIDTH - 40, height: 186 };
/** Room for four rows; more of them scroll. */
const LIST = 846;
const BAR = 428;

/** From these numbers of vouchers on, a row shows a larger pile of envelopes. */
const HEAPS = [0, 5, 15, 30, 40];
/**
 * Picks the last heap whose start is reached, counted from 1: 12 vouchers reach 0 and 5, so they
 * show icon_2, and 42 show icon_5.
 */
const heapOf = (vouchers: number) => `hall/exchangeNew/icon_${HEAPS.findLastIndex((from) => vouchers >= from) + 1}`;

function taskList(self: dayGift, task: DayTask): ClaimRow {
  const { title, curNum, allNum, recvState } = task;
  const vouchers = vouchersOf(task);
  const bar = progress(BAR);
  bar.count(curNum, allNum);
  const made = claimRow({
    ...ROW,
    icon: column({ gap: -14 }, picture(heapOf(vouchers), 150, 116), label(`x${vouchers}`, money(46))),
    title: label(title, onEnamel(40, 'violet')),
    info: bar,
    // `made` is read only when the row is tapped, so it can be named here before it has its value.
    click: () => self.onClickGet(task, made),
    ready: 'violet',
  });
  // A taken task has usually reached its goal too, so this test comes first; otherwise it would
  // look ready again.
  if (recvState === 1) made.show('taken', '明日再来');
  else made.show(curNum >= allNum ? 'ready' : 'locked', '领 取');
  return made;
}

const layout = (self: dayGift) => {
  // `dayGift` passes this function straight to `map`, so it takes the task alone and keeps `self`
  // itself.
  self.taskPrefab = (task) => taskList(self, task);
  self.allHongbaoNum = headline('', 112);
  const time = capsule('');
  self.timeLeft = time.label;
  self.nowHongbaoNum = label('', money(56));
  self.getHongbaoNum = label('', money(56));
  self.content = column({ width: WIDTH, gap: 19, padding: 22 });
  // This row and `allDone` both start hidden, so neither claims anything before the first tasks
  // arrive.
  self.nextGoal = row(
    { gap: 10, active: false },
    label('游戏中再获得', TEXT.line),
    self.nowHongbaoNum,
    label('红包券可额外获得', TEXT.line),
    self.getHongbaoNum,
    label('红包券奖励', TEXT.line),
  );
  self.allDone = label('今日奖励已全部领取，明天再来哦', { ...TEXT.line }, { active: false }).node;
  return popup(
    {
      title: '红包任务',
      width: WIDE,
      close: () => self.onClickClose(),
      help: rulesOf(
        '提示',
        '1、红包任务仅统计通过红包战区、贵宾战区领取的红包券数量',
        '2、游戏中的任务、翻倍以及充值等方式获得的红包券不计入任务进度中',
        '3、任务进度和状态都会在次日0点刷新，请及时领取奖励',
      ),
    },
    banner(
      'red',
      'day-task',
      '今日最多可得',
      row({ gap: 14, height: 100 }, self.allHongbaoNum, label('红包券', { ...TEXT.line, size: 48 })),
      time,
    ),
    strip('panel', WIDTH, 92, {}, self.nextGoal, self.allDone),
    growingWell(LIST, self.content, ROW.height + 44),
    label('每日0点刷新', TEXT.caption),
  );
};

export default prefab(dayGift, layout, function* () {
  yield 0.5;
  const task = (id: number, allNum: number, curNum: number, vouchers: number, recvState = 0) => ({
    id,
    allNum,
    curNum,
    recvState,
    nowTime: 0,
    title: `游戏中获得${allNum}红包券`,
    items: `1003:${vouchers}`,
  });
  // In seconds, as the countdown expects: 29.2 hours are shown as 1 day and 5 hours.
  const endTime = clock.date() / 1000 + 29.2 * 3600;
  const show = (...list: DayTask[]) => PayInfo.setDayTask({ startTime: 0, endTime, list });
  // Sorted, this gives tasks 2, 3, 4 and then 1, which is taken. The next goal is 50 for 10
  // vouchers, and the sum is 74.
  show(task(1, 10, 10, 2, 1), task(2, 50, 50, 10), task(3, 100, 68, 20), task(4, 200, 68, 42));
  yield 0.1;
  yield '';
  // With each task taken, no next goal is left and `allDone` replaces the row.
  show(task(1, 10, 10, 2, 1), task(2, 50, 50, 10, 1), task(3, 100, 100, 20, 1));
  yield 0.1;
  yield 'all-taken';
});
