/*
 * Shows one VIP level at a time and lets the player take its reward, buy its pack or move to its
 * neighbours. On start it picks a level and requests the list of levels; each new list or change
 * of the player's level runs show, which draws the progress and then the shown level. The arrows
 * change the level and redraw just that part. The list is indexed by level number, and until it
 * has arrived the drawing and most clicks do nothing.
 */
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { currencies, goodsList } from '~/common/define/goods';
import { goodsCell, treasurePicture } from '~/common/goods/goodsCells';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { FormatNumToString } from '~/common/tool/format';
import { ask } from '~/common/ui/ask';
import { openPrefab } from '~/common/ui/screens';
import { loadSkeleton, skinFolder, updateImage } from '~/common/widget/assets';
import { type Bar, cell, dotOf, type Labelled, refill } from '~/common/widget/kit';
import { golden } from '~/common/widget/look';
import { sequence, to } from '~/engine/actions';
import { clamp } from '~/engine/clamp';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import type { RichText } from '~/engine/widgets/richText';
import type { Skeleton } from '~/engine/widgets/skeleton';
import type { Sprite } from '~/engine/widgets/sprite';
import { buyOffer } from '~/platform/payment/purchase';
import { hasGoods, isRewardWaiting, type VipLevel } from './vipLevels';

/**
 * Limits the arrows, the player's own level and the pictures of the marks. Raising it needs an
 * entry in the list and a picture for the new level.
 */
const HIGHEST = 9;
/** Pixels that a cell of goods is wide. */
const CELL = 128;

/** The VIP levels, one at a time: the privileges of each, its one-time reward and its pack. */
export class vipNewLayer extends Component {
  // The player's own level, and what is missing for the next one
  vipMarkNow!: Sprite;
  vipMarkNext!: Sprite;
  vipBuyTip!: RichText;
  vipProgressbar!: Bar;

  // The level that is shown
  vipSpLabel!: Label;
  vipDesLayout!: Node;
  /** Builds the row of one privilege. */
  vipDesItem!: (text: string) => Node;
  /** The plane that a level grants. Levels without one show a crown instead. */
  skinNode!: Node;
  skinSkeletonAnim!: Skeleton;
  crownNode!: Node;
  leftBtn!: Button;
  rightBtn!: Button;

  // Its reward
  contentItemNode!: Node;
  takeBtn!: Labelled<Button>;
  lockNode!: Node;
  lockTip!: Node;
  lockLabel!: RichText;

  // Its pack
  specialLayout!: Node;
  specialBuyTip!: Label;
  spBuyBtn!: Labelled<Button>;
  soonNode!: Node;

  /**
   * 0 means that no level has been picked yet, and start then picks one.
   */
  private vipShowLevel = 0;

  /** Sets the level that is shown first. By default it is the player's own. */
  showVipLevel(level: number) {
    // Draws nothing by itself. If called before start, the number is kept; later it appears with
    // the next redraw.
    this.vipShowLevel = level;
  }

  override start() {
    // A level set by showVipLevel wins. A player of level 0 sees level 1, since there is no page
    // for 0.
    this.vipShowLevel ||= Math.max(1, this.ownLevel);
    RewardDesk.setOptions(this, { only: 'no stone' });
    PayInfo.sendQueryVipPrivilegenInfoList();
    this.watch(PayInfo, 'vipPrivilegeInfoList', () => this.show());
    // Keeps the shown level and updates the progress, the locks and the dots.
    this.bind(AccountInfo, 'menberOrder', () => this.show());
  }

  onClickDir(step: 1 | -1) {
    if (!this.levels.length) return;
    // At either end the number stays as it is: from 9 a step of 1 gives 9 again.
    this.vipShowLevel = clamp(this.vipShowLevel + step, 1, HIGHEST);
    this.updateIndex();
    this.vipSpLabel.node.runAction(sequence(to(0.1, { scale: 1.15 }), to(0.15, { scale: 1 })), 'swell');
  }

  onClickTakeReward() {
    if (!this.levels.length) return;
    // The button isn't changed here on success. A newly queried list comes back through the watch
    // in start, and show then draws the reward as taken.
    ask(this, PayInfo, 'VipReward', () => PayInfo.sendTakeVipPrivilegeReward(this.vipShowLevel), {
      button: this.takeBtn,
      query: () => PayInfo.sendQueryVipPrivilegenInfoList(),
    });
  }

  onClickBuyPackage() {
    const level = this.levels[this.vipShowLevel];
    // Without an entry for the shown level there is no price or id, so nothing is bought.
    if (level) buyOffer({ id: level.payID, price: level.payPrice, name: '特权礼包' }, this.node);
  }

  onClickShop() {
    openPrefab('shopLayer');
  }

  onClickClose() {
    this.node.destroy();
  }

  /**
   * Capped, so that a level above 9 still counts as full in showProgress and doesn't ask for a
   * picture that goes past the last mark.
   */
  private get ownLevel() {
    return Math.min(AccountInfo.menberOrder, HIGHEST);
  }
  /**
   * Empty until the server has answered, which the callers check by its length.
   */
  private get levels(): VipLevel[] {
    return PayInfo.vipPrivilegeInfoList?.vipPrivilegeInfo ?? [];
  }

  private show() {
    if (!this.levels.length) return;
    this.showProgress();
    this.updateIndex();
  }

  /**
   * With 14600 paid and a goal of 20000, the bar stands at 0.73 with the label "146/200", and the
   * tip says that 54 yuan are missing.
   */
  private showProgress() {
    const own = this.ownLevel;
    const next = own + 1;
    // At the highest level there is no next entry and the goal is 0. The isFull checks below then
    // replace whatever would be computed from it.
    const goal = this.levels[next]?.vipCumulativeRechargeAmount ?? 0;
    const paid = PayInfo.rechargeAmount;
    updateImage(this.vipMarkNow, `hall/vipNew/v${own}`);
    updateImage(this.vipMarkNext, `hall/vipNew/v${Math.min(next, HIGHEST)}`);
    const isFull = own === HIGHEST;
    this.vipMarkNext.node.active = !isFull;
    // Comparing first keeps the bar from passing 1 and avoids dividing by a goal of 0.
    this.vipProgressbar.progress = isFull || paid >= goal ? 1 : paid / goal;
    this.vipProgressbar.label.text = isFull ? '已满级' : `${paid / 100}/${goal / 100}`;
    // A payment may exceed the goal before the new level is known.
    const missing = Math.max(0, goal - paid) / 100;
    this.vipBuyTip.text = isFull ? ' ' : `再充值${golden(missing)}元可升级${golden(`VIP${next}`)}`;
  }

  private updateIndex() {
    const { ownLevel: own, vipShowLevel } = this;
    const level = this.levels[vipShowLevel];
    if (!level) return;
    this.vipSpLabel.text = vipShowLevel;
    // "a|b" becomes two rows. An empty text still gives one row, as split returns one empty part.
    refill(this.vipDesLayout, ...level.vipDesc.split('|').map(this.vipDesItem));
    this.showSkin(level.skinID);
    this.showReward(level, own >= level.vipLevel);
    this.showPack(level, own >= level.vipLevel);

    const isWaiting = (one: VipLevel) => isRewardWaiting(one, own);
    this.leftBtn.node.active = vipShowLevel > 1;
    this.rightBtn.node.active = vipShowLevel < HIGHEST;
    // The dots point to rewards that can be claimed on other pages. With level 4 shown, the left
    // one covers levels 1 to 3 and the right one 5 and up; index 0 and the shown level are left
    // out.
    dotOf(this.leftBtn).active = this.levels.slice(1, vipShowLevel).some(isWaiting);
    dotOf(this.rightBtn).active = this.levels.slice(vipShowLevel + 1).some(isWaiting);
  }

  /**
   * A skin of 0 or less means that the level grants no plane. The skeleton isn't loaded then, as
   * there would be no folder for it.
   */
  private showSkin(skin: number) {
    this.skinNode.active = skin > 0;
    this.crownNode.active = skin <= 0;
    if (skin > 0) loadSkeleton(this.skinSkeletonAnim, `${skinFolder(skin)}/skinsp`, 'skin_ani');
  }

  private showReward({ vipLevel, rewardStr, rewardState }: VipLevel, isReached: boolean) {
    refill(
      this.contentItemNode,
      ...goodsList(rewardStr).map(({ goodsID, goodsCount }) =>
        cell(treasurePicture(goodsID), `x${FormatNumToString(goodsCount)}`, CELL),
      ),
    );
    // The state counts only for a reached level. A locked level therefore keeps the label "领 取"
    // with the button off, under the veil.
    const isTaken = isReached && rewardState;
    this.takeBtn.label.text = isTaken ? '已领取' : '领 取';
    this.takeBtn.interactable = isReached && !isTaken;
    this.lockNode.active = this.lockTip.active = !isReached;
    this.lockLabel.text = `解锁 ${golden(`VIP${vipLevel}`)} 即可获得`;
  }

  private showPack(level: VipLevel, isReached: boolean) {
    const isSold = hasGoods(level.payRewardStr);
    // The price, the button and the notice share one spot, so they must be switched together.
    this.specialBuyTip.node.active = this.spBuyBtn.node.active = isSold;
    this.soonNode.active = !isSold;
    // Without goods the pack stays empty, even if the level lists coins or diamonds for it.
    const goods = isSold ? [...goodsList(level.payRewardStr), ...purse(level)] : [];
    refill(this.specialLayout, ...goods.map((one) => goodsCell(one, CELL)));
    this.specialBuyTip.text = `${level.payPrice}元`;
    // A reached level whose payState is off keeps its button, but it can't be clicked and tells
    // the player to come back tomorrow. The label checks the level first, so a locked one names
    // the level it needs whatever payState says.
    this.spBuyBtn.interactable = isReached && level.payState;
    this.spBuyBtn.label.text = !isReached ? `需VIP${level.vipLevel}` : level.payState ? '立即抢购' : '明日再来';
  }
}

/** The pack's diamonds, then its coins. */
const purse = ({ payGold, payGift }: VipLevel) => currencies({ gold: payGold, gift: payGift }).reverse();
