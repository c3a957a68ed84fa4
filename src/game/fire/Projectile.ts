import { sprite } from '~/common/widget/kit';
import { isReviewed } from '~/config/settings';
import { always, type Point } from '~/engine/actions';
import { log } from '~/engine/log';
import { Node } from '~/engine/node';
import { Sprite } from '~/engine/widgets/sprite';
import type { player } from '../seat/player';
import { fish } from '../world/fish';
import { OTHER_BULLET_TAG, THIS_BULLET_TAG } from '../world/fishTypes';
import { BULLET_GROUP, PhysicsBody } from '../world/PhysicsBody';
import { edgeAfterBounce, edgeAhead, headingOf } from './flight';
import { soundHit } from './hitSound';
import { openNet } from './net';
import { checkFishValid } from './targets';

/** Pixels per second. */
export const SPEED = 1650;
/** Seconds from the hit until the net opens, and from then until the shot has faded out. */
const NET_DELAY = 0.05;
const NET_TIME = 0.5;
const FADE_TIME = 0.2;
/** Pixels from the middle of the light's picture to its head. */
const LIGHT_HEAD = 270;

/** How a shot looks: its picture, the animation of its net, and the colour of its light. */
interface Looks {
  picture: string;
  net: string;
  color: number;
}

/**
 * A shot. It flies straight, bounces off the edges of the screen and opens its net on the first target that it hits.
 * Shots are pooled: the same object is fired many times.
 */
export abstract class Projectile extends Node {
  protected shooter: player | null = null;
  protected speed = SPEED;
  private readonly picture = this.addComponent(new Sprite());
  private readonly body = this.addComponent(new PhysicsBody(this, BULLET_GROUP));
  private readonly light: Node;
  private net = '';
  /** The target that it has hit, and the seconds since then. */
  private target: fish | null = null;
  private hitTime = 0;
  // The current straight part of its way, and the pixels left of it.
  private origin: Point = { x: 0, y: 0 };
  private goal: Point = { x: 0, y: 0 };
  private left = 0;

  constructor(lightSize: number) {
    super();
    const tail = { y: -lightSize * LIGHT_HEAD, scale: lightSize, angle: 180 };
    this.light = this.addChild(sprite('fishing/light/tail', tail).node);
    this.runAction(always((dt) => this.update(dt)));
  }

  /** Whether the own seat has fired it. */
  get myFire() {
    return this.shooter?.mainPlayer ?? false;
  }

  /** Prepares the shot for its next use, at a point of its layer. Call `flyThrough` afterwards. */
  protected load(shooter: player, from: Point, { picture, net, color }: Looks) {
    this.shooter = shooter;
    this.name = this.myFire ? THIS_BULLET_TAG : OTHER_BULLET_TAG;
    this.net = net;
    this.shine(color);
    this.target = null;
    this.hitTime = 0;
    this.body.enabled = true;
    this.opacity = 255;
    this.setPosition(from.x, from.y);
    if (this.picture.path === picture) return;
    this.picture.path = picture;
    this.body.createBoxCollider();
  }

  /** Other players' shots shine less. */
  protected shine(color: number) {
    this.light.color = color;
    this.light.opacity = this.myFire ? 230 : 110;
  }

  /** Only the first valid target counts. */
  onCollisionEnter(other: Node) {
    if (this.target || !(other instanceof fish) || !checkFishValid(other) || !this.canHit(other)) return;
    this.target = other;
    this.body.enabled = false;
    this.flash(other);
    if (this.myFire) soundHit();
  }

  protected canHit(_target: fish) {
    return true;
  }
  /** Shows the hit on the target. */
  protected abstract flash(target: fish): void;
  /** Reports the hit, if this client plays for the seat. The server decides whether the target is caught. */
  protected abstract report(target: fish): void;
  /** Runs when the shot has bounced off an edge. */
  protected onBounce?(): void;
  /** Ends the shot. While it waits in the pool, it must not keep the table's objects in memory. */
  protected disappear() {
    this.shooter = this.target = null;
  }

  private update(dt: number) {
    if (this.target) {
      const isOpen = this.hitTime >= NET_DELAY;
      this.hitTime += dt;
      if (!isOpen && this.hitTime >= NET_DELAY) this.catchFish(this.target);
      const left = NET_DELAY + NET_TIME - this.hitTime;
      if (left <= 0) return this.disappear();
      if (left < FADE_TIME) this.opacity = Math.min(this.opacity, (255 * left) / FADE_TIME);
    }
    if (this.hitTime < NET_DELAY) this.fly(dt);
  }

  protected fly(dt: number) {
    let way = this.speed * dt;
    while (way >= this.left) {
      way -= this.left;
      const next = edgeAfterBounce(this.origin, this.goal);
      if (!next) {
        log.debug('a bullet got stuck in a corner');
        return this.disappear();
      }
      this.head(this.goal, next);
      this.onBounce?.();
    }
    const share = way / this.left;
    this.left -= way;
    this.setPosition(this.x + (this.goal.x - this.x) * share, this.y + (this.goal.y - this.y) * share);
  }

  protected flyThrough(point: Point) {
    const from = { x: this.x, y: this.y };
    const goal = edgeAhead(from, point);
    if (goal) this.head(from, goal);
    else this.disappear();
  }

  private head(origin: Point, goal: Point) {
    this.origin = origin;
    this.goal = goal;
    this.left = Math.hypot(goal.x - origin.x, goal.y - origin.y);
    this.angle = -headingOf(origin, goal);
    this.setPosition(origin.x, origin.y);
  }

  private catchFish(target: fish) {
    this.report(target);
    if (isReviewed()) return;
    this.opacity = 0;
    openNet(this.net, this);
  }
}
