import { AccountPopup } from '~/account/form/AccountPopup';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import type { headItem } from './headGrid';

/** Lets the player choose his head. It changes everywhere at once, and changes back if the hall refuses it. */
export class headLayer extends AccountPopup {
  itemList: headItem[] = [];

  override onLoad() {
    this.watch(AccountInfo, 'faceId', (faceId) => {
      for (const item of this.itemList) item.selectItem(item.index === faceId);
    });
  }

  onClickHead(index: number) {
    AccountInfo.setFaceId(index);
    AccountInfo.sendChangeFaceIdRequest(index);
  }
}
