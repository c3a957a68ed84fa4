import { AudioManager } from '~/common/audio/AudioManager';
import type { CMD_FISH } from '~/common/define/CMD_FISH';
import type { Received } from '~/common/net/commands';
import { clamp } from '~/engine/clamp';
import { view } from '~/engine/view';
import type { Skeleton } from '~/engine/widgets/skeleton';
import { isOnScreen, UPRIGHT } from '../../fire/flight';
import { SeatGame } from '../../room/SeatGame';
import { wingmanBullets } from './WingmanBullet';

/** The wingmen's distances from the plane: both fly above it, one on each side. */
const ABOVE = 380;
const ASIDE = 198;
/** The least distance from the middle of the two to the edges of the screen. */
const EDGE = ASIDE + 40;
/** Seconds to catch up with the plane. */
const FOLLOW_TIME = 0.1;
/** Pixels from a wingman to where its bullets start, or `NEAR` where that would be off the screen. */
const MUZZLE = 70;
const NEAR = 3;
const DRIFT = Math.tan((UPRIGHT * Math.PI) / 180);

const GLOW = 0xff5ad0;

/** Two wingmen. They appear beside a seat's plane, fire until they have no bullets left, and fly away. */
export class Wingman extends SeatGame {
  left!: Skeleton;
  right!: Skeleton;
  private isFiring = false;
  /** The bullets that each of them has left. */
  private buletCount = 0;
  /** Seconds between two shots, and until the next one. */
  private cdTime = 0;
  private lastFireTime = 0;

  initData({ lastTime, bulletNum }: Received<typeof CMD_FISH.WINGMAN_STATUS>) {
    const bulletRate = Math.ceil(bulletNum / 2);
    this.buletCount = bulletRate * lastTime;
    this.cdTime = this.lastFireTime = bulletRate && 1 / bulletRate;
  }

  protected begin() {
    const { node, left, isOwn, room } = this;
    this.expect(this.buletCount * this.cdTime, Number.POSITIVE_INFINITY);
    // After a sleep, the win may be paid while they still have bullets.
    this.receive('WingmanFinishInfo', () => {
      this.buletCount = 0;
    });
    this.flyToPlane(FOLLOW_TIME);
    if (!isOwn) node.opacity = 140;
    this.light(GLOW, () => room.bottomLayer.toLocal(node.toWorld()));
    this.play('in');
    left.onComplete = (clip) => {
      if (clip === 'in_l') this.isFiring = true;
      if (clip === 'out_l') this.end();
    };
  }

  override update(dt: number) {
    this.flyToPlane(dt);
    if (!this.isFiring) return;
    this.lastFireTime -= dt;
    if (this.lastFireTime <= 0) this.fire();
  }

  private play(clip: 'in' | 'out') {
    const { left, right } = this;
    left.setAnimation(0, `${clip}_l`);
    right.setAnimation(0, `${clip}_r`);
    if (clip === 'out') return;
    left.addAnimation(0, 'idle_l', true);
    right.addAnimation(0, 'idle_r', true);
  }

  private flyToPlane(dt: number) {
    const { node, seat } = this;
    const share = Math.min(1, dt / FOLLOW_TIME);
    const { cannon } = seat;
    // Off the screen, one of them could hit nothing.
    const x = clamp(cannon.x, EDGE, view.width - EDGE);
    node.setPosition(node.x + (x - node.x) * share, node.y + (cannon.y + ABOVE - node.y) * share);
  }

  private fire() {
    if (this.buletCount <= 0) {
      this.isFiring = false;
      this.play('out');
      return;
    }
    // A late frame shortens the next pause, so that the last shot is fired in time. Shots that a hidden page has missed
    // are left out.
    const due = 1 + Math.floor(-this.lastFireTime / this.cdTime);
    this.buletCount -= due;
    this.lastFireTime += due * this.cdTime;
    for (const side of [-ASIDE, ASIDE]) this.shoot(side);
    if (this.isOwn) AudioManager.playEffect('audio/shoot');
  }

  private shoot(side: number) {
    const { bulletLayer } = this.room;
    const { x, y } = bulletLayer.toLocal(this.node.toWorld({ x: side, y: 0 }));
    const ahead = (distance: number) => ({ x: x + DRIFT * distance, y: y + distance });
    const muzzle = isOnScreen(ahead(MUZZLE)) ? MUZZLE : NEAR;
    const bullet = wingmanBullets.take();
    bulletLayer.addChild(bullet);
    bullet.shootTo(this.seat, ahead(muzzle), ahead(1.2 * muzzle));
  }
}
