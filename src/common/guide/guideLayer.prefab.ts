/*
 * Builds the nodes of one tutorial step and stores them in the layer's fields, which setGuideInfo
 * then shows, hides and places. Gift and arrows are both built each time, since the step is known
 * only later. The layer adds its copy of the target at order 20, above the dimming and light but
 * below bubble and hand.
 */
import { by, forever, sequence, sineInOut, to, together, wait } from '~/engine/actions';
import type { Node } from '~/engine/node';
import { view } from '~/engine/view';
import { Skeleton } from '~/engine/widgets/skeleton';
import { GuideInfo } from '../datamodel/hall/GuideInfo';
import { prefab } from '../ui/prefab';
import { button, drawing, label, night, node, on, sprite } from '../widget/kit';
import { glow } from '../widget/look';
import './animations';
import { guideLayer } from './guideLayer';

const RADIUS = 150;
/** Seconds that a ring takes to close in on the target. */
const ROUND = 1.2;

/** An arrow on one side of the plane that moves towards it. */
function arrow(side: 1 | -1, picture: string): Node {
  const { node: made } = sprite(`hall/guide/${picture}`, { x: 200 * side });
  // The two moves cancel out, so the arrow never drifts: the left one goes from -200 to -120 and
  // back in two seconds.
  made.runAction(forever(sequence(by(1, { x: -80 * side }), by(1, { x: 80 * side }))));
  return made;
}

/** A ring that closes in on the target and grows brighter. */
function ring(delay: number): Node {
  const size = 2 * RADIUS;
  const circle = { kind: 'circle', x: RADIUS, y: RADIUS, r: RADIUS } as const;
  const { node: made } = drawing(
    size,
    size,
    [
      { ...circle, stroke: { width: 22, color: '#ffffff', alpha: 0.25 } },
      { ...circle, stroke: { width: 8, color: '#fff3b0' } },
    ],
    { opacity: 0 },
  );
  // Opacity peaks at 0.96 s and is back at 0 by 1.2 s, so the jump to scale 1.7 that starts the
  // next round is invisible.
  const closeIn = sequence(
    to(0, { scale: 1.7, opacity: 0 }),
    together(
      to(ROUND, { scale: 0.9 }, sineInOut),
      sequence(to(0.8 * ROUND, { opacity: 255 }), to(0.2 * ROUND, { opacity: 0 })),
    ),
  );
  // The wait stands outside the loop and runs once, which keeps the second ring 0.6 s behind the
  // first.
  made.runAction(sequence(wait(delay), forever(closeIn)));
  return made;
}

function build(self: guideLayer): Node {
  const { width, height } = view;
  self.bg = Object.assign(night(), { name: 'bg' });
  const light = [{ kind: 'circle', x: RADIUS, y: RADIUS, r: RADIUS, fill: glow('#ffffff', 'cc') }] as const;
  self.m_light = node({}, drawing(2 * RADIUS, 2 * RADIUS, [...light], { scale: 1.4 }), ring(0), ring(ROUND / 2));

  self.m_gift = on(new Skeleton('effs/eff_new_gift/eff_new_gift'), { name: 'm_gift', scale: 1.5 }).node;
  self.m_gift.getComponent(Skeleton)!.setAnimation(0, 'eff_new_gift_ani', true);

  const hand = sprite('fishing/hongbao/hand', { scale: 1.25 });
  // It moves in the direction in which its finger points.
  hand.node.runAction(forever(sequence(by(0.4, { x: -8, y: 11 }, sineInOut), by(0.4, { x: 8, y: -11 }, sineInOut))));
  // The layer places and mirrors this outer node while the picture swings inside it, so neither
  // disturbs the other. Its size includes the picture's scale because placeHand measures the room
  // with it.
  self.m_shou = node({ width: 1.25 * hand.node.width, height: 1.25 * hand.node.height }, hand);

  self.m_guideInfo = label(
    '',
    { size: 43, bold: true, color: 0x2a1684, wrap: 360, align: 'center' },
    { x: 83, y: -10 },
  );
  self.m_guideSp = sprite('hall/guide/tip', { scale: 1.3 });
  self.m_guideSp.node.addChild(self.m_guideInfo.node);
  self.m_arrows = node({}, arrow(-1, 'jiantou_you'), arrow(1, 'jiantou_zuo'));
  const root = node({ width, height }, self.bg, self.m_light, self.m_gift, self.m_arrows);
  root.addChild(self.m_guideSp.node, 40);
  root.addChild(self.m_shou, 50);
  return root;
}

/** Shows the step with the least room: its target is in the lower right corner. */
function sample(layer: guideLayer) {
  GuideInfo.sendGuideInfo();
  const exchange = button('兑换', 'gold', null, { size: 'small', width: 112, x: view.width - 68, y: 54 });
  // Order -1 puts the button behind the layer, where the dimming covers it and only its copy
  // stands out.
  layer.node.parent!.addChild(exchange.node, -1);
  layer.setGuideInfo(GuideInfo.guideInfo.list[6]!, exchange.node);
}

export default prefab(guideLayer, build, sample);
