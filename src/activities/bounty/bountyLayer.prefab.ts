/*
 * Lays out the bounty popup and hands its changing parts to the component: labels, tabs, the list
 * and the offer. The component fills them later and builds the task rows through a function that
 * it gets from here. A generator at the end puts the popup into a state with an active tier.
 */
import { FormatNumToString } from '~/common/tool/format';
import { prefab } from '~/common/ui/prefab';
import {
  banner,
  button,
  type ClaimRow,
  capsule,
  card,
  cell,
  claimRow,
  column,
  dotted,
  headline,
  inside,
  label,
  node,
  popup,
  progress,
  rich,
  row,
  rules,
  scrollWell,
  tab,
  WIDE,
} from '~/common/widget/kit';
import { onEnamel, TEXT } from '~/common/widget/look';
import { bountyDataManager } from './bountyDataManager';
import { type BountyTask, type BountyTier, bountyLayer, rewardOf, stateOf, VISIBLE } from './bountyLayer';

const WIDTH = inside(WIDE);
const ROW = { width: WIDTH - 40, height: 150 };
const GAP = 18;
const PADDING = 22;
const OFFER = { width: WIDTH, height: 156 };

/**
 * Builds the row for one task. The tier is needed as well, because the state of a task depends on
 * both.
 */
function bountyItem(self: bountyLayer, task: BountyTask, tier: BountyTier): ClaimRow {
  const { goodsID, goodsCount } = rewardOf(task);
  const bar = progress(494);
  bar.count(task.currentNum, task.totalNum);
  const made = claimRow({
    ...ROW,
    icon: cell(`hall/goods/${goodsID}`, `x${FormatNumToString(goodsCount)}`, 122),
    title: label(task.name, onEnamel(38, 'violet')),
    info: bar,
    // `made` is still unassigned while `claimRow` runs. That works because the function reads it
    // only on a click.
    click: () => self.onClickTask(task, tier, made),
    ready: 'violet',
  });
  // All states but 'inactive' are passed on as the name of the row's look. 'inactive' uses
  // 'locked' with its own text.
  const state = stateOf(task, tier);
  if (state === 'inactive') made.show('locked', '未激活');
  else made.show(state);
  // Pressed too early, the button shows the reason.
  made.button.interactable = state !== 'taken';
  made.button.isDeaf = false;
  return made;
}

const layout = (self: bountyLayer) => {
  // A function instead of finished rows, since the tasks are known only from the server's answer.
  self.bountyItemPrefab = (task, tier) => bountyItem(self, task, tier);
  self.maxRewardLabel = headline('');
  const time = capsule('');
  self.timeLabel = time.label;
  // Tiers count from 1 and tabs from 0, so the first tab asks for tier 1 and shows picture 1.
  self.tabs = ['青铜悬赏', '钻石悬赏', '王者悬赏', '至尊悬赏'].map((name, index) =>
    dotted(tab(name, () => self.onbtnTitleClick(index + 1), 227, { icon: `hall/bounty/${index + 1}` })),
  );
  self.tipTitleReward = capsule('完成全部任务，额外再送红包券', 'gold');
  // The last row has no gap after it, but there is padding at both ends. Three visible rows would
  // give 3 * 168 - 18 + 44 = 530.
  const rows = VISIBLE * (ROW.height + GAP) - GAP + 2 * PADDING;
  self.scrollerview = scrollWell(rows, column({ width: WIDTH, gap: GAP, padding: PADDING }));
  self.giftLabel = rich('', { ...TEXT.line, size: 42 });
  self.oldPriceLabel = label('', TEXT.oldPrice);
  self.buyButton = button('', 'gold', () => self.onbtnBuyClick(), { size: 'large', width: 320 });
  const offer = row(
    { ...OFFER, pack: 'spread', padding: [36, 0, 28, 0] },
    column({ gap: 4, align: 'start' }, self.giftLabel, row({ gap: 12 }, label('原价', TEXT.line), self.oldPriceLabel)),
    self.buyButton,
  );
  self.buyParent = card(OFFER.width, OFFER.height, 'violet', {}, offer);
  return popup(
    {
      title: '赏金任务',
      width: WIDE,
      close: () => self.onClickClose(),
      help: rules(
        '1、玩家可任意选中激活一个悬赏等级',
        '2、激活悬赏后，需完成选中的悬赏任务后，才可继续激活其他悬赏',
        '3、任务进度和状态都会在次日0点刷新，需重新激活，请及时领取奖励',
      ),
    },
    banner('violet', 'bounty', '完成任务最高可得', self.maxRewardLabel, time),
    row({ width: WIDTH, pack: 'spread' }, ...self.tabs),
    self.tipTitleReward,
    self.scrollerview,
    // Shown in place of the offer once the tier is active.
    node(OFFER, label('今日悬赏已激活', TEXT.hint), self.buyParent),
  );
};

export default prefab(bountyLayer, layout, function* (popup) {
  yield 0.5;
  yield '';
  // The record must have been answered by now, since the example is made from its tiers and tasks.
  const record = bountyDataManager.bountyInfomation!;
  const shares = [1, 0.5, 1];
  // Copies the record instead of changing it. In each tier the first task is done and taken, the
  // second is half done, and the third is done but not taken. Only tier 2 is active.
  const list = record.list.map((tier) => ({
    ...tier,
    isActive: tier.level === 2,
    list: tier.list.map((task, index) => ({
      ...task,
      currentNum: shares[index]! * task.totalNum,
      isGet: index === 0,
    })),
  }));
  popup.onbtnTitleClick(2);
  // Publishing on the manager itself bypasses `storeRecord`, which fills this list when
  // `BountyInfo` changes. So it is set by hand, and first, for the screens to find it when the
  // record arrives. The second entry belongs to tier 2.
  bountyDataManager.finishedTaskList = [[], [3], [], []];
  bountyDataManager.setBountyInfomation({ ...record, list });
  yield 0.1;
  yield 'active';
});
