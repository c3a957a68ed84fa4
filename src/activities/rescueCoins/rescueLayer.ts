import { RescueCoinInfo } from '~/common/datamodel/hall/RescueCoinInfo';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { golden } from '~/common/widget/look';
import type { Label } from '~/engine/widgets/label';
import type { RichText } from '~/engine/widgets/richText';

/** Gives coins to a player who has run out of them: to open it is to claim them. */
export class rescueLayer extends PopupBaseLayer {
  m_rescueConinCount!: RichText;
  m_receiveCount!: Label;
  m_receiveAllCount!: Label;

  override start() {
    this.bind(RescueCoinInfo, 'BackRecvBenefit', () => RescueCoinInfo.sendQueryBenefitRequest());
    this.bind(RescueCoinInfo, 'BackQueryBenefit', ({ value }) => {
      if (!value) return;
      this.m_rescueConinCount.text = `你已经领取${golden(value.gold)}金币`;
      this.m_receiveCount.text = `今天已经领取${value.count}次`;
      this.m_receiveAllCount.text = `(每天可领取${value.max}次)`;
    });
    RescueCoinInfo.sendRecvBenefitRequest();
  }
}
