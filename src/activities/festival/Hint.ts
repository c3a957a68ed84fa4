import { canvas } from '~/common/ui/screens';
import { column, drawing, label } from '~/common/widget/kit';
import { TEXT, tipSteps } from '~/common/widget/look';
import { TOP_LAYER_ZORDER } from '~/config/state';
import { clamp } from '~/engine/clamp';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { view } from '~/engine/view';

/** The distance from a bubble to its object and to the edges of the screen. */
const GAP = 26;

/** Shows the contents of something in a bubble while a finger rests on it. */
export class Hint extends Component {
  private bubble?: Node;

  /** No bubble appears for an empty text. */
  constructor(private readonly text: () => string) {
    super();
  }

  override onLoad() {
    this.touch({ start: () => this.show(), end: () => this.hide(), cancel: () => this.hide() });
  }

  override onDisable() {
    this.hide();
  }

  private show() {
    const text = this.text();
    const layer = canvas();
    this.hide();
    if (!text || !layer) return;
    const pointer = drawing(36, 22, [{ kind: 'poly', points: [0, 0, 36, 0, 18, 22], fill: '#FFC62A' }], {
      y: -11,
      floats: true,
    });
    const words = label(text, { ...TEXT.body, size: 34, lineHeight: 48, align: 'center' });
    const bubble = column({ anchorY: 0, padding: [36, 22, 36, 22], face: tipSteps }, words, pointer);
    const { x, y, width, height } = this.node.worldBox();
    const edge = bubble.width / 2 + GAP;
    const middle = clamp(x + width / 2, edge, view.width - edge);
    const place = layer.toLocal({ x: middle, y: y + height + GAP });
    pointer.node.x = x + width / 2 - middle;
    this.bubble = layer.addChild(bubble.setPosition(place.x, place.y), TOP_LAYER_ZORDER);
  }

  private hide() {
    this.bubble?.destroy();
    this.bubble = undefined;
  }
}
