import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab } from '~/common/ui/screens';
import { changeAccount } from '../signOut';

/** The phone belongs to another account. The player may switch to that one, or ask for help. */
export class bindPhoneFailed extends PopupBaseLayer {
  onClickChangeAccount() {
    this.node.destroy();
    changeAccount();
  }

  onClickKefu() {
    openPrefab('kefuLayer', this.node);
  }
}
