/*
 * Builds the popup with the tasks of the seven nights and hands its changing parts to
 * SevenNightLayer: two labels for the dates, the column for the rows, and the function that builds
 * a row. The layer fills them when the tasks arrive, so they start out empty. The generator at the
 * end replaces the tasks with sample progress.
 */
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { goodsList } from '~/common/define/goods';
import { goodsCell } from '~/common/goods/goodsCells';
import { prefab } from '~/common/ui/prefab';
import {
  banner,
  capsule,
  cell,
  claimRow,
  column,
  headline,
  inside,
  label,
  node,
  popup,
  progress,
  rules,
  scrollWell,
  sprite,
  WIDE,
} from '~/common/widget/kit';
import { onEnamel, TEXT } from '~/common/widget/look';
import { lentFor, PHOENIX } from './ActivityManager';
import { SevenNightLayer, type SevenNightTask, statusOf } from './SevenNightLayer';

const WIDTH = inside(WIDE);
const PADDING = 18;
const ROW = { width: WIDTH - 2 * PADDING, height: 182 };
const GAP = 19;
/**
 * The rows in view without scrolling. The last one needs no gap, so the well is 5 * (182 + 19) +
 * 36 - 19 = 1022 high.
 */
const VISIBLE = 5;
/**
 * Cells past the third are cut off. The skin follows the goods, so it shows for tasks with at most
 * two of them.
 */
const CELLS = 3;

function taskRow(self: SevenNightLayer, task: SevenNightTask) {
  const bar = progress(270);
  bar.count(task.curNum, task.allNum);
  const goods = goodsList(task.items).map((one) => goodsCell(one));
  const made = claimRow({
    ...ROW,
    title: label(task.title, onEnamel(38, 'violet')),
    info: column({ padding: [0, 14, 0, 0] }, bar),
    cells: [...goods, cell(PHOENIX, lentFor(task.lastTime))].slice(0, CELLS),
    // The click comes after the row is built, so made can be used inside its own definition.
    click: () => self.onClickDone(task, made.button),
  });
  const status = statusOf(task);
  made.show(status, status === 'open' ? '去充值' : undefined);
  return made;
}

export default prefab(
  SevenNightLayer,
  (self) => {
    self.itemPrefab = (task) => taskRow(self, task);
    self.contentNode = column({ width: WIDTH, gap: GAP, padding: PADDING });
    self.helpTime = label('', TEXT.rule);
    const dates = capsule('', null, { height: 54 });
    self.timeTipLabel = dates.label;
    const help = rules(
      '(1)活动期间，您所充值的金额会计入累充活动中',
      '(2)任务奖励仅能在活动期间领取，活动结束后，未领取的奖励将被清空',
      '(3)皮肤体验时间在领取奖励时会开始计算',
      '(4)当您拥有永久皮肤时，额外的皮肤体验时间系统会以钻石的方式返还到您的邮箱内，兑换比例1天体验时长=100钻石，不满1天的按照1天算',
      '(5)活动时间为：',
      self.helpTime,
    );
    const hero = node(
      { x: 248, y: 35 },
      sprite('hall/hero/seven-nights', { scale: 0.7 }),
      sprite(PHOENIX, { scale: 1.18 }),
    );
    return popup(
      { title: '凤求凰', width: WIDE, close: () => self.onClickClose(), help },
      banner('night', hero, '充值就送 战机试用', headline('永久凤求凰')),
      dates,
      scrollWell(VISIBLE * (ROW.height + GAP) + 2 * PADDING - GAP, self.contentNode),
    );
  },
  function* () {
    yield 1;
    const info = TaskSystemInfo.SevenNightInfo!;
    // Progress stops at the target: a target of 6 reads 6/6, one of 100 reads 36/100. The first
    // task is marked as claimed, which statusOf puts at the end of the list.
    const list = info.list.map((task, index) => ({
      ...task,
      curNum: Math.min(36, task.allNum),
      recvState: Number(!index),
    }));
    TaskSystemInfo.setSevenNightInfo({ ...info, list });
    yield 0.1;
    yield '';
  },
);
