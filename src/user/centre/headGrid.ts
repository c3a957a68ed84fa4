/*
 * Makes the grid of heads that both head popups share. `headGrid` returns the node to show and the
 * items in the order of `faces`; the popup keeps the items and calls `selectItem` on them, since
 * the grid itself doesn't know which face is chosen.
 */
import { headPicture } from '~/common/widget/assets';
import { clickable, grid, inside, paint, plated, sprite, WIDE } from '~/common/widget/kit';
import { wellSteps } from '~/common/widget/look';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';

const SIZE = { width: 276, height: 262 };

/** One head of the grid; the chosen one is gold. */
export class headItem extends Component {
  clickBg!: Node;

  /**
   * `index` is the face id, not the place in the grid; the popups compare it with the player's
   * current face.
   */
  constructor(readonly index: number) {
    super();
  }

  selectItem(isSelected: boolean) {
    this.clickBg.active = isSelected;
    paint(this, isSelected ? 'gold' : 'violet');
  }
}

function item(index: number, click: () => void): headItem {
  const made = new headItem(index);
  // The mark isn't hidden here, so the popup has to call `selectItem` once on each item.
  made.clickBg = sprite('hall/common/taken', { x: 108, y: 104, width: 88, height: 88 }, { stretch: true }).node;
  const face = sprite(headPicture(index), { width: 230, height: 230 }, { stretch: true });
  const frame = plated('violet', { r: 44, drop: 6, line: 4, gloss: false }, SIZE, face, made.clickBg);
  return clickable(frame.addComponent(made), click, { silent: true });
}

/** All heads to choose from, three to a row; `click` gets the face id. */
export function headGrid(faces: number[], click: (face: number) => () => void) {
  // `click` runs at once for each face and must return the handler for the tap.
  const items = faces.map((face) => item(face, click(face)));
  const width = inside(WIDE);
  return {
    items,
    node: grid(
      { width, columns: 3, gap: 24, rowGap: 32, align: 'center', padding: [0, 32, 0, 32], face: wellSteps },
      ...items,
    ),
  };
}
