import { AccountPopup } from '~/account/form/AccountPopup';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import type { headItem } from './headGrid';

/** The older popup for choosing a head. It closes with the first tap, and the head changes once the hall agrees. */
export class headChangeLayer extends AccountPopup {
  heads: headItem[] = [];

  override onLoad() {
    for (const head of this.heads) head.selectItem(head.index === DataManager.getMyUserInfo().faceID);
  }

  onClickHead(index: number) {
    AccountInfo.sendChangeFaceIdRequest(index);
    this.onClickClose();
  }
}
