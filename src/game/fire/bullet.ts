import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import type { Point } from '~/engine/actions';
import type { player } from '../seat/player';
import { DataCacheManager } from '../world/DataCacheManager';
import type { fish } from '../world/fish';
import { Projectile, SPEED } from './Projectile';
import { checkFishValid } from './targets';

/** A bullet that follows a target is faster, also once it has lost it. */
const FOLLOWING_SPEED = 1850;
/** Seconds between two looks at where the target has gone. */
const AIM_PERIOD = 0.1;
/** From this multiple on a shot burns larger. */
const LARGE = 1000;
/** The light behind a shot, by skin. */
const LIGHTS = [0x5cc8ff, 0x8dff7a, 0xff9ae8, 0xffa63e, 0xc88aff];
const LIGHT_SIZE = 0.28;

export interface Shot {
  bulletID: number;
  cost: number;
  lockFish: fish | null;
}

/** One shot of any seat. It may follow a target, and then passes through all others. */
class bullet extends Projectile {
  private id = 0;
  private lockFish: fish | null = null;
  private aimIn = 0;

  constructor() {
    super(LIGHT_SIZE);
  }

  /** Sends the bullet, which is in its layer, from a point of it through another one, or after a target. */
  shootTo(shooter: player, { bulletID, cost, lockFish }: Shot, from: Point, through: Point) {
    const skin = `hall/skins/skin_${shooter.skin}`;
    this.load(shooter, from, {
      picture: `${skin}/huoyan${cost >= LARGE ? 2 : 1}`,
      net: `${skin}/skinsp`,
      color: LIGHTS[shooter.skin - 1] ?? 0xffffff,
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
    // The target may be exactly level with it: there is no way there.
    if (this.parent) super.fly(dt);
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

  protected override disappear() {
    this.shooter?.removeBullet();
    this.lockFish = null;
    super.disappear();
    bullets.put(this);
  }
}

export const bullets = DataCacheManager.createPool(() => new bullet());
