import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { countDownAwake } from '~/common/widget/countDown';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import { FishManager } from '../world/FishManager';

/** Seconds until the player leaves the room. */
const STAYS = 10;

/** Asks a player who has stopped firing whether he still plays. Without an answer he leaves the room. */
export class timeoutLayer extends PopupBaseLayer {
  contentLabel!: Label;
  btnGoon!: Node;
  btnClose!: Node;

  override start() {
    const show = (left: number) => {
      this.contentLabel.text = `长时间未操作，即将退出游戏(${left})`;
    };
    countDownAwake(this.node, STAYS, show, () => {
      this.btnGoon.active = false;
      this.btnClose.active = true;
      // The popup stays open when its room closes, as after a lost connection.
      if (FishManager.gameLayer) FishManager.gameLayer.exitGame();
      else this.node.destroy();
    });
  }

  btnGoonClick() {
    FishManager.gameLayer?.idleWatch.reStartFreeTime();
    this.node.destroy();
  }

  btnCloseClick() {
    this.node.destroy();
  }
}
