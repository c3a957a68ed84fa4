import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';

/**
 * The base of the popups for accounts. They stay until they are closed, or until the scene changes. Only those that open
 * with a sound also close with one.
 */
export class AccountPopup extends PopupBaseLayer {
  override isAni = true;
  override openingSound = '';

  override onClickClose() {
    this.p_finish(this.openingSound !== '');
  }
}
