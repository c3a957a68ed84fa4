import { by, sequence } from '~/engine/actions';
import { clamp } from '~/engine/clamp';
import { Component } from '~/engine/component';
import type { Box, Node } from '~/engine/node';
import { fromBottom, fromTop, view } from '~/engine/view';
import { BlockInput } from '~/engine/widgets/blockInput';
import { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import type { Sprite } from '~/engine/widgets/sprite';
import { GuideInfo, type GuideStep } from '../datamodel/hall/GuideInfo';
import { canvas } from '../ui/screens';
import { clickable } from '../widget/kit';
import { copyLooks } from './copyLooks';

const GIFT = 1;
const PLANE = 3;
const ENVELOPE = 6;
const EXCHANGE_ITEM = 8;

/** Pixels between the edge of the screen and the hand or the bubble. */
const MARGIN = 20;
const RIGHT = view.width / 2 - MARGIN;

/** The share of the bubble's picture that is empty above the bubble. It may reach beyond the edge of the screen. */
const EMPTY = 0.18;

/** The offset of the hand from a target at the right edge: its finger reaches the target's corner. */
const CLOSE_BY = [80, -105] as const;
/** Pixels from the middle of the hand to the tip of its finger. */
const FINGER = 50;

/** The style for texts of more than two lines. */
const SMALL = { size: 32, lineHeight: 46 };

/**
 * One step of the tutorial. The screen darkens, except for a copy of the control that the player should touch, and a
 * hand points at it. A touch on the copy reports the step and clicks the control. All other touches are ignored.
 */
export class guideLayer extends Component {
  /** The dimming. */
  bg!: Node;
  /** Shines behind the target. */
  m_light!: Node;
  m_shou!: Node;
  /** The speech bubble and its text. */
  m_guideSp!: Sprite;
  m_guideInfo!: Label;
  /** The target of the first step. */
  m_gift!: Node;
  /** Arrows beside the plane, which can be dragged both ways. */
  m_arrows!: Node;
  step!: GuideStep;
  /** Called at a touch on the target, before the target's own click. */
  onTouch = () => this.onClickGuide();
  private target: Node | null = null;
  private copy!: Node;
  private callback?: () => void;
  /** The dimming of the popups below, with its opacity. It is hidden, so that the screen is dimmed only once. */
  private readonly dimmed = new Map<Node, number>();

  override onLoad() {
    for (const { node } of canvas()!.getComponentsInChildren(BlockInput))
      if (node.name === 'dim') this.dimmed.set(node, node.opacity);
    for (const dim of this.dimmed.keys()) dim.opacity = 0;
    // The answer that completes a step may come after the step was shown again.
    this.bind(GuideInfo, 'guideComplete', ({ value }) => value.guidePoint >= this.step.point && this.node.destroy());
  }

  override onDestroy() {
    for (const [dim, opacity] of this.dimmed) dim.opacity = opacity;
  }

  setGuideInfo(step: GuideStep, target: Node | null, callback?: () => void) {
    this.step = step;
    this.target = target;
    this.callback = callback;
    this.m_gift.active = step.point === GIFT;
    this.m_arrows.active = step.point === PLANE;
    this.copy = target ? this.node.addChild(this.copyOf(target), 20) : this.m_gift;
    this.say(step);
    this.place();
    // The touch that ends this step already steers the plane.
    if (step.point === PLANE)
      this.bg.touchListeners.push({ start: () => this.onClickGuide(), passes: true, late: true });
    else this.take();
  }

  /** Follows a target that still moves to its place. If the target disappears, the step counts as done. */
  override update() {
    const { target, copy } = this;
    if (!target) return;
    const { x, y } = this.node.toLocal(target.toWorld());
    if (!target.isLive) this.onClickGuide();
    else if (x !== copy.x || y !== copy.y) this.place();
  }

  /** Ends the step and reports it as done. */
  onClickGuide() {
    const { node, step } = this;
    if (!node.isValid) return;
    node.destroy();
    // The step with the envelope is reported when the envelope is open.
    if (step.point !== ENVELOPE) GuideInfo.sendGuidePointComplete(step.point);
    this.callback?.();
  }

  private copyOf(target: Node) {
    const copy = copyLooks(target);
    for (let above = target.parent; above; above = above.parent) copy.scale *= above.scale;
    return copy;
  }

  /** A touch on the copy ends the step, then does what the target does. */
  private take() {
    const { bg, copy, step, target } = this;
    // The exchange screen ends its step by itself, once an item was picked.
    if (step.point === EXCHANGE_ITEM) this.onTouch = () => {};
    let isTried = false;
    const touched = () => {
      isTried = true;
      this.onTouch();
      target?.getComponentsInChildren(Button)[0]?.click();
    };
    clickable(copy, touched, { silent: target !== null });
    // A player who can't have that item yet can leave the step with a touch anywhere, once he has tried.
    const isFree = () => isTried && step.point === EXCHANGE_ITEM;
    bg.touchListeners.push({ start: () => (isFree() ? this.onClickGuide() : this.beckon()) });
  }

  private say({ point, des }: GuideStep) {
    const { m_guideSp, m_guideInfo } = this;
    m_guideSp.node.active = point !== GIFT;
    m_guideInfo.text = des;
    if (des.split('\n').length > 2) m_guideInfo.style = SMALL;
    if (point !== ENVELOPE && point !== EXCHANGE_ITEM) return;
    // In these steps the speaker sits on the right.
    m_guideSp.path = 'hall/guide/tip2';
    m_guideInfo.node.x *= -1;
  }

  private place() {
    const { node, target, copy, m_light, m_arrows } = this;
    if (target) {
      const { x, y } = node.toLocal(target.toWorld());
      copy.setPosition(x, y);
    }
    const { x: left, y: bottom, width, height } = copy.worldBox();
    const middle = node.toLocal({ x: left + width / 2, y: bottom + height / 2 });
    for (const around of [m_light, m_arrows]) around.setPosition(middle.x, middle.y);
    m_light.scale = clamp(Math.max(width, height) / 160, 1, 2.2);
    const box = { ...middle, width, height };
    this.placeHand(box);
    this.placeBubble(box);
  }

  /** Puts the hand beside the target, where it covers no name or price; on the other side if there is no room. */
  private placeHand({ x, y, width }: Box) {
    const { m_shou, step } = this;
    const beside = width / 2 + FINGER;
    const [dx, dy] = step.fingerPos;
    m_shou.scaleX = x + Math.max(dx, beside) + m_shou.width / 2 > RIGHT ? -1 : 1;
    m_shou.scaleY = y + dy - m_shou.height / 2 < fromBottom(MARGIN) ? -1 : 1;
    // At the right edge the bubble needs the room.
    const [right, up] = m_shou.scaleX < 0 ? CLOSE_BY : [dx, dy];
    m_shou.setPosition(x + m_shou.scaleX * Math.max(right, beside), y + m_shou.scaleY * up);
  }

  /** Puts the bubble above the target, or beside it if there is room. It never covers the target. */
  private placeBubble({ x, y, width, height }: Box) {
    const { m_shou } = this;
    const { node: bubble } = this.m_guideSp;
    const [dx, dy] = this.step.textPos;
    const [halfWidth, halfHeight] = [(bubble.width * bubble.scale) / 2, (bubble.height * bubble.scale) / 2];
    const [leftmost, rightmost] = [halfWidth - RIGHT, RIGHT - halfWidth];
    const beside = x - width / 2 - MARGIN - halfWidth;
    const isAtEdge = beside > leftmost;
    const foot = isAtEdge ? y : y + height / 2;
    // A hand that comes from above stands between target and bubble.
    const besideHand = m_shou.scaleY < 0 ? m_shou.x - m_shou.width / 2 - halfWidth : beside;
    bubble.x = isAtEdge ? Math.max(besideHand, leftmost) : clamp(x + dx, leftmost, rightmost);
    const highest = fromTop(MARGIN) - halfHeight + 2 * halfHeight * EMPTY;
    bubble.y = Math.min(Math.max(y + dy, foot + MARGIN + halfHeight), highest);
  }

  /** Moves the hand when the player touches anything else, to show him where to touch. */
  private beckon() {
    this.m_shou.runAction(sequence(by(0.1, { y: 36 }), by(0.16, { y: -36 })));
  }
}
