import { FRAME } from '~/common/define/frame';
import { FishType } from '~/common/define/targets';
import { between } from '~/common/tool/random';
import { label, sprite } from '~/common/widget/kit';
import { performWithDelay } from '~/common/widget/nodeTimers';
import { POP_LAYER_ZORDER } from '~/config/state';
import { always, bezierTo, call, type Point, sequence, to, together } from '~/engine/actions';
import { clamp } from '~/engine/clamp';
import { Node } from '~/engine/node';
import { view } from '~/engine/view';
import { Skeleton } from '~/engine/widgets/skeleton';
import { dropRedpacket } from '../effects/drops';
import { playOnce } from '../effects/playOnce';
import { showDeath } from './fishDeath';
import { isAnnounced, isBomb, targetPicture } from './fishTypes';
import type { Way } from './LineFish';
import { FISH_GROUP, PhysicsBody } from './PhysicsBody';
import type { RoomController } from './RoomController';

const WHITE = 0xffffff;
/** The colour of a target for a moment after a hit. */
const HIT = 0xff8383;
const HIT_SIZE = 1.06;
const HIT_TIME = 0.05;
const BADGE_TIME = 0.5;

/** Targets this wide lean into curves: by a share of the turn in degrees a second, up to a maximum. */
const LEANS_FROM = 170;
const LEAN = 0.3;
const MOST_LEAN = 14;

/** Seconds after which a destroyed target is removed, even if an animation is still running. */
const LONGEST_DEATH = 2;

/** Where bullets aim and coins start, in pixels to the right of the middle. */
const OFFSETS: Record<number, number> = {
  9: 15,
  14: 20,
  15: 40,
  16: 40,
  17: 40,
  18: 50,
  19: 40,
  22: 20,
  23: 40,
  24: 40,
  27: 55,
};

/** Colliders that differ from the picture: width, height and vertical offset. */
const BODIES: Record<number, (target: fish) => [width: number, height: number, y?: number]> = {
  [FishType.FISH_NORMAL_TYPEMAX]: () => [500, 340],
  [FishType.FISH_WORLDBOSS]: () => [420, 300],
  [FishType.FISH_FENGHUANG]: () => [450, 340, -10],
  [FishType.FISH_MONKEY]: ({ width, height }) => [0.6 * width, 0.6 * height],
  [FishType.FISH_METEOR]: ({ width, height }) => [0.5 * width, 0.7 * height],
  [FishType.FISH_CAISHEN]: () => [500, 500],
};

/** The bullet that hit a target. Only the own seat's bullets show the target's level. */
type Hitter = { myFire?: boolean } | null | undefined;

/** A target: an enemy plane that flies across the screen. */
export class fish extends Node {
  /** The id from the server. */
  _fishID = 0;
  isKilled = false;
  private readonly skeleton: Skeleton;
  private readonly body: PhysicsBody;
  /** Its level, shown above it while the own seat hits it. Created on first use. */
  private badge: Node | null = null;
  private hitTime = 0;
  private badgeTime = 0;
  private frozenTime = 0;
  /** How far it leans into its curve, in degrees. */
  private lean = 0;
  /** Seconds until the next check whether a special target is close enough to be announced. */
  private lookout: number;

  constructor(
    private readonly room: RoomController,
    readonly _fishType: number,
    readonly multiple: number,
    private readonly way: Way,
    private readonly turns = true,
  ) {
    super('fish');
    this.skeleton = this.addComponent(new Skeleton(targetPicture(_fishType)));
    this.skeleton.setAnimation(0, 'fly', true);
    this.body = this.addComponent(new PhysicsBody(this, FISH_GROUP));
    const [width, height, raised] = BODIES[_fishType]?.(this) ?? [this.width, this.height, 0];
    this.body.createBoxCollider(width, height, 0, raised);
    this.lookout = isAnnounced(_fishType) ? 1 : Number.POSITIVE_INFINITY;
    this.runAction(always((dt) => this.update(dt)));
    this.place();
  }

  /** Adds the target to the room. Higher types fly above lower ones. */
  enter(fishID: number) {
    this._fishID = fishID;
    this.room.fishData.push(this);
    this.room.fishLayer.addChild(this, this._fishType - 1);
  }

  // State

  get _isFrozen() {
    return this.frozenTime > 0;
  }
  /** In world space. */
  getFishPos(): Point {
    return this.toWorld({ x: OFFSETS[this._fishType] ?? 1, y: 0 });
  }
  /** Whether it lives and is at least partly on the screen. */
  isFishValid() {
    if (this.isKilled) return false;
    const { x, y, width, height } = this.worldBox();
    return x <= view.width && y <= view.height && x + width >= 0 && y + height >= 0;
  }
  /** Whether its middle is outside the screen. */
  isFishOutScreen() {
    return this.isKilled || Math.abs(this.x) > view.width / 2 || Math.abs(this.y) > view.height / 2;
  }

  // Hits and freezes

  /** `isSelf` is true for all hits of the own seat: they send a spark to the red-envelope bar. */
  setInAttack(hitter: Hitter, isSelf = false) {
    if (!this.isFishValid()) return;
    // A running flash isn't restarted. Otherwise a target under steady fire would stay red.
    if (this.hitTime <= 0) this.hitTime = HIT_TIME;
    this.badgeTime = hitter?.myFire ? BADGE_TIME : 0;
    if (isSelf) this.createRedpacket();
    if (this._fishType !== FishType.FISH_MONEYTREE) return;
    this.skeleton.setAnimation(0, 'hurt');
    this.skeleton.addAnimation(0, 'fly', true);
  }

  /** Stops it for this many seconds from now. */
  frozen(seconds: number) {
    this.frozenTime = seconds;
  }

  // Ends

  /** Destroys it. `kind` and `score` are those of the server's message; a target killed by a bomb has neither. */
  killFish(isOwn: boolean, chair: number, kind?: number, score = 0) {
    if (this.isKilled) return;
    this.fishDeadRemoveData();
    this.color = WHITE;
    this.skeleton.setAnimation(0, 'die');
    const burst = playOnce('effs/eff_1_16_ani/eff_1_16', 'eff_1_16_ani', () => {
      // A bomb's effect must still be seen.
      if (!isBomb(this._fishType)) this.fishDead();
    });
    burst.scale = clamp(this.width / 200, 0.7, 2);
    this.addChild(burst, 1);
    performWithDelay(this, () => this.fishDead(), LONGEST_DEATH);
    showDeath(this, this.room, { isOwn, chair, kind, score });
  }

  /** Flies off the screen quickly, to make room for a formation. */
  quickGoOut() {
    if (this.isKilled) return;
    this.fishDeadRemoveData();
    const { x, y, height } = this;
    const end = { x: x + between(-400, 399), y: y > view.height / 2 ? view.height + height + 100 : -height - 100 };
    const bend = { x: x + (end.x - x) / 3, y: y + (end.y - y) / 3 };
    this.runAction(
      sequence(
        together(bezierTo(0.8, bend, bend, end), to(0.8, { opacity: 0 })),
        call(() => this.fishDead()),
      ),
    );
  }

  /** Takes it out of play: nothing can hit or count it any more. */
  fishDeadRemoveData() {
    this.isKilled = true;
    this.body.enabled = false;
    this.badge?.destroy();
    const { fishData } = this.room;
    const at = fishData.indexOf(this);
    if (at >= 0) fishData.splice(at, 1);
  }

  /** Removes it. */
  fishDead() {
    this.fishDeadRemoveData();
    this.destroy();
  }

  /** Also called when the room removes all targets. */
  protected override onDestroy() {
    this.fishDeadRemoveData();
  }

  private update(dt: number) {
    if (this.isKilled) return;
    // After a long step, as after a sleep, a freeze may end and leave time to fly.
    const flown = Math.max(0, dt - this.frozenTime);
    this.frozenTime -= dt - flown;
    if (flown) {
      const { angle } = this.way;
      this.way.advance(flown);
      if (this.width >= LEANS_FROM) this.leanBy(this.way.angle - angle, flown);
      this.place();
      this.announce(flown);
      if (this.way.hasEnded) return this.fishDead();
    }
    const isHit = this.hitTime > 0;
    this.color = isHit ? HIT : WHITE;
    this.scale = isHit ? HIT_SIZE : 1;
    this.scaleX *= 1 - Math.abs(this.lean) / 100;
    this.hitTime -= dt;
    this.showBadge(dt);
  }

  private place() {
    // Every screen shows the whole frame.
    this.setPosition(this.way.x, (this.way.y * view.height) / FRAME.height);
    // The pictures point down the screen.
    if (this.turns) this.angle = 180 - this.way.angle - this.lean;
  }

  /** Seen from above, a plane in a curve is narrower, and its nose points into the curve. */
  private leanBy(turned: number, dt: number) {
    const turn = ((turned + 540) % 360) - 180;
    const goal = this.turns && dt ? clamp((LEAN * turn) / dt, -MOST_LEAN, MOST_LEAN) : 0;
    this.lean += (goal - this.lean) * Math.min(1, 3 * dt);
  }

  private announce(dt: number) {
    this.lookout -= dt;
    if (this.lookout > 0) return;
    this.lookout = 1;
    if (this.y >= view.height / 2 + 200) return;
    this.lookout = Number.POSITIVE_INFINITY;
    this.room.showSpecialPlaneAppear(this._fishType, '???');
  }

  private showBadge(dt: number) {
    const isShown = this.badgeTime > 0;
    this.badgeTime -= dt;
    if (isShown) this.badge ??= this.room.fishLayer.addChild(this.createBadge(), this._fishType);
    if (!this.badge) return;
    this.badge.active = isShown;
    this.badge.setPosition(this.x, this.y + this.height / 2 + 20);
  }

  private createBadge() {
    const level = this._fishType > FishType.FISH_10 ? '???' : this.multiple;
    const badge = sprite('feiji/game/seat/lv').node;
    const style = { size: 25, bold: true, color: WHITE, outline: { width: 5, color: 0x5a0f5e } };
    badge.addChild(label(`Lv.${level}`, style, { y: 2 }).node);
    return badge;
  }

  private createRedpacket() {
    const { my, roomIndex, hongbao_bg, coinLayer } = this.room;
    if (!my) return;
    const from = coinLayer.toLocal(this.getFishPos());
    const bar = coinLayer.toLocal(hongbao_bg.toWorld());
    coinLayer.addChild(dropRedpacket(roomIndex, my.cur_zi_dan_cost, from, bar), POP_LAYER_ZORDER);
  }
}
