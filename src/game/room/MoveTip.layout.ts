/*
 * Draws the bubble and stores its outer node and its row of text in `self`, so that `MoveTip` can
 * move them separately.
 */
import { drawing, label, node, row } from '~/common/widget/kit';
import { TEXT, tipSteps } from '~/common/widget/look';
import type { Node } from '~/engine/node';
import type { DrawStep } from '~/engine/widgets/drawing';
import type { MoveTip } from './MoveTip';

/** A bubble that points down at the own plane. */
export function moveTip(self: MoveTip): Node {
  const text = label('您在此处，长按控制飞机发炮', { ...TEXT.body, size: 34 });
  self.words = row({ y: 60, padding: [32, 14, 32, 14], face: tipSteps }, text);
  const arrow: DrawStep = { kind: 'poly', points: [0, 0, 40, 0, 20, 24], fill: '#FFC62A' };
  // Two nodes are nested because `update` sets the outer one's position each frame, which would
  // cancel the bobbing that runs on the inner one.
  self.move_plane_tips = node({}, node({}, self.words, drawing(40, 24, [arrow], { y: 10 })));
  return self.move_plane_tips;
}
