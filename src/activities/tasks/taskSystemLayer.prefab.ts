/*
 * Builds the task popup and gives the layer the function that turns one task into a row. The
 * scroll well starts empty: the layer fills it through that function whenever it shows a list. The
 * generator at the end puts sample lists into TaskSystemInfo and switches between the tabs.
 */
import { type TaskInfo, type TaskKind, TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { goodsList } from '~/common/define/goods';
import { FormatNumToString } from '~/common/tool/format';
import { prefab } from '~/common/ui/prefab';
import {
  banner,
  type ClaimRow,
  cell,
  claimRow,
  column,
  dotted,
  headline,
  inside,
  label,
  popup,
  progress,
  row,
  scrollWell,
  tab,
  WIDE,
} from '~/common/widget/kit';
import { onEnamel } from '~/common/widget/look';
import { stateOf, TIMED, taskSystemLayer } from './taskSystemLayer';

const WIDTH = inside(WIDE);
/**
 * Exactly the height of four timed rows with gaps and padding: 4 * 200 + 3 * 18 + 2 * 22 = 898.
 */
const LIST = 898;
const TAB = 308;

/** Four timed gifts fill the list; the other lists have lower rows. */
const LOOKS = {
  timed: { height: 200, cell: 156, title: 40, bar: 446 },
  other: { height: 128, cell: 112, title: 36, bar: 516 },
};

/**
 * For "1001:5|1202:3" the cell shows 3 of goods 1202, while a claim still hands out both.
 */
function taskItem(self: taskSystemLayer, task: TaskInfo, kind: TaskKind): ClaimRow {
  const look = kind === TIMED ? LOOKS.timed : LOOKS.other;
  // Only the last of several rewards is shown.
  const { goodsID, goodsCount } = goodsList(task.items).at(-1) ?? { goodsID: 0, goodsCount: 0 };
  const bar = progress(look.bar);
  bar.count(task.curNum, task.allNum);
  const made = claimRow({
    width: WIDTH - 40,
    height: look.height,
    icon: cell(`hall/goods/${goodsID}`, FormatNumToString(goodsCount), look.cell),
    title: label(task.title, onEnamel(look.title, 'violet')),
    info: bar,
    // The row refers to itself here, which works because the handler runs only after the row has
    // been assigned.
    click: () => self.onClickGet(task, kind, made),
    ready: 'violet',
  });
  // An unfinished timed gift is locked, as only the clock can bring it on. Other unfinished tasks
  // stay open, since their button leads to the game.
  const state = stateOf(task);
  if (state === 'taken') made.show('taken', '已完成');
  else if (state === 'ready') made.show('ready');
  else made.show(kind === TIMED ? 'locked' : 'open');
  return made;
}

const layout = (self: taskSystemLayer) => {
  self.m_taskItem = (task, kind) => taskItem(self, task, kind);
  // The position of a name is its TaskKind, so the order must match REQUESTS and TIMED in the
  // layer.
  self.tabs = ['定时任务', '成就任务', '每日任务'].map((name, kind) =>
    dotted(tab(name, () => self.onClickTabBtn(kind as TaskKind), TAB)),
  );
  self.m_content = scrollWell(LIST, column({ width: WIDTH, gap: 18, padding: 22 }));
  return popup(
    { title: '任务', width: WIDE, close: () => self.onClickClose() },
    banner('blue', 'tasks', '天天做任务', headline('奖励领不停')),
    row({ width: WIDTH, pack: 'spread' }, ...self.tabs),
    self.m_content,
  );
};

export default prefab(taskSystemLayer, layout, function* (popup) {
  yield 0.5;
  const task = (title: string, curNum: number, allNum: number, items: string, recvState = 0): TaskInfo => ({
    id: 1,
    nowTime: 0,
    title,
    curNum,
    allNum,
    items,
    recvState,
  });
  // A list is an array that also carries its type, by which the layer files it under the right
  // tab.
  const show = (type: TaskKind, ...list: TaskInfo[]) => TaskSystemInfo.setTaskList(Object.assign(list, { type }));
  show(
    0,
    task('早间补给 9:00-10:00', 1, 1, '1001:10000', 1),
    task('午间补给 12:00-13:00', 1, 1, '1001:20000'),
    task('傍晚补给 18:00-19:00', 0, 1, '1001:20000'),
    task('夜间补给 21:00-22:00', 0, 1, '1001:30000'),
  );
  yield 0.1;
  yield '';
  popup.onClickTabBtn(2);
  yield 0.3;
  // Shown by progress rather than in this order: both finished tasks, then 386/500, 1/3 and
  // 386/2000, and the claimed login last.
  show(
    2,
    task('每日登录', 1, 1, '1001:5000', 1),
    task('击落10架飞机', 10, 10, '1202:2'),
    task('开炮500次', 386, 500, '1001:20000'),
    task('击落50架飞机', 50, 50, '1001:30000'),
    task('打开3个红包', 1, 3, '1201:2'),
    task('开炮2000次', 386, 2000, '1203:2'),
  );
  yield 0.1;
  yield 'daily';
  popup.onClickTabBtn(1);
  yield 0.3;
  yield 'achievements';
});
