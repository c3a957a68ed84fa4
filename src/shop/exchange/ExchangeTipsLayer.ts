/*
 * Fills the reminder from the offer to repeat and, if there is one, the offer of a higher VIP
 * level. The screen is kept because the shop opens on its node.
 */
import type { ExchangeItem } from '~/common/datamodel/hall/HallExternInfo';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab } from '~/common/ui/screens';
import { updateImage } from '~/common/widget/assets';
import { golden } from '~/common/widget/look';
import type { Node } from '~/engine/node';
import type { RichText } from '~/engine/widgets/richText';
import type { Sprite } from '~/engine/widgets/sprite';
import type { ExchangeScreen, exchangeItem } from './exchangeItem';
import { yuanOf } from './offers';

/** After an exchange: reminds the player what he can still exchange today, and shows what the next VIP level offers. */
export class ExchangeTipsLayer extends PopupBaseLayer {
  m_curLabel!: RichText;
  m_nextLabel!: RichText;
  m_nextLevel!: Sprite;
  /** Visible only if the next level offers something. */
  m_nextNodes!: Node[];
  m_tile!: exchangeItem;
  private screen!: ExchangeScreen;

  showUI(screen: ExchangeScreen, current: ExchangeItem, next?: ExchangeItem) {
    this.screen = screen;
    const left = golden(`${yuanOf(current)}x${current.selfLeftNum}个`);
    this.m_curLabel.text = `今日还可兑换红包${left},<br/>可别忘记了哦！`;
    // Set in both directions and before the return, so a second call with or without a next offer
    // shows the right parts.
    for (const node of this.m_nextNodes) node.active = next !== undefined;
    if (!next) return;
    this.m_nextLabel.text = `成为VIP${golden(next.vipLowest)},<br/>即可多领${golden(yuanOf(next))}`;
    updateImage(this.m_nextLevel, `hall/vipNew/v${next.vipLowest}`);
    // The tile opens the shop on the node given last, here this popup.
    this.m_tile.setData(screen, next, this.node);
  }

  onCLickBuy() {
    // Opens on the screen and not on this popup, which closes right afterwards.
    openPrefab('shopLayer', this.screen.node);
    this.p_finish();
  }
}
