import { clickable, label, type Place, pill, sprite } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import type { Node } from '~/engine/node';
import type { Click } from '~/engine/widgets/button';

/** By the width of the picture: where its name plate is, and the sizes of name and terms. */
const PLATES: Record<number, { y: number; name: number; terms: number }> = {
  420: { y: -106, name: 36, terms: 26 },
  600: { y: -152, name: 48, terms: 32 },
};

/** A gate with its name on its plate, and below it what it takes to get in. */
export function roomGate(picture: string, name: string, terms: string, click: Click, place?: Place): Node {
  const gate = clickable(sprite(picture), click).node;
  const sizes = PLATES[gate.width]!;
  const outline = { width: 8, color: 0x1a1250 };
  gate.addChild(label(name, { ...TEXT.icon, size: sizes.name, outline }, { y: sizes.y }).node);
  if (terms) {
    const text = label(terms, { size: sizes.terms, bold: true, color: 0xfff3b0 });
    const height = sizes.terms + 18;
    gate.addChild(pill(text.node.width + 56, height, { y: -gate.height / 2 - height / 2 - 4, name: 'lvLabel' }, text));
  }
  return Object.assign(gate, place);
}
