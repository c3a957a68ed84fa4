/*
 * Copies the pot and its last winner from the game's amounts into labels that potPage has already
 * assigned. HongBaoFanBeiLayer calls updatePotInfo just before it opens the page, so an open page
 * keeps showing the amounts of that tap.
 */
import type { HongBaoFanBeiInfo } from '~/common/datamodel/game/HongBaoFanBeiInfo';
import { showHead } from '~/common/widget/assets';
import { Component } from '~/engine/component';
import type { Fields } from '~/engine/observable';
import type { Label } from '~/engine/widgets/label';
import type { Sprite } from '~/engine/widgets/sprite';

/** The pot of the doubling game, and the last player who won a share of it. */
export class HongBaoFanBeiPotLayer extends Component {
  potLabel!: Label;
  luckyHeadSprite!: Sprite;
  luckyNameLabel!: Label;
  luckyGoldLabel!: Label;

  updatePotInfo(info: NonNullable<Fields<typeof HongBaoFanBeiInfo>['hongBaoDoubleInit']>) {
    this.potLabel.text = info.curPot;
    this.luckyNameLabel.text = info.luckerName;
    this.luckyGoldLabel.text = info.luckerNum;
    showHead(this.luckyHeadSprite, info.luckerFaceId, info.luckerPlatformFace);
  }
}
