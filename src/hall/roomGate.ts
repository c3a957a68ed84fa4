import { random } from '~/common/tool/random';
import { clickable, label, type Place, pill, sprite } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { forever, sequence, sineInOut, to, wait } from '~/engine/actions';
import type { Node } from '~/engine/node';

/** The height of the name plate and the font sizes of name and terms, by the width of the gate's picture. */
const PLATES: Record<number, { y: number; name: number; terms: number }> = {
  420: { y: -106, name: 36, terms: 26 },
  600: { y: -152, name: 48, terms: 40 },
};

/** Adds moving light to a gate. The gate itself stays still, so that it is easy to tap. */
function addLight(gate: Node, plateY: number) {
  const light = sprite('hall/light/glow', { y: 0.12 * gate.height, scale: gate.width / 400, opacity: 0 }, ADDED).node;
  light.runAction(forever(sequence(to(1.6, { opacity: 70 }, sineInOut), to(1.6, { opacity: 0 }, sineInOut))));
  const glint = sprite('fishing/light/flare', { x: -0.28 * gate.width, y: plateY + 28, scale: 0 }, ADDED).node;
  const shine = sequence(to(0.2, { scale: 0.4, angle: 30 }), to(0.3, { scale: 0, angle: 60 }), to(0, { angle: 0 }));
  glint.runAction(forever(sequence(wait(2 + 3 * random()), shine)));
  for (const part of [light, glint]) gate.addChild(part);
}
const ADDED = { additive: true };

/** The terms of entry, shown below the gate. */
export function termsBelow(gate: Node, terms: string): Node {
  const size = PLATES[gate.width]!.terms;
  const text = label(terms, { size, bold: true, color: 0xfff3b0 });
  const height = size + 18;
  return pill(text.node.width + 56, height, { y: -gate.height / 2 - height / 2 - 4, name: 'lvLabel' }, text);
}

/** A gate with its name on it and the terms of entry below. */
export function roomGate(picture: string, name: string, terms: string, click: () => void, place?: Place): Node {
  const gate = clickable(sprite(picture), click).node;
  const sizes = PLATES[gate.width]!;
  const outline = { width: 8, color: 0x1a1250 };
  gate.addChild(label(name, { ...TEXT.icon, size: sizes.name, outline }, { y: sizes.y }).node);
  if (terms) gate.addChild(termsBelow(gate, terms));
  addLight(gate, sizes.y);
  return Object.assign(gate, place);
}
