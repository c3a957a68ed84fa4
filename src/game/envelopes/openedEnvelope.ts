import { label, node, sprite } from '~/common/widget/kit';
import { money } from '~/common/widget/look';
import { rays } from '~/common/widget/rays';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';

/** Height of the slip's middle above the envelope's. */
const SLIP = 150;

/** Writes an amount on the slip of an open envelope: gold if it was won, silver if it was missed. */
export function writeSlip(envelope: Node, num: number | string = '', isWon = true): Label {
  const silver = { size: 84, bold: true, color: 0xe4e8f4, outline: { width: 8, color: 0x4c5578 } };
  const amount = label(num, { ...(isWon ? money(96) : silver), fit: 210 }, { y: SLIP + 26 });
  const caption = { size: 40, bold: true, color: isWon ? 0xa14c06 : 0x4c5578 };
  envelope.addChild(amount.node);
  envelope.addChild(label(isWon ? '红包券' : '失之交臂', caption, { y: SLIP - 54 }).node);
  return amount;
}

const PIECES = 'effs/eff_1_10_ani';

/** The front of an open envelope, with the same pattern as the closed envelope of that number. */
export const pocketOf = (number: number) => `${PIECES}/pocket${number}`;

/** An open envelope, with rays behind it if it was won. */
export function openedEnvelope(number: number, num: number, isWon: boolean): Node {
  const color = isWon ? 0xffffff : 0x9a9ac0;
  const envelope = node(
    { scale: isWon ? 0.88 : 0.78 },
    isWon && rays(360),
    sprite(`${PIECES}/back`, { color }),
    sprite(`${PIECES}/card`, { y: 97, color }),
    sprite(pocketOf(number), { color }),
  );
  writeSlip(envelope, num, isWon);
  return envelope;
}
