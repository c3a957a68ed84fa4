import { by, forever, type Point, sequence } from '~/engine/actions';
import { clamp } from '~/engine/clamp';
import { clone } from '~/engine/clone';
import { Component } from '~/engine/component';
import type { Box, Node } from '~/engine/node';
import { view } from '~/engine/view';
import { Button } from '~/engine/widgets/button';
import { Drawing } from '~/engine/widgets/drawing';
import type { Label } from '~/engine/widgets/label';
import { Skeleton } from '~/engine/widgets/skeleton';
import { Sprite } from '~/engine/widgets/sprite';
import { Writing } from '~/engine/widgets/writing';
import { GuideInfo, type GuideStep } from '../datamodel/hall/GuideInfo';
import { clickable, sprite } from '../widget/kit';

const GIFT = 1;
const PLANE = 3;
const ENVELOPE = 6;
const EXCHANGE_ITEM = 8;

/** Free space between what points and the edge of the screen. */
const MARGIN = 20;
const RIGHT = view.width / 2 - MARGIN;
const TOP = view.height / 2 - MARGIN;

const LOOKS = [Sprite, Drawing, Writing, Skeleton];
const isLook = (component: Component) => LOOKS.some((kind) => component instanceof kind);

/**
 * One step of the tutorial: the screen darkens but for a copy of the control that the player is to touch, and a hand
 * points at it. Touching the copy reports the step and does what the control does; all other touches are kept.
 */
export class guideLayer extends Component {
  /** The dimming. */
  bg!: Node;
  /** Shines behind the target. */
  m_light!: Node;
  m_shou!: Node;
  /** The bubble, and its words. */
  m_guideSp!: Sprite;
  m_guideInfo!: Label;
  /** What the first step points at. */
  m_gift!: Node;
  step!: GuideStep;
  /** What a touch on the target does ahead of the target's own click. */
  onTouch = () => this.onClickGuide();
  private callback?: () => void;

  setGuideInfo(step: GuideStep, target: Node | null, callback?: () => void) {
    this.step = step;
    this.callback = callback;
    this.m_gift.active = step.point === GIFT;
    const copy = target ? this.node.addChild(this.copyOf(target), 20) : this.m_gift;
    const box = copy.worldBox();
    const { width, height } = box;
    const middle = this.node.toLocal({ x: box.x + width / 2, y: box.y + height / 2 });
    this.m_light.setPosition(middle.x, middle.y);
    this.m_light.scale = clamp(Math.max(width, height) / 160, 1, 2.2);
    this.placeHand(middle);
    this.placeBubble({ ...middle, width, height });
    if (step.point === PLANE) this.letThrough(middle);
    else this.take(copy, target);
  }

  /** The player did as he was told. */
  onClickGuide() {
    const { node, step } = this;
    if (!node.isValid) return;
    node.destroy();
    // An envelope counts once it is open.
    if (step.point !== ENVELOPE) GuideInfo.sendGuidePointComplete(step.point);
    this.callback?.();
  }

  private copyOf(target: Node) {
    const copy = clone(target, isLook);
    const playing = target.getComponentsInChildren(Skeleton);
    for (const [index, skeleton] of copy.getComponentsInChildren(Skeleton).entries()) {
      const clip = playing[index]?.current();
      if (clip) skeleton.setAnimation(0, clip, true);
    }
    for (let above = target.parent; above; above = above.parent) copy.scale *= above.scale;
    const { x, y } = this.node.toLocal(target.toWorld());
    return copy.setPosition(x, y);
  }

  /** A touch on the copy ends the step, then does what the target does. */
  private take(copy: Node, target: Node | null) {
    // The exchange screen ends its step by itself, once an item was picked.
    if (this.step.point === EXCHANGE_ITEM) this.onTouch = () => {};
    const touched = () => {
      this.onTouch();
      target?.getComponentsInChildren(Button)[0]?.click();
    };
    clickable(copy, touched, { silent: target !== null });
    this.bg.touchListeners.push({ start: () => this.beckon() });
  }

  /** The touch that ends the step already steers the plane. */
  private letThrough({ x, y }: Point) {
    this.bg.touchListeners.push({ start: () => this.onClickGuide(), passes: true });
    for (const [side, path] of [
      [-1, 'jiantou_you'],
      [1, 'jiantou_zuo'],
    ] as const) {
      const arrow = sprite(`hall/guide/${path}`, { x: x + 200 * side, y }).node;
      arrow.runAction(forever(sequence(by(1, { x: -80 * side }), by(1, { x: 80 * side }))));
      this.node.addChild(arrow, 20);
    }
  }

  /** Beside the target; where there is no room for it, it comes from the other side. */
  private placeHand({ x, y }: Point) {
    const { m_shou, step } = this;
    const [dx, dy] = step.fingerPos;
    const isMirrored = x + dx + m_shou.width / 2 > RIGHT;
    const isTurned = y + dy - m_shou.height / 2 < -TOP;
    m_shou.setPosition(x + (isMirrored ? -dx : dx), y + (isTurned ? -dy : dy));
    if (isMirrored) m_shou.scaleX *= -1;
    if (isTurned) m_shou.scaleY *= -1;
  }

  /** Never over the target: above it, and beside it where that is at the edge of the screen. */
  private placeBubble({ x, y, width, height }: Box) {
    const { m_guideSp, m_guideInfo, step } = this;
    const bubble = m_guideSp.node;
    bubble.active = step.point !== GIFT;
    const isMirrored = step.point === ENVELOPE || step.point === EXCHANGE_ITEM;
    if (isMirrored) {
      m_guideSp.path = 'hall/guide/tip2';
      m_guideInfo.node.x *= -1;
    }
    m_guideInfo.text = step.des;
    const [halfWidth, halfHeight] = [(bubble.width * bubble.scale) / 2, (bubble.height * bubble.scale) / 2];
    const besides = x - width / 2 - MARGIN - halfWidth;
    const isAtEdge = besides > halfWidth - RIGHT;
    const foot = isAtEdge ? y : y + height / 2;
    const above = Math.max(y + step.textPos[1], foot + MARGIN + halfHeight);
    bubble.x = isAtEdge ? besides : clamp(x + step.textPos[0], halfWidth - RIGHT, RIGHT - halfWidth);
    bubble.y = Math.min(above, TOP - halfHeight);
  }

  /** Whoever touches elsewhere sees where to. */
  private beckon() {
    this.m_shou.runAction(sequence(by(0.1, { y: 36 }), by(0.16, { y: -36 })));
  }
}
