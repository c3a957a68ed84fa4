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
  /** The hall has answered the claim. Another one would use up the player's next rescue. */
  private isAnswered = false;
  private isGranted = false;
  /** The hall has granted coins, but hasn't said how many. */
  private isUncounted = false;

  override start() {
    this.bind(RescueCoinInfo, 'BackRecvBenefit', ({ value }) => {
      this.isAnswered = true;
      if (value) this.grant(value.gold);
      else if (!this.isGranted) this.m_rescueConinCount.text = '暂时无法领取救济金';
      // The totals are shown after a refusal, too.
      RescueCoinInfo.sendQueryBenefitRequest();
    });
    this.bind(RescueCoinInfo, 'BackQueryBenefit', ({ value }) => {
      if (!value) return;
      if (this.isUncounted) this.tell(value.gold);
      this.isUncounted = false;
      if (this.isGranted) this.show(value.gold);
      this.m_receiveCount.text = `今天已经领取${value.count}次`;
      this.m_receiveAllCount.text = `(每天可领取${value.max}次)`;
    });
    // An answer may have been lost with the connection.
    this.bind(AccountInfo, 'userInfoAccount', () => {
      if (this.isAnswered) RescueCoinInfo.sendQueryBenefitRequest();
      else RescueCoinInfo.sendRecvBenefitRequest();
    });
    RewardDesk.claim(this, RescueCoinInfo, 'BackQueryBenefit', () => RescueCoinInfo.sendRecvBenefitRequest(), {
      // The totals list no reward: the answer before them did.
      gives: () => [],
      onNoAnswer: () => {
        if (!this.isAnswered) this.m_rescueConinCount.text = '连上服务器后会再次领取';
      },
    });
  }

  private grant(gold: number) {
    this.isGranted = true;
    this.isUncounted = !gold;
    if (!gold) return;
    this.show(gold);
    this.tell(gold);
  }

  private show(gold: number) {
    this.m_rescueConinCount.text = `你已经领取${golden(gold)}金币`;
  }

  /** This popup shows the coins as a text, so the reward popup needn't. */
  private tell(goodsCount: number) {
    RewardDesk.report([{ goodsID: GOODS_TYPE_COIN, goodsCount }], () => {});
  }
}
