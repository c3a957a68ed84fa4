/*
 * Fills one card of the skin list from a skin's record. The card's nodes have to be assigned
 * before init runs. The record is kept, so that a click can hand it back and the list can tell
 * which card is the chosen one.
 */
import type { SkinInfo } from '~/common/datamodel/hall/AccountInfo';
import { skinFolder, updateImage } from '~/common/widget/assets';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import type { Sprite } from '~/engine/widgets/sprite';

/** How a player gets a skin, by the server's numbers. */
const BY_DEFAULT = 0;
export const BY_VIP = 1;
export const BY_ACTIVITY = 2;

const ways: Record<number, (skin: SkinInfo) => string> = {
  [BY_DEFAULT]: () => '默认皮肤',
  [BY_VIP]: ({ vip }) => `vip${vip}获取`,
  [BY_ACTIVITY]: () => '活动获取',
};

/** One skin in the list. */
export class skinItem extends Component {
  skinName!: Label;
  skinType!: Label;
  SkinNode!: Sprite;
  newSkinNode!: Node;
  /** The frame around the chosen skin. */
  chooseSkin!: Node;
  skinInfo!: SkinInfo;

  init(skinInfo: SkinInfo) {
    this.skinInfo = skinInfo;
    this.skinName.text = skinInfo.name;
    // A getType that isn't in the table leaves the line empty instead of failing. Type 1 with vip
    // 3 gives "vip3获取".
    this.skinType.text = ways[skinInfo.getType]?.(skinInfo) ?? '';
    this.newSkinNode.active = skinInfo.isNew !== 0;
    updateImage(this.SkinNode, `${skinFolder(skinInfo.id)}/skin`);
  }
}
