import { Component } from '~/engine/component';
import type { RichText } from '~/engine/widgets/richText';

/** A hall whose rooms can be entered. */
export interface RoomScript {
  enterRoomRequestfunction(index: number): void;
}

interface Offer {
  text: string;
  roomIndex: number;
  roomScript: RoomScript;
}

/** Suggests the next room to a player whose cannon is too strong for this one. */
export class enterOtherRoomLayer extends Component {
  m_infoText!: RichText;
  private offer?: Offer;

  setData(offer: Offer) {
    this.offer = offer;
    this.m_infoText.text = offer.text;
  }

  onClickEnter() {
    this.offer?.roomScript.enterRoomRequestfunction(this.offer.roomIndex);
    this.node.destroy();
  }

  onClickClose() {
    this.node.destroy();
  }
}
