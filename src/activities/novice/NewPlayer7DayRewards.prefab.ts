/*
 * Lays out the panel of the seven-day week and hands its changing parts to the NewPlayer7day
 * instance, which fills them whenever a week arrives. Task rows aren't built here but through
 * itemPrefab, which the instance calls for each task when it refills the list. The generator at
 * the end feeds made-up weeks into TaskSystemInfo and takes the envelope from closed over opening
 * to opened.
 */
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { goodsList } from '~/common/define/goods';
import { prefab } from '~/common/ui/prefab';
import {
  banner,
  button,
  capsule,
  card,
  cell,
  claimRow,
  clickable,
  column,
  dotted,
  headline,
  inside,
  label,
  node,
  on,
  picture,
  popup,
  progress,
  row,
  scrollWell,
  sprite,
  tab,
  WIDE,
} from '~/common/widget/kit';
import { onEnamel, TEXT } from '~/common/widget/look';
import { by, forever, sequence, sineInOut, to } from '~/engine/actions';
import type { Node } from '~/engine/node';
import { Skeleton } from '~/engine/widgets/skeleton';
import './animations';
import { NewPlayer7day, POINTS, TICKET } from './NewPlayer7day';
import { type NoviceDay, type NoviceTask, stateOf } from './week';

const WIDTH = inside(WIDE);
const PADDING = 20;
const ROW = { width: WIDTH - 2 * PADDING, height: 128 };
const GAP = 19;
const VISIBLE = 6;
const CELL = 106;
const CELLS = 3;
const DAYS = 7;
const TAB = 128;

function taskRow(self: NewPlayer7day, task: NoviceTask) {
  // The points come first and the list is cut to three cells, so a task with three goods shows
  // only two of them. The claim itself lists its rewards from the answer and isn't cut.
  const rewards = [{ goodsID: POINTS, goodsCount: task.score }, ...goodsList(task.itemList)].slice(0, CELLS);
  const cells = rewards.map(({ goodsID, goodsCount }) => cell(`hall/goods/${goodsID}`, `x${goodsCount}`, CELL));
  const made = claimRow({
    ...ROW,
    title: label(task.title, onEnamel(38, 'violet')),
    info: label(`${task.currentNum}/${task.targetNum}`, onEnamel(30, 'violet')),
    cells: [row({ width: CELLS * (CELL + 8), gap: 8, pack: 'start' }, ...cells)],
    click: () => self.onClickDone(task, made.button),
    // The reward has its own sound.
    silent: true,
  });
  // The state is set once per row; a changed task gets a new row when the list is refilled.
  made.show(stateOf(task));
  return made;
}

function dayTab(self: NewPlayer7day, index: number) {
  const made = dotted(tab(`第 ${index + 1} 天`, () => self.onClickTab(index), TAB, { letters: 32, silent: true }));
  // NewPlayer7day.show finds the lock by this name on every refresh and fails without it.
  const lock = picture('hall/room/lock', 36, 36, { name: 'lock', x: TAB / 2 - 10, y: 30, floats: true });
  made.node.addChild(lock.node);
  return made;
}

/** The day's red envelope with coins, and the hand that points at it. */
function envelope(self: NewPlayer7day): Node {
  self.openRedPacketSketon = on(new Skeleton('hall/newPlayer7day/envelope'), { scale: 0.86 });
  self.hintFinger = sprite('fishing/hongbao/hand', { x: 92, y: -60, width: 130, height: 130 }, { stretch: true }).node;
  // The two moves cancel each other out, so the hand doesn't drift however often they repeat.
  self.hintFinger.runAction(
    forever(sequence(by(0.4, { x: -12, y: 12 }, sineInOut), by(0.4, { x: 12, y: -12 }, sineInOut))),
  );
  return node(
    { x: 264, y: 22 },
    picture('hall/shop/gold2', 150, 120, { x: -150, y: -100 }),
    picture('hall/shop/gold3', 150, 120, { x: 146, y: -98 }),
    clickable(self.openRedPacketSketon, () => self.onClickOpenRedPacket()),
    self.hintFinger,
  );
}

const layout = (self: NewPlayer7day) => {
  self.pointTipLabel = label('', { ...TEXT.line, fit: 480 });
  self.pointLabel = headline('', 52);
  self.pointProgress = progress(474);
  self.flashLight = sprite('hall/light/glow', { scale: 0.26 }, { additive: true }).node;
  self.flashLight.runAction(forever(sequence(to(0.5, { opacity: 90 }), to(0.5, { opacity: 255 }))));
  // As a child of the bar the light is placed relative to it: showEnvelope sets x to (progress -
  // 0.5) times the full width, so a half-filled bar puts it at 0.
  self.pointProgress.node.addChild(self.flashLight);
  const time = capsule('');
  self.timeOutLabel = time.label;
  self.dayTabList = Array.from({ length: DAYS }, (_, index) => dayTab(self, index));
  // The list calls this through map, which also passes an index and the array; the arrow lets only
  // the task through.
  self.itemPrefab = (task) => taskRow(self, task);
  const tasks = column({ width: WIDTH, gap: GAP, padding: PADDING });
  // Six rows of 128, the five gaps of 19 between them and the padding of 20 at both ends: 6 * 147
  // + 40 - 19 = 903.
  self.listView = scrollWell(VISIBLE * (ROW.height + GAP) + 2 * PADDING - GAP, tasks);
  self.redPacketProgress = progress(500);
  const ends = { width: WIDTH, height: 116, pack: 'spread', padding: [16, 0, 26, 0] } as const;
  const total = row(
    ends,
    picture(TICKET, 160, 108),
    column({ gap: 8, align: 'start' }, label('集满100元即可兑换', onEnamel(36, 'red')), self.redPacketProgress),
    button('兑换', 'green', () => self.onClickExchange(), { size: 'small', width: 196 }),
  );
  const root = popup(
    { title: '新手任务', width: WIDE, close: () => self.onClickClose() },
    banner('green', envelope(self), self.pointTipLabel, self.pointLabel, self.pointProgress, time),
    row({ width: WIDTH, pack: 'spread' }, ...self.dayTabList),
    self.listView,
    card(WIDTH, 116, 'red', {}, total),
    label('任务奖励每日00:00清空，请及时领取', TEXT.caption),
  );
  self.panel = root.getChild('panel')!;
  // Hidden until initData has a week to show. start also reads this flag when no answer comes: a
  // panel that is still hidden closes the popup.
  self.panel.active = false;
  return root;
};

export default prefab(NewPlayer7day, layout, function* (popup) {
  yield 1;
  const week = TaskSystemInfo.Novice7dayInfo!;
  const task = (title: string, currentNum: number, targetNum: number, itemList: string, isGet = false) => ({
    id: 1,
    score: 20,
    title,
    currentNum,
    targetNum,
    itemList,
    isGet,
  });
  // The list covers all three states: the third and fifth tasks are ready, the second and fourth
  // undone, the first and last taken. inOrder therefore moves the third and fifth to the top.
  const tasks = [
    task('第3天登录', 1, 1, '1001:15000|1201:1', true),
    task('打开5个红包', 2, 5, '1001:20000|1201:2'),
    task('累计签到3天', 3, 3, '1002:15|1203:1'),
    task('使用瞄准卡3次', 0, 3, '1202:3'),
    task('击落60架飞机', 60, 60, '1001:30000'),
    task('开炮500次', 500, 500, '1001:10000', true),
  ];
  const show = (today: Partial<NoviceDay>, redPacket = 55.5) => {
    // Only day 3 is replaced. The given fields are spread last, so they win over both the day's
    // own and the sample tasks.
    const list = week.list.map((day) => (day.day === 3 ? { ...day, list: tasks, ...today } : day));
    TaskSystemInfo.setNovice7dayInfo({ ...week, dayIndex: 3, leftTime: 364_356, redPacket, list });
  };
  show({ currentScore: 40 });
  // Index 2 is day 3. Later weeks keep this choice, because initData picks a day only while none
  // is chosen.
  popup.onClickTab(2);
  yield 0.1;
  yield 'closed';
  show({ currentScore: 60 });
  yield '';
  popup.onClickOpenRedPacket();
  // Stands in for the server's answer to the click above. With code 0 and both amounts set, the
  // envelope starts to open and shows 12 as the gain.
  TaskSystemInfo.setNovice7dayRedPacket({ code: 0, msg: '', redPacket: 100, curPacket: 12 });
  yield 1.6;
  yield 'opening';
  show({ currentScore: 60, isOpen: true, openPacket: 12 }, 67.5);
  yield 2;
  yield 'opened';
});
