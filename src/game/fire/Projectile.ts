import { AudioManager } from '~/common/audio/AudioManager';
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
import { openNet } from './net';
import { checkFishValid } from './targets';

/** Pixels a second. */
export const SPEED = 1650;
/** The net opens so long after the hit, and the shot goes so long after that. */
const NET_DELAY = 0.05;
const NET_TIME = 0.5;
const FADE_TIME = 0.2;
/** The picture of the light has its head so far off its middle. */
const LIGHT_HEAD = 270;

/** How a shot looks: its picture, the animation that is its net, and the colour of its light. */
interface Looks {
  picture: string;
  net: string;
  color: number;
}

/**
 * What planes fire: it flies straight, bounces off the edges of the screen and opens its net on the first target that it
 * hits. It is used again and again.
 */
export abstract class Projectile extends Node {
  protected shooter: player | null = null;
  protected speed = SPEED;
  private readonly picture = this.addComponent(new Sprite());
  private readonly body = this.addComponent(new PhysicsBody(this, BULLET_GROUP));
  private readonly light: Node;
  private net = '';
  /** What it hit, and the seconds since then. */
  private target: fish | null = null;
  private hitTime = 0;
  // The straight way from the last edge or turn to the next one.
  private origin: Point = { x: 0, y: 0 };
  private goal: Point = { x: 0, y: 0 };
  private left = 0;

  constructor(lightSize: number) {
    super();
    const tail = { y: -lightSize * LIGHT_HEAD, scale: lightSize, angle: 180 };
    this.light = this.addChild(sprite('fishing/light/tail', tail).node);
    this.runAction(always((dt) => this.update(dt)));
  }

  /** Of the own seat. */
  get myFire() {
    return this.shooter?.mainPlayer ?? false;
  }

  /** Begins anew at a point of its layer; `flyThrough` then sends it off. */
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

  /** Others' shots shine less. */
  protected shine(color: number) {
    this.light.color = color;
    this.light.opacity = this.myFire ? 230 : 110;
  }

  /** Only the first contact that counts is one. */
  onCollisionEnter(other: Node) {
    if (this.target || !(other instanceof fish) || !checkFishValid(other) || !this.canHit(other)) return;
    this.target = other;
    this.body.enabled = false;
    this.flash(other);
    if (this.myFire) AudioManager.playEffect('audio/hit');
  }

  protected canHit(_target: fish) {
    return true;
  }
  /** Shows on the target that it is hit. */
  protected abstract flash(target: fish): void;
  /** The net opens. Its shooter's client says what is in it; the server, whether it is caught. */
  protected abstract report(target: fish): void;
  /** It has turned at an edge of the screen. */
  protected onBounce?(): void;
  /** It is done. While it waits for its next use it keeps nothing of the table. */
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
    for (; way >= this.left; way -= this.left) {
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
