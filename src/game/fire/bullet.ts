import { AudioManager } from '~/common/audio/AudioManager';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { sprite } from '~/common/widget/kit';
import { isReviewed } from '~/config/settings';
import { always, type Point } from '~/engine/actions';
import { log } from '~/engine/log';
import { Node } from '~/engine/node';
import { Sprite } from '~/engine/widgets/sprite';
import type { player } from '../seat/player';
import { DataCacheManager } from '../world/DataCacheManager';
import { fish } from '../world/fish';
import { OTHER_BULLET_TAG, THIS_BULLET_TAG } from '../world/fishTypes';
import { BULLET_GROUP, PhysicsBody } from '../world/PhysicsBody';
import { edgeAfterBounce, edgeAhead, headingOf } from './flight';
import { openNet } from './net';
import { checkFishValid } from './targets';

/** Pixels a second; a bullet that follows a target is faster, also once it has lost it. */
const SPEED = 1650;
const FOLLOWING_SPEED = 1850;
/** Seconds between two looks at where the target has gone. */
const AIM_PERIOD = 0.1;
/** The net opens so long after the hit, and the bullet goes so long after that. */
const NET_DELAY = 0.05;
const NET_TIME = 0.5;
const FADE_TIME = 0.2;
/** From this multiple on a shot burns larger. */
const LARGE = 1000;

/** The light behind a shot, by skin. Its picture's head stands so far off its middle. */
const LIGHTS = [0x5cc8ff, 0x8dff7a, 0xff9ae8, 0xffa63e, 0xc88aff];
const LIGHT = { scale: 0.28, head: 270 };

export interface Shot {
  bulletID: number;
  cost: number;
  lockFish: fish | null;
}

/** One shot of any seat: it flies straight, bounces off the edges of the screen and opens its net on what it hits. */
export class bullet extends Node {
  private readonly picture = this.addComponent(new Sprite());
  private readonly body = this.addComponent(new PhysicsBody(this, BULLET_GROUP));
  private readonly light = this.addChild(
    sprite('fishing/light/tail', { y: -LIGHT.scale * LIGHT.head, scale: LIGHT.scale, angle: 180 }).node,
  );
  private shooter!: player;
  private id = 0;
  private lockFish: fish | null = null;
  private speed = SPEED;
  private aimIn = 0;
  /** What it hit, and the seconds since then. */
  private target: fish | null = null;
  private hitTime = 0;
  // The straight way from the last edge or turn to the next one.
  private origin: Point = { x: 0, y: 0 };
  private goal: Point = { x: 0, y: 0 };
  private left = 0;

  constructor() {
    super();
    this.runAction(always((dt) => this.update(dt)));
  }

  /** Of the own seat. */
  get myFire() {
    return this.shooter.mainPlayer;
  }

  /** Sends the bullet, which is in its layer, from a point of it through another one, or after a target. */
  shootTo(shooter: player, { bulletID, cost, lockFish }: Shot, from: Point, through: Point) {
    this.shooter = shooter;
    this.id = bulletID;
    this.name = this.myFire ? THIS_BULLET_TAG : OTHER_BULLET_TAG;
    this.load(`hall/skins/skin_${shooter.skin}/huoyan${cost >= LARGE ? 2 : 1}`);
    this.light.color = LIGHTS[shooter.skin - 1] ?? 0xffffff;
    this.light.opacity = this.myFire ? 230 : 110;
    this.lockFish = checkFishValid(lockFish) ? lockFish : null;
    this.speed = this.lockFish ? FOLLOWING_SPEED : SPEED;
    this.aimIn = AIM_PERIOD;
    this.target = null;
    this.hitTime = 0;
    this.body.enabled = true;
    this.opacity = 255;
    this.setPosition(from.x, from.y);
    this.flyThrough(this.lockFish ? this.placeOf(this.lockFish) : through);
  }

  /** Only the first contact that counts is one; a bullet after a target passes through all others. */
  onCollisionEnter(other: Node) {
    if (this.target || !(other instanceof fish) || !checkFishValid(other)) return;
    if (checkFishValid(this.lockFish) && other !== this.lockFish) return;
    this.target = other;
    this.body.enabled = false;
    other.setInAttack(this, this.myFire);
    if (this.myFire) AudioManager.playEffect('audio/hit');
  }

  private load(path: string) {
    if (this.picture.path === path) return;
    this.picture.path = path;
    this.body.createBoxCollider();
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

  private fly(dt: number) {
    this.aimIn -= dt;
    if (this.lockFish && this.aimIn <= 0) this.aim();
    // The target is exactly level with it: there is no way there.
    if (!this.parent) return;
    let way = this.speed * dt;
    for (; way >= this.left; way -= this.left) {
      const next = edgeAfterBounce(this.origin, this.goal);
      if (!next) {
        log.debug('a bullet got stuck in a corner');
        return this.disappear();
      }
      this.head(this.goal, next);
    }
    const share = way / this.left;
    this.left -= way;
    this.setPosition(this.x + (this.goal.x - this.x) * share, this.y + (this.goal.y - this.y) * share);
  }

  /** Turns to where the target is now. One that is gone lets the bullet fly on as it is. */
  private aim() {
    this.aimIn = AIM_PERIOD;
    if (checkFishValid(this.lockFish)) this.flyThrough(this.placeOf(this.lockFish));
    else this.lockFish = null;
  }

  private placeOf(target: fish) {
    return this.parent!.toLocal(target.getFishPos());
  }

  private flyThrough(point: Point) {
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

  /** The net opens. Its shooter's client says what is in it; the server, whether it is caught. */
  private catchFish(target: fish) {
    const { seat, userInfo, skin } = this.shooter;
    if (this.myFire || userInfo.isRobot) FishInfo.sendBigNetCatchFishRequest(seat, this.id, [target._fishID]);
    if (isReviewed()) return;
    this.opacity = 0;
    openNet(skin, this);
  }

  private disappear() {
    bullets.put(this);
    if (this.myFire) this.shooter.removeBullet();
  }
}

export const bullets = DataCacheManager.createPool(() => new bullet());
