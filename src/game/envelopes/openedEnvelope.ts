import { label, node, sprite } from '~/common/widget/kit';
import { money } from '~/common/widget/look';
import { rays } from '~/common/widget/rays';
import type { Node } from '~/engine/node';

const SLIP = 150;

/** An open envelope with its slip: what was won, or in silver what was missed. */
export function openedEnvelope(num: number, isWon: boolean): Node {
  const envelope = sprite('fishing/hongbao/open', { color: isWon ? 0xffffff : 0x9a9ac0 });
  const amount = isWon ? money(96) : { size: 84, bold: true, color: 0xe4e8f4, outline: { width: 8, color: 0x4c5578 } };
  const caption = { size: 40, bold: true, color: isWon ? 0xa14c06 : 0x4c5578 };
  return node(
    { scale: isWon ? 0.88 : 0.78 },
    isWon && rays(360),
    envelope,
    label(num, { ...amount, fit: 220 }, { y: SLIP + 26 }),
    label(isWon ? '红包券' : '失之交臂', caption, { y: SLIP - 54 }),
  );
}
