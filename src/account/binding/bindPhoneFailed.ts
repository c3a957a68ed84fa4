import { SDKMgr } from '~/common/native/SDKMgr';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab } from '~/common/ui/screens';
import { signOut } from '../signOut';

/** The phone belongs to another account: the player may change to that one, or ask for help. */
export class bindPhoneFailed extends PopupBaseLayer {
  onClickChangeAccount() {
    this.node.destroy();
    SDKMgr.getSDK('live800')?.kfLoginOut();
    signOut();
  }

  onClickKefu() {
    openPrefab('kefuLayer', this.node);
  }
}
