import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { GOODS_TYPE_LOCK } from '~/common/define/goods';
import { showTips } from '~/common/ui/screens';
import type { Point } from '~/engine/actions';
import { clamp } from '~/engine/clamp';
import { colliders } from '~/engine/colliders';
import type { Touch } from '~/engine/touch';
import { BESIDE, view } from '~/engine/view';
import { createEffect, GAMME_CLICK_EFFECT } from '../effects/createEffect';
import { RoomFeature } from '../room/RoomFeature';
import type { ownPlayer } from '../seat/ownPlayer';
import { BULLET_GROUP, FISH_GROUP } from '../world/PhysicsBody';
import { canBeLocked, cheackBigFishList } from './targets';

/** The limits for dragging the own plane. */
const LEFT = 60;
const RIGHT = view.width - 60;
/** The highest place of a plane. */
export const highestPlace = () => view.height - 280;

/**
 * A pressed mouse often leaves the picture in a wide window, and comes back. The plane can't follow it there, so that way
 * doesn't count: otherwise the plane would end far from the mouse.
 */
const insidePicture = (x: number) => clamp(x, -BESIDE, view.width + BESIDE);

/** A weapon that the fingers on the play field charge and fire. */
interface Trigger {
  charge(): void;
  fire(): void;
}

/**
 * Steers and fires the own plane. A finger anywhere on the play field does both: the plane moves with it and fires as
 * often as it can. In each frame, all planes cool down, the own one fires, and the aim lines follow their targets.
 */
export class Firing extends RoomFeature {
  /** True while a finger is held on the play field. */
  isFiring = false;
  private readonly fingers = new Set<number>();
  private trigger?: Trigger;

  override onLoad() {
    const { room, fingers } = this;
    colliders.meet(BULLET_GROUP, FISH_GROUP);
    // A finger that was held while the connection was lost fires again.
    this.bind(FishInfo, 'gameConfig', () => {
      this.isFiring = fingers.size > 0;
    });
    const letGo = ({ id }: Touch) => {
      fingers.delete(id);
      if (!fingers.size) this.isFiring = false;
    };
    room.touchLayer.touchListeners.push({
      late: true,
      start: (touch) => {
        this.lockAt(touch);
        this.touchFire(touch);
        fingers.add(touch.id);
        this.isFiring = true;
        this.trigger?.charge();
      },
      move: (touch) => this.drag(touch),
      end: (touch) => {
        letGo(touch);
        this.trigger?.fire();
      },
      cancel: letGo,
    });
  }

  /** Lets the player aim a weapon: a finger on the play field charges it, and lifting one fires it. */
  aim(trigger?: Trigger) {
    this.trigger = trigger;
    if (this.fingers.size) trigger?.charge();
  }

  /** Whether the own plane fires without a finger: because of a card or auto-fire, unless the player has stopped it. */
  get isAutomatic() {
    const { my, autoFire } = this.room;
    return autoFire.isFree && (autoFire.isAutoFire || (my?.cannon.isBoosted ?? false));
  }

  override update(dt: number) {
    const { players, my } = this.room;
    for (const seat of players) seat?.cannon.cannonUpdate(dt);
    if (my?.cannon.runs(GOODS_TYPE_LOCK)) this.keepTarget(my);
    if (this.isFiring || this.isAutomatic) this.fire();
    for (const seat of players) seat?.showAimLine();
  }

  /** The first shot of a touch is fired at once, even if the plane is still cooling down. */
  private touchFire(point: Point) {
    const { rotateLayer, skills } = this.room;
    const reason = skills.holds.find((hold) => hold.reason)?.reason;
    if (reason) return showTips(reason);
    const { x, y } = rotateLayer.toLocal(point);
    rotateLayer.addChild(createEffect(GAMME_CLICK_EFFECT).setPosition(x, y), 100);
    if (!this.isAutomatic) this.fire(true);
  }

  private fire(isForced = false) {
    const { my, skills, fishData } = this.room;
    if (!my || skills.isPaused || (my.cannon.isCooling && !isForced)) return;
    // With the lock card, the cannon waits for a target that it can hit, unless the sky is empty.
    if (my.lockFish || !my.cannon.runs(GOODS_TYPE_LOCK) || !fishData.length) my.fire(my.lockFish, isForced);
  }

  /** While the lock card runs, a tap locks the topmost target under it. */
  private lockAt(point: Point) {
    const { my, fishData } = this.room;
    if (!my?.cannon.runs(GOODS_TYPE_LOCK)) return;
    // Higher types fly above lower ones, and of one type the newest is on top.
    const target = cheackBigFishList([...fishData].reverse()).find((one) => one.contains(point));
    if (target) my.setLockFish(target);
  }

  /** While the lock card runs, the seat always has a target if there is one: its last one if possible. */
  private keepTarget(my: ownPlayer) {
    if (canBeLocked(my.lockFish)) return;
    const last = my.getLastLockFish();
    const target = canBeLocked(last) ? last : cheackBigFishList(this.room.fishData).find(canBeLocked);
    my.setLockFish(target ?? null);
    if (target) my.setLastLockFish(target);
  }

  /** The plane moves as far as the finger does, and doesn't jump to it. */
  private drag({ x, dx, dy }: Touch) {
    const { my, skills } = this.room;
    if (!my || !this.isFiring || skills.holds.some(({ steers }) => !steers)) return;
    const { cannon } = my;
    const y = cannon.landing?.live ? cannon.y : clamp(cannon.y + dy, 0, highestPlace());
    const sideways = insidePicture(x) - insidePicture(x - dx);
    cannon.setPosition(clamp(cannon.x + sideways, LEFT, RIGHT), y);
    this.room.seats.onSteered();
  }
}
