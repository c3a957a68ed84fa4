import { AudioManager } from '~/common/audio/AudioManager';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { SignInfo } from '~/common/datamodel/hall/SignInfo';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab, showTips } from '~/common/ui/screens';
import { isReviewed } from '~/config/settings';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import type { SignDay } from './SignDay';

const DAYS = 7;
const MOST_VIP = 9;

/** The rewards of an answer, with the VIP bonus added. */
const rewardsOf = ({ code, recvState, items, addSign }: NonNullable<typeof SignInfo.sign>) =>
  code === 0 && recvState === 1
    ? OnceGoldSplit(items).map(({ goodsID, goodsCount }) => ({
        goodsID,
        goodsCount: Math.floor((goodsCount * (100 + addSign)) / 100),
      }))
    : [];

/** The daily sign-in: a reward for each of seven days, with a bonus for VIPs. */
export class signLayer extends PopupBaseLayer {
  override isAni = true;
  days: SignDay[] = [];
  /** "Reach VIP 6 and get 60 % more coins", in five parts. */
  vipNewsShow!: Record<'firstLabel' | 'midLabel' | 'endLabel', Label>;
  vipLabel!: Label;
  plusGold!: Label;
  /** Leads to the VIP levels. */
  tipNode!: Node;
  /** The hint in it to reach a higher level, and what the highest one shows instead. */
  goShopNode!: Node;
  highestNode!: Node;

  override onLoad() {
    AudioManager.playEffect('audio/sign_in');
    this.tipNode.active = !isReviewed();
  }

  override start() {
    this.bind(SignInfo, 'intoSignInfo', () => this.showDays());
    // The bonus depends on the level, which may rise while the popup is open.
    this.bind(AccountInfo, 'menberOrder', () => SignInfo.sendIntoSignRequest());
    // Shows the days that the hall has already requested, then requests newer data.
    if (SignInfo.intoSignInfo.list.length) this.showDays();
    SignInfo.sendIntoSignRequest();
  }

  onClickSign(day: number) {
    const { loginNum, recvState, list } = SignInfo.intoSignInfo;
    if (list.length && recvState === 0 && day === loginNum % DAYS)
      RewardDesk.claim(this, SignInfo, 'sign', () => SignInfo.sendSignRequest(), {
        gives: rewardsOf,
        onAnswer: ({ code, msg }) => code !== 0 && showTips(msg),
        query: () => SignInfo.sendIntoSignRequest(),
      });
  }

  onClickVip() {
    openPrefab('vipNewLayer', this.node);
  }

  private showDays() {
    const { loginNum, recvState, list } = SignInfo.intoSignInfo;
    this.showBonus();
    for (const [index, { title }] of list.slice(0, DAYS).entries()) this.days[index]!.goldCount.text = title;
    if (recvState !== 0 && recvState !== 1) return;
    const current = loginNum % DAYS;
    // After the seventh claim all days stay marked until tomorrow.
    const taken = recvState === 1 ? current || DAYS : current;
    for (const [index, day] of this.days.entries())
      day.show(index < taken ? 'taken' : index === current && recvState === 0 ? 'today' : 'open');
  }

  private showBonus() {
    const { addSign, nextaddSign } = SignInfo.intoSignInfo;
    const next = (AccountInfo.menberOrder || 0) + 1;
    const isHighest = next > MOST_VIP;
    this.vipLabel.text = `VIP${Math.min(next, MOST_VIP)}`;
    this.plusGold.text = `${isHighest ? addSign : nextaddSign}%`;
    if (!isHighest) return;
    // The highest level has no next one.
    this.goShopNode.active = false;
    this.highestNode.active = true;
    this.vipNewsShow.firstLabel.text = '您已是';
  }
}
