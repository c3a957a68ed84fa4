/*
 * Two data sources drive one refresh: the level message in FishInfo and the inventory in
 * GoodsInfoDataCache. The refresh decides whether the upgrade button may be seen and, if so,
 * rewrites the whole panel. Opening and toggling only set the panel's visibility and then run the
 * same refresh, which has the last word. Missing stones are bought through a confirmation, or the
 * player is sent to the diamond shop.
 */
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { GOODS_TYPE_GEM, GOODS_TYPE_STRONG } from '~/common/define/goods';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import { FormatNumToString } from '~/common/tool/format';
import { openPrefab, showTips } from '~/common/ui/screens';
import { onTouchOutside } from '~/common/widget/nodes';
import { isReviewed } from '~/config/settings';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import type { ProgressBar } from '~/engine/widgets/progressBar';
import { GEMS, PROPS } from '~/shop/shopOffers';
import { RoomFeature } from './RoomFeature';
import { upgradePanel } from './UpgradePanel.layout';

/** Shows the next level of the cannon and the stones that the player needs for it, and sells those that are missing. */
export class UpgradePanel extends RoomFeature {
  btn_zhisheng!: Node;
  upgradeMoreInfo!: Node;
  nextGunText!: Label;
  fireRewardLabel!: Label;
  currOwnQhsText!: Label;
  qianghuashiprogressBar!: ProgressBar;

  override layout() {
    return upgradePanel(this);
  }

  override onLoad() {
    this.btn_zhisheng.active = false;
    this.upgradeMoreInfo.active = false;
    const close = () => {
      this.upgradeMoreInfo.active = false;
    };
    // The button is listed as well as the panel. If a touch on it closed the panel, the click that
    // follows would toggle it open again.
    onTouchOutside(this, close, this.btn_zhisheng, this.upgradeMoreInfo);
    this.bind(FishInfo, 'gunLevel', () => this.refreshGunLevel());
    // The stones owned change without a new level message, so the inventory must also trigger the
    // refresh.
    this.bind(GoodsInfoDataCache, 'refreshGoods', () => this.refreshGunLevel());
  }

  /** Hidden until the server has sent the level, at the top level, and while a store reviews the app. */
  refreshGunLevel() {
    const level = FishInfo.gunLevel;
    const isShown = level !== null && level.nextMultiple > 0 && !level.isMaxLevel && !isReviewed();
    this.btn_zhisheng.active = isShown;
    if (!isShown) {
      // An open panel has to go too, for example when the top level is reached while it is open.
      this.upgradeMoreInfo.active = false;
      return;
    }
    const { stones } = this;
    const { nextMultiple, nextRewardMul, needStrong } = level;
    this.nextGunText.text = `升级${FormatNumToString(nextMultiple)}倍火力`;
    this.fireRewardLabel.text = `${FormatNumToString(nextRewardMul)}级`;
    this.currOwnQhsText.text = `${stones}/${needStrong}`;
    // With 30 stones of 120, the text reads 30/120 and the bar stands at 0.25.
    this.qianghuashiprogressBar.progress = stones / needStrong;
  }

  open() {
    this.upgradeMoreInfo.active = true;
    // Runs after the panel is switched on, so that it closes again if there is no upgrade to
    // offer.
    this.refreshGunLevel();
  }

  btnClickUpgradeLevel() {
    this.upgradeMoreInfo.active = !this.upgradeMoreInfo.active;
    this.refreshGunLevel();
  }

  btnClickUpgradeShop() {
    openPrefab('upgradeLevelShop', this.room.node, { order: 0 });
  }

  /** Buys the missing stones for diamonds. */
  btnClickQianghuashi() {
    const need = (FishInfo.gunLevel?.needStrong ?? 0) - this.stones;
    // Also ends here before the level is known, as the need then counts as 0.
    if (need <= 0) return;
    // A matching offer is a prop whose first item is the stone; further items in it are not looked
    // at.
    const item = PayInfo.orderItemList.find(
      ({ goodsType, itemList }) => goodsType === PROPS && OnceGoldSplit(itemList)[0]?.goodsID === GOODS_TYPE_STRONG,
    );
    // While no offer is found, one diamond per stone is assumed. If the diamonds suffice for that,
    // the last branch requests the offers and opens nothing, so the player has to click again.
    const price = Number(item?.price ?? 1);
    // With 120 stones needed, 90 owned and a price of 2, the player needs 30 * 2 = 60 diamonds.
    if (GoodsInfoDataCache.getGoodsInfoByID(GOODS_TYPE_GEM).goodsCount < need * price) {
      openPrefab('shopLayer', this.room.node, {
        before: (shop) => {
          shop.shopType = GEMS;
        },
      });
      showTips('您的钻石数量不足,请先购买!');
    } else if (item)
      openPrefab('qianghuashiTip', this.room.node, {
        before: (tip) => tip.init(need, price, { itemId: item.id, num: need }),
      });
    else PayInfo.sendPayOrderItemsRequest();
  }

  /** The stones in the inventory, or until that is known, those in the server's message. */
  private get stones() {
    return GoodsInfoDataCache.getGoodsInfoByID(GOODS_TYPE_STRONG).goodsCount || (FishInfo.gunLevel?.strongNum ?? 0);
  }
}
