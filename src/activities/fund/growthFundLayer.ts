import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { FormatNumToString } from '~/common/tool/format';
import { ask, PATIENCE } from '~/common/ui/ask';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { showTips } from '~/common/ui/screens';
import type { Labelled } from '~/common/widget/kit';
import type { ListView } from '~/common/widget/ListView';
import { golden } from '~/common/widget/look';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import type { RichText } from '~/engine/widgets/richText';
import type { Skeleton } from '~/engine/widgets/skeleton';
import { buyOffer } from '~/platform/payment/purchase';
import { isClaimable } from '../claimable';
import { closeWithHall } from '../closeWithHall';
import type { FundRow, FundTask, growthFundItem } from './growthFundItem';

type Fund = NonNullable<typeof TaskSystemInfo.GrowthFundInfo>;

/** Seconds between two claims when all are claimed at once. */
const CLAIM_GAP = 0.2;

/** Claimable tasks first, then unfinished ones, then claimed ones. */
const orderOf = (task: FundTask) => (isClaimable(task) ? 0 : task.isGet ? 2 : 1);

/** Tasks in stages. One purchase per stage unlocks its rewards. */
export class growthFundLayer extends PopupBaseLayer {
  override openingSound = '';
  skeletonNode!: Skeleton;
  rewardAdLabel!: RichText;
  activeLabel!: Label;
  levelLabel!: Label;
  /** Buys the stage; after that it claims all rewards. */
  activeButton!: Labelled<Button>;
  listView!: ListView<FundRow>;
  /** The number of claims without an answer. */
  private unanswered = 0;

  override onLoad() {
    this.bind(PayInfo, 'paymentNofity', ({ value }) => value?.length && TaskSystemInfo.sendGrowthFundInfo());
    this.bind(TaskSystemInfo, 'GrowthFundTakeInfo', ({ value }) => {
      this.unanswered--;
      if (value?.code) showTips(`${value.msg}错误码:${value.code}`);
      TaskSystemInfo.sendGrowthFundInfo();
    });
    RewardDesk.setOptions(this, { only: 'no stone' });
    closeWithHall(this);
  }

  override start() {
    this.skeletonNode.setAnimation(0, 'open');
    this.skeletonNode.addAnimation(0, 'stay', true);
    this.watch(TaskSystemInfo, 'GrowthFundInfo', (fund) => this.onUpdateInfo(fund));
    TaskSystemInfo.sendGrowthFundInfo();
  }

  /** The hall's red dot needs the state after claims that have no answer yet. */
  override onDestroy() {
    if (this.unanswered > 0) TaskSystemInfo.sendGrowthFundInfo();
  }

  onClickActive() {
    const fund = TaskSystemInfo.GrowthFundInfo;
    if (!fund) return;
    if (!fund.isBuy) {
      buyOffer(fund, this.node);
      return;
    }
    const tasks = fund.list.filter(isClaimable);
    if (tasks.length) this.take(tasks, this.activeButton);
    else showTips('没有奖励可领取哦~');
  }

  onClickDone({ task, claim }: growthFundItem) {
    this.take([task], claim.button);
  }

  override onClickClose() {
    this.node.destroy();
  }

  /** Blocks all claims until the new state of the fund arrives, so that no reward is requested twice. */
  private take(tasks: FundTask[], button: Button) {
    const claim = () => {
      this.unanswered = tasks.length;
      for (const [index, { level, id }] of tasks.entries())
        this.scheduleOnce(() => TaskSystemInfo.sendGrowthFundTake(level, id), index * CLAIM_GAP);
    };
    ask(this, TaskSystemInfo, 'GrowthFundInfo', claim, {
      button,
      // The hall answers twice: to the claim, and with the new state.
      seconds: PATIENCE,
      isMine: () => this.unanswered <= 0,
      onNoAnswer: () => {
        this.unanswered = 0;
        TaskSystemInfo.sendGrowthFundInfo();
      },
    });
  }

  private onUpdateInfo({ isBuy, isFinish, list, yuan, gold, price }: Fund) {
    if (isFinish) {
      this.node.destroy();
      showTips('所有任务都完成');
      return;
    }
    const last = list.at(-1);
    if (!last) return;
    this.rewardAdLabel.text = `更有价值${golden(`${yuan}元`)}成长奖励可领取`;
    this.activeLabel.text = `${FormatNumToString(gold)}金币`;
    this.levelLabel.text = `当前${last.level}阶`;
    this.activeButton.label.text = isBuy ? '一键领取' : `${price}元激活`;
    this.activeButton.node.active = true;
    const tasks = [...list].sort((a, b) => orderOf(a) - orderOf(b));
    this.listView.refresh(tasks.map((task) => ({ task, isBuy })));
  }
}
