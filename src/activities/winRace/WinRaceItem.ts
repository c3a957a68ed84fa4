import { FormotGameNickName } from '~/common/tool/format';
import { headPicture, updateImage } from '~/common/widget/assets';
import type { ListRow } from '~/common/widget/ListView';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import type { Sprite } from '~/engine/widgets/sprite';
import type { Winner } from './winners';

/** The first places have their own frames. */
const FRAMED_PLACES = 3;

/** One winner in a row of the list. */
interface Slot {
  node: Node;
  icon: Sprite;
  /** The frame around the portraits of the first three. */
  frame: Sprite;
  label: Label;
}

/** A row of winners. */
export class WinRaceItem extends Component implements ListRow<Winner[]> {
  items: Slot[] = [];

  setData(winners: Winner[]) {
    for (const [index, { node, icon, frame, label }] of this.items.entries()) {
      const winner = winners[index];
      node.active = winner !== undefined;
      if (!winner) continue;
      updateImage(icon, headPicture(winner.faceID));
      frame.node.active = winner.place <= FRAMED_PLACES;
      if (frame.node.active) updateImage(frame, `hall/rank/frame${winner.place}`);
      label.text = FormotGameNickName(winner.nickName) || '--';
    }
  }
}
