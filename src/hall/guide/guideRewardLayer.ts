/*
 * Shows what a tutorial step has given and which envelopes can be won next, then lets the tutorial
 * go on. The prefab creates the containers, setData fills them and keeps the callback, and the
 * button runs it.
 */
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import type { GuideStep } from '~/common/datamodel/hall/GuideInfo';
import { GOODS_TYPE_GIFT } from '~/common/define/goods';
import { goodsItem, jumpIn } from '~/common/goods/goodsCells';
import { FormatNumToString } from '~/common/tool/format';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import type { Labelled } from '~/common/widget/kit';
import { label, node, picture, row, sprite } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';

/** A red envelope that can be won. */
function envelope(yuan: number, index: number) {
  const { goodsName } = GoodsInfoDataCache.getGoodsInfoByID(GOODS_TYPE_GIFT);
  // The picture depends on the place in the list, not on the amount: the first entry shows icon_1,
  // whatever its value.
  return node(
    { width: 200, height: 262 },
    sprite('hall/guide/duobianxing1', { y: 31 }),
    picture(`hall/exchangeNew/icon_${index + 1}`, 150, 150, { y: 35 }),
    label(`${goodsName}×${yuan}元`, { ...TEXT.reward, fit: 220 }, { y: -107 }),
  );
}

/** The reward of a tutorial step, and what can be won next. Its button continues the tutorial. */
export class guideRewardLayer extends PopupBaseLayer {
  layoutReward!: Node;
  /** Shown only if there are envelopes to win. */
  hongbaoScrollview!: Node;
  layoutHongbao!: Node;
  m_goBtn!: Labelled<Button>;
  private goOn = () => {};

  /**
   * Call it once for each popup, since rows are added and nothing is removed. A step without goods
   * or envelopes counts as having empty lists.
   */
  setData({ goodsList = [], hongbaoList = [], btnText }: GuideStep, goOn: () => void) {
    this.goOn = goOn;
    const cells = goodsList.map((entry) => goodsItem(entry, `×${FormatNumToString(entry.goodsCount)}`));
    this.layoutReward.addChild(row({ gap: 36 }, ...cells));
    jumpIn(cells, 0.2);
    this.hongbaoScrollview.active = hongbaoList.length > 0;
    this.layoutHongbao.addChild(row({ gap: 48 }, ...hongbaoList.map(envelope)));
    // Without a text of its own, the step keeps the one from the prefab.
    if (btnText) this.m_goBtn.label.text = btnText;
  }

  onClickGo() {
    // Closes first, since the callback may open the tutorial's next layer.
    this.p_finish();
    this.goOn();
  }
}
