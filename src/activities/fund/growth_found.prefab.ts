/*
 * Builds the growth fund's popup and the rows of its task list. The layout fills the layer's
 * fields and leaves most texts empty; the layer writes them when the state of the fund arrives.
 * The import of the animations is needed for its effect alone: it defines the skeleton 'hall/fund'
 * that the banner uses.
 */
import './animations';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { prefab } from '~/common/ui/prefab';
import {
  banner,
  button,
  capsule,
  claimRow,
  inside,
  label,
  on,
  pill,
  popup,
  rich,
  row,
  rules,
  WIDE,
  well,
} from '~/common/widget/kit';
import { list } from '~/common/widget/ListView';
import { money, onEnamel, TEXT } from '~/common/widget/look';
import { Skeleton } from '~/engine/widgets/skeleton';
import { growthFundItem, TILE, TILES } from './growthFundItem';
import { growthFundLayer } from './growthFundLayer';

const WIDTH = inside(WIDE);
const ROW = WIDTH - 40;
const BUTTON = 190;

/**
 * Makes an empty row; `setData` fills it, and may do so again with another task.
 */
function item(self: growthFundLayer): growthFundItem {
  const made = new growthFundItem();
  made.nameLabel = label('', onEnamel(38, 'violet'));
  // The title's room without rewards. `setData` takes 132 off for each tile, so two rewards leave
  // 264 less.
  made.room = ROW - BUTTON - 90;
  made.rewardList = row({ width: TILES * TILE, gap: 12, pack: 'end' });
  made.progressLabel = label('', money(40));
  // As wide as the button's share of the row, because `setData` shows either this or the button.
  made.progressNode = pill(BUTTON, 56, { active: false }, made.progressLabel);
  made.claim = claimRow({
    width: ROW,
    height: 136,
    title: made.nameLabel,
    cells: [made.rewardList, made.progressNode],
    // Passes the row rather than a task, so a click claims whatever task the row holds at that
    // moment.
    click: () => self.onClickDone(made),
    ready: 'violet',
  });
  made.claim.node.addComponent(made);
  return made;
}

const layout = (self: growthFundLayer) => {
  self.skeletonNode = on(new Skeleton('hall/fund'));
  self.rewardAdLabel = rich('', { ...TEXT.line, fit: 500 });
  self.activeLabel = label('', { ...money(60), fit: 330 });
  const stage = capsule('');
  self.levelLabel = stage.label;
  self.listView = list(WIDTH, 984, () => item(self), { spacing: 24 });
  // Hidden until the first state of the fund arrives, since its text and action depend on whether
  // the fund is bought.
  self.activeButton = button('', 'gold', () => self.onClickActive(), { size: 'large', width: 500, active: false });
  const help = rules(
    '1、激活成长基金后，可解锁成长任务，完成任务即可领取成长奖励',
    '2、激活不同阶段，会解锁不同阶段的目标任务',
    '3、解锁段位越高，收集的任务奖励红包也就越丰厚',
  );
  return popup(
    { title: '成长基金', width: WIDE, close: () => self.onClickClose(), help },
    banner(
      'green',
      self.skeletonNode,
      self.rewardAdLabel,
      row({ gap: 16 }, label('激活立得', TEXT.line), self.activeLabel),
      stage,
    ),
    well(WIDTH, 984, {}, self.listView),
    self.activeButton,
  );
};

export default prefab(growthFundLayer, layout, function* () {
  yield 2;
  yield '';
  const fund = TaskSystemInfo.GrowthFundInfo!;
  // The first task is done and claimed, the next two are done but unclaimed, and later ones are
  // partly done: at index 3, a total of 70 gives 30.
  const list = fund.list.map((task, index) => ({
    ...task,
    currentNum: index < 3 ? task.totalNum : Math.floor((task.totalNum * index) / 7),
    isGet: index === 0,
  }));
  TaskSystemInfo.setGrowthFundInfo({ ...fund, isBuy: true, list });
  yield 0.1;
  yield 'active';
});
