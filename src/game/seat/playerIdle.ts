import { label, node, type Place, row, sprite } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { by, forever, sequence, wait } from '~/engine/actions';

const DOTS = 3;
const HOP = 0.1;

/** Stands where the others' boxes would, as long as nobody else sits at the table: three dots hop in turn. */
export function playerIdle(place: Place) {
  const dots = Array.from({ length: DOTS }, (_, turn) => {
    const dot = label('·', TEXT.icon).node;
    const hop = sequence(by(HOP, { y: 20 }), wait(HOP), by(HOP, { y: -20 }), wait(HOP));
    // Only one of them is in the air.
    const round = 4 * HOP;
    dot.runAction(sequence(wait(turn * round), forever(sequence(hop, wait((DOTS - 1) * round)))));
    // In a row of its own, which would else put it back.
    return node({ width: 14, height: 40 }, dot);
  });
  return node(place, sprite('feiji/game/seat/box'), row({ gap: 4 }, label('等待玩家', TEXT.icon), ...dots));
}
