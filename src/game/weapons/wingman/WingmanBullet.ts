/*
 * Gives the wingmen's shots their look, their report to the server and their reuse. A shot is
 * taken from the pool, loaded and sent off by `shootTo`, and goes back when it disappears.
 */
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import type { Point } from '~/engine/actions';
import { openNet } from '../../fire/net';
import { Projectile } from '../../fire/Projectile';
import type { player } from '../../seat/player';
import { DataCacheManager } from '../../world/DataCacheManager';
import type { fish } from '../../world/fish';

const SKIN = 'hall/skins/skin_5';
const SIZE = 1.5;
const LIGHT_SIZE = 0.4;
const RISING = 0xff8ae8;
const BOUNCED = 0x6ad8ff;

/** A wingman's shot. It bounces until it hits a target. */
export class WingmanBullet extends Projectile {
  constructor() {
    // The bullet's own scale also enlarges its light, so it is divided out first: 0.4 / 1.5 ≈
    // 0.27, and 0.27 × 1.5 ≈ 0.4.
    super(LIGHT_SIZE / SIZE);
    this.scale = SIZE;
  }

  /** Fires the bullet from one point of its layer towards another. */
  shootTo(shooter: player, from: Point, through: Point) {
    // A reused bullet may still have the colour of its last bounce, so each shot sets the first
    // one again.
    this.load(shooter, from, { picture: `${SKIN}/bullet_child`, net: `${SKIN}/skinsp_child`, color: RISING });
    this.flyThrough(through);
  }

  protected flash(target: fish) {
    target.setInAttack(this);
  }
  protected report({ _fishID }: fish) {
    if (this.myFire) FishInfo.sendWingmanCatch(this.shooter!.seat, [_fishID]);
  }
  protected override onBounce() {
    this.shine(BOUNCED);
    if (this.myFire) openNet('fishing/wingman/bounce', this);
  }
  protected override disappear() {
    // Returned to the pool last, because from then on the next shot may take it.
    super.disappear();
    wingmanBullets.put(this);
  }
}

export const wingmanBullets = DataCacheManager.createPool(() => new WingmanBullet());
