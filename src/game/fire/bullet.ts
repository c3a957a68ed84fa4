import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { skinFolder } from '~/common/widget/assets';
import type { Point } from '~/engine/actions';
import type { player } from '../seat/player';
import { DataCacheManager } from '../world/DataCacheManager';
import type { fish } from '../world/fish';
import { Projectile, SPEED } from './Projectile';
import { checkFishValid } from './targets';

/** Pixels per second of a bullet that follows a target. It keeps this speed if the target is gone. */
const FOLLOWING_SPEED = 1850;
/** Seconds after which the bullet turns towards its target again. */
const AIM_PERIOD = 0.1;
/** From this multiple on, a shot has a larger flame. */
const LARGE = 1000;
/** The colour of a shot's light for each skin. */
const LIGHTS = [0x5cc8ff, 0x8dff7a, 0xff9ae8, 0xffa63e, 0xc88aff];
const LIGHT_SIZE = 0.28;

export interface Shot {
  bulletID: number;
  cost: number;
  lockFish: fish | null;
}

/** A bullet of any seat. If it follows a target, it passes through all others. */
class bullet extends Projectile {
  private id = 0;
  private lockFish: fish | null = null;
  private aimIn = 0;

  constructor() {
    super(LIGHT_SIZE);
  }

  /** Fires the bullet from one point of its layer towards another, or towards its target. */
  shootTo(shooter: player, { bulletID, cost, lockFish }: Shot, from: Point, through: Point) {
    const skin = skinFolder(shooter.skin);
    this.load(shooter, from, {
      picture: `${skin}/huoyan${cost >= LARGE ? 2 : 1}`,
      net: `${skin}/skinsp`,
      color: LIGHTS[shooter.skin - 1] ?? LIGHTS[0]!,
    });
    this.id = bulletID;
    this.lockFish = checkFishValid(lockFish) ? lockFish : null;
    this.speed = this.lockFish ? FOLLOWING_SPEED : SPEED;
    this.aimIn = AIM_PERIOD;
    this.flyThrough(this.lockFish ? this.placeOf(this.lockFish) : through);
  }

  protected override canHit(target: fish) {
    return target === this.lockFish || !checkFishValid(this.lockFish);
  }
  protected flash(target: fish) {
    target.setInAttack(this, this.myFire);
  }
  protected report({ _fishID }: fish) {
    const { seat, userInfo } = this.shooter!;
    if (this.myFire || userInfo.isRobot) FishInfo.sendBigNetCatchFishRequest(seat, this.id, [_fishID]);
  }

  protected override fly(dt: number) {
    this.aimIn -= dt;
    if (this.lockFish && this.aimIn <= 0) this.aim();
    // The bullet disappears if its target is exactly level with it.
    if (this.parent) super.fly(dt);
  }

  /** Turns towards the target. If the target is gone, the bullet flies straight on. */
  private aim() {
    this.aimIn = AIM_PERIOD;
    if (checkFishValid(this.lockFish)) this.flyThrough(this.placeOf(this.lockFish));
    else this.lockFish = null;
  }

  private placeOf(target: fish) {
    return this.parent!.toLocal(target.getFishPos());
  }

  protected override disappear() {
    this.shooter?.removeBullet();
    this.lockFish = null;
    super.disappear();
    bullets.put(this);
  }
}

export const bullets = DataCacheManager.createPool(() => new bullet());
