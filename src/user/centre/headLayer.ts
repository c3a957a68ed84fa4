import { AccountPopup } from '~/account/form/AccountPopup';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import type { headItem } from './headGrid';

/** Lets the player choose his head. All that shows it follows at once, and goes back if the hall refuses it. */
export class headLayer extends AccountPopup {
  itemList: headItem[] = [];

  override onLoad() {
    this.showChoice();
    this.bind(AccountInfo, 'faceId', () => this.showChoice());
  }

  onClickHead(_: unknown, index: number) {
    AccountInfo.setFaceId(index);
    AccountInfo.sendChangeFaceIdRequest(index);
  }

  private showChoice() {
    for (const item of this.itemList) item.selectItem(item.index === AccountInfo.faceId);
  }
}
