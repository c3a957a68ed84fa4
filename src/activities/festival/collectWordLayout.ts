import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { GOODS_TYPE_SKIN, GOODS_TYPE_SKIN_DAYS } from '~/common/define/goods';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { type RewardGoodsEntry, showTips } from '~/common/ui/screens';
import { refill } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import { type Exchange, isComplete, NO_WORDS } from './words';

const rewardsOf = ({ rewardStr }: Exchange): RewardGoodsEntry[] =>
  OnceGoldSplit(rewardStr).map((goods) =>
    goods.goodsID === GOODS_TYPE_SKIN_DAYS
      ? { ...goods, goodsID: GOODS_TYPE_SKIN, spIcon: 'hall/skins/skin_5/skin', desp: `${goods.goodsCount}天` }
      : goods,
  );

/** The word cards of the player, and the rewards for whole sets. */
export class collectWordLayout extends Component {
  /** The number of each card. */
  counts: Label[] = [];
  content!: Node;
  /** Builds the row of a set. */
  itemPrefab!: (exchange: Exchange, owned: number[]) => Node;

  /** Answers go to the popup of all pages, which stays when this page closes. */
  constructor(private readonly hub: Component) {
    super();
  }

  override onLoad() {
    this.bind(TaskSystemInfo, 'collectWordItem', () => this.initData());
    this.initData();
  }

  onClickChange(exchange: Exchange) {
    const owned = this.words.word;
    if (!isComplete(exchange, owned)) {
      showTips('卡片不足，无法兑换');
      return;
    }
    const send = () => {
      TaskSystemInfo.sendChangeWordReward(exchange.id);
      // The cards are removed at once. If the exchange is refused, the next answer brings them back.
      for (const [index, count] of exchange.word.entries()) owned[index]! -= count;
      this.initData();
    };
    RewardDesk.claim(this.hub, TaskSystemInfo, 'wordExchange', send, {
      // A refusal needn't name the exchange.
      isMine: ({ code, id }) => code !== 0 || id === exchange.id,
      gives: ({ code }) => (code === 0 ? rewardsOf(exchange) : []),
      onAnswer: ({ code, msg }) => code !== 0 && showTips(msg),
      query: () => {
        TaskSystemInfo.sendDoubleSectionQuery();
        // One set lends a skin.
        AccountInfo.sendIntoSkinInfo();
      },
    });
  }

  private get words() {
    return TaskSystemInfo.collectWordItem ?? NO_WORDS;
  }

  private initData() {
    const { word, asubitem } = this.words;
    for (const [index, count] of this.counts.entries()) count.text = word[index] ?? 0;
    refill(this.content, ...asubitem.map((exchange) => this.itemPrefab(exchange, word)));
  }
}
