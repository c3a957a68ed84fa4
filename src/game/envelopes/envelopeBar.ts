import { clickable, drawing, label, node, on, row, sprite } from '~/common/widget/kit';
import { money, pillSteps, plate, TEXT } from '~/common/widget/look';
import { by, forever, sequence, sineInOut } from '~/engine/actions';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { fromBottom, view } from '~/engine/view';
import { Skeleton } from '~/engine/widgets/skeleton';
import type { hongBaoNode } from './hongBaoNode';

const SIZE = 0.87;
/** Height of the envelope within its picture, which is 172 pixels high. */
const HEIGHT = 150;

/** Above the skill cards, at the right edge. */
const X = 462;
const place = (raised = 0) => ({ x: X, y: fromBottom(876 + raised) });
/** From there to the edge, less a small gap. */
const ROOM = view.width / 2 - X - 4;
/** Moves the number of shots to the left where a long one would be cut off. */
class OnScreen extends Component {
  override settle() {
    this.node.x = Math.min(0, ROOM - this.node.width / 2);
  }
}

/** Shows how full the envelope is, from 0 to 1. */
export function showLevel({ layerMask, ef_line }: hongBaoNode, share: number) {
  layerMask.height = HEIGHT * (1 - share);
  ef_line.y = HEIGHT * (share - 0.5);
}

function pointingHand(): Node {
  const hand = sprite('fishing/hongbao/hand', { x: -84, y: -40, scale: 0.8 }).node;
  // It points from the left: there is no room on the right.
  hand.scaleX *= -1;
  hand.runAction(forever(sequence(by(0.4, { x: 8, y: 11 }, sineInOut), by(0.4, { x: -8, y: -11 }, sineInOut))));
  return hand;
}

export function envelopeBar(self: hongBaoNode): Node {
  self.ef_full = sprite('fishing/hongbao/bar/glow', { active: false }).node;
  self.ef_full.runAction(forever(by(10, { angle: -360 })));
  const empty = sprite('fishing/hongbao/bar/empty', { y: -HEIGHT / 2 });
  self.layerMask = node({ width: 140, height: HEIGHT, y: HEIGHT / 2, anchorY: 1 }, empty);
  self.layerMask.clips = true;
  self.ef_line = sprite('fishing/hongbao/bar/line').node;
  self.hongbaoCountLabel = label('0.3元', money(48), { y: -6, active: false });

  self.needPaoCount_label = label('', money(32));
  const words = { ...TEXT.icon, size: 26 };
  self.kaipao_node = clickable(
    row(
      { y: -96, gap: 2, padding: [10, 2, 10, 2], face: pillSteps, active: false },
      label('还差', words),
      self.needPaoCount_label,
      label('炮', words),
    ),
    () => self.onClickHelp(),
  );
  self.kaipao_node.addComponent(new OnScreen());
  const ready = label('可领取', { ...TEXT.icon, outline: { width: 6, color: 0xa14c06 } });
  self.fuli_node = drawing(124, 46, plate(124, 46, 'gold', { r: 23, drop: 4, line: 4 }), { y: -96 }, ready).node;
  self.fuli_node.active = false;
  self.handClick = pointingHand();
  self.handClick.active = false;

  self.jiasuRocketNode = on(new Skeleton('fishing/hongbao/booster'));
  self.jiasuRocketNode.setAnimation(0, 'idle', true);
  self.jiasuBtn = clickable(
    node(
      { ...place(172), width: 110, height: 150, active: false },
      self.jiasuRocketNode,
      label('加速', TEXT.icon, { y: -66 }),
    ),
    () => self.onCLickHongbaojiasu(),
  );
  const envelope = node(
    { width: 130, height: 172, scale: SIZE },
    self.ef_full,
    sprite('fishing/hongbao/bar/full'),
    self.layerMask,
    self.ef_line,
    self.hongbaoCountLabel,
  );
  self.bar = node(
    { name: 'hongbao_bg', width: 130, height: 220, ...place() },
    clickable(node({ width: 130, height: 200 }, envelope, self.kaipao_node, self.fuli_node), () =>
      self.onClickHongBao(),
    ),
    self.handClick,
  );
  // The envelope covers the end of the rocket's fire.
  return node({}, self.jiasuBtn, self.bar);
}
