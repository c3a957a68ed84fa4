import { label, node, type Place, row, sprite } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { by, forever, sequence, wait } from '~/engine/actions';

const DOTS = 3;
const HOP = 0.1;

/** Says that the table waits for players, in the place of their boxes. Three dots hop in turn. */
export function playerIdle(place: Place) {
  const dots = Array.from({ length: DOTS }, (_, turn) => {
    const dot = label('·', TEXT.icon).node;
    const hop = sequence(by(HOP, { y: 20 }), wait(HOP), by(HOP, { y: -20 }), wait(HOP));
    // Only one dot is in the air at a time.
    const round = 4 * HOP;
    dot.runAction(sequence(wait(turn * round), forever(sequence(hop, wait((DOTS - 1) * round)))));
    // The row sets the place of its children, so the dot needs a node of its own to hop in.
    return node({ width: 14, height: 40 }, dot);
  });
  return node(place, sprite('feiji/game/seat/box'), row({ gap: 4 }, label('等待玩家', TEXT.icon), ...dots));
}
