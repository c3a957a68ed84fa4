import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { RescueCoinInfo } from '~/common/datamodel/hall/RescueCoinInfo';
import { GOODS_TYPE_COIN } from '~/common/define/goods';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { golden } from '~/common/widget/look';
import type { Label } from '~/engine/widgets/label';
import type { RichText } from '~/engine/widgets/richText';

/** Gives coins to a player who has run out of them. Opening it claims them. */
export class rescueLayer extends PopupBaseLayer {
  m_rescueConinCount!: RichText;
  m_receiveCount!: Label;
  m_receiveAllCount!: Label;
  private hasTotals = false;
  /** The hall has granted coins, but hasn't said how many. */
  private isUncounted = false;

  override start() {
    this.bind(RescueCoinInfo, 'BackRecvBenefit', ({ value }) => {
      if (value?.gold) this.tell(value.gold);
      else this.isUncounted = value !== null;
      // The totals are shown after a refusal, too.
      RescueCoinInfo.sendQueryBenefitRequest();
    });
    this.bind(RescueCoinInfo, 'BackQueryBenefit', ({ value }) => {
      if (!value) return;
      if (this.isUncounted) this.tell(value.gold);
      this.isUncounted = false;
      this.hasTotals = true;
      this.m_rescueConinCount.text = `你已经领取${golden(value.gold)}金币`;
      this.m_receiveCount.text = `今天已经领取${value.count}次`;
      this.m_receiveAllCount.text = `(每天可领取${value.max}次)`;
    });
    this.bind(AccountInfo, 'userInfoAccount', () => !this.hasTotals && RescueCoinInfo.sendRecvBenefitRequest());
    RewardDesk.claim(this, RescueCoinInfo, 'BackQueryBenefit', () => RescueCoinInfo.sendRecvBenefitRequest(), {
      // The totals list no reward: the answer before them did.
      gives: () => [],
      onNoAnswer: () => {
        this.m_rescueConinCount.text = '连上服务器后会再次领取';
      },
    });
  }

  /** This popup shows the coins as a text, so the reward popup needn't. */
  private tell(goodsCount: number) {
    RewardDesk.report([{ goodsID: GOODS_TYPE_COIN, goodsCount }], () => {});
  }
}
