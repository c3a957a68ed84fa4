import { AudioManager } from '~/common/audio/AudioManager';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import type { CMD_FISH } from '~/common/define/CMD_FISH';
import type { Received } from '~/common/net/commands';
import { openPrefab } from '~/common/ui/screens';
import type { Timer } from '~/engine/clock';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import type { Skeleton } from '~/engine/widgets/skeleton';
import { playOnce } from '../../effects/playOnce';
import { SeatGame } from '../../room/SeatGame';
import type { fish } from '../../world/fish';
import { BEAMS, Beam } from './Beam';
import { RedbagBomb } from './RedbagBomb';
import { SKILL_MODE } from './supplies';

/** Seconds that the player has for aiming. */
const AIM_TIME = 5;
/** The strength of the room's shakes while a beam fires, and also the seconds between them. */
const TREMBLE = 0.4;
/** Seconds between two reports of hits if the server doesn't say how many it expects. */
const PERIOD = 0.5;
/** The scale of the sparks on hit targets. There are four per second, so they must not hide the target. */
const SPARK = 0.4;

/**
 * The weapon from a supply crate. A slot machine shows its player which one it is. He drags his plane to aim, and lifts
 * the finger to fire. Then the server starts it on all clients, and his client reports the hits. The red-envelope bomb
 * explodes by itself.
 */
export class SkillExplode extends SeatGame {
  /** Shows how to aim, and the seconds left for it. */
  tip!: Node;
  tipLabel!: Label;
  /** The slot machine, and the dark background behind it. */
  slotNode!: Skeleton;
  slotBg!: Node;

  private skillMode: number = SKILL_MODE.LASER;
  private redbagCount = 0;
  private beam: Beam | null = null;
  /** The seconds left for aiming, or 0. */
  private aimTime = 0;
  private isTouched = false;
  private trembling?: Timer;

  private isFiring = false;
  /** Seconds between two reports of hits. */
  private period = 0;
  private elapsed = 0;
  private readonly hits = new Set<number>();

  init(skillMode: number, redbagCount: number) {
    this.skillMode = skillMode;
    this.redbagCount = redbagCount;
  }

  protected begin() {
    const { isOwn, slotNode, skillMode } = this;
    const isBomb = skillMode === SKILL_MODE.REDBAG_BOMB;
    this.tip.active = false;
    // A newer server may send a kind that this client doesn't know.
    if (!isBomb && !BEAMS[skillMode]) return this.end();
    this.pause({ steers: true });
    this.slotBg.active = isOwn;
    if (!isBomb) {
      this.receive('FireSupplyStatus', (status) => this.onStatus(status));
      this.receive('FireSupplyFinish', ({ score }) => (isOwn ? this.finish(score) : this.end()));
    }
    // For other players, the slot machine runs invisibly, so that the bomb explodes on all clients at the same time.
    slotNode.node.opacity = isOwn ? 255 : 0;
    slotNode.onComplete = () => {
      this.endDrawing();
      if (isBomb) this.launchBomb();
      else this.aim();
    };
    if (!isOwn && !isBomb) this.makeBeam();
    else slotNode.setAnimation(0, `idle${skillMode}`);
    if (isOwn) AudioManager.playEffect('audio/skill_select');
  }

  override update(dt: number) {
    if (this.aimTime > 0 && this.isAtTable) {
      this.aimTime -= dt;
      this.showTip();
      if (this.aimTime <= 0) this.fire();
    }
    if (!this.isFiring || !this.isOwn) return;
    this.elapsed += dt;
    if (this.elapsed < this.period) return;
    this.elapsed = 0;
    FishInfo.sendFireSupplyCatchPlane(this.chairID, [...this.hits]);
    this.hits.clear();
  }

  private endDrawing() {
    this.slotNode.node.active = this.slotBg.active = false;
  }

  // Aiming

  private aim() {
    this.makeBeam();
    this.aimTime = AIM_TIME;
    this.tip.active = true;
    const { firing } = this.room;
    firing.aim(this);
    this.atEnd(() => firing.aim());
  }

  private showTip() {
    const todo = this.isTouched ? '松开手指发射技能' : '选择发射位置';
    this.tipLabel.text = `${todo} (${Math.max(0, Math.floor(this.aimTime))}S)`;
  }

  charge() {
    if (this.isTouched) return;
    this.isTouched = true;
    this.beam?.charge();
  }

  fire() {
    // A finger that was lifted without a connection doesn't fire: the player aims again when he is back.
    if (!this.isAtTable) return;
    this.endAiming();
    this.ask(() => FishInfo.sendFireSupplyStatus());
  }

  private endAiming() {
    this.room.firing.aim();
    this.aimTime = 0;
    this.tip.active = false;
  }

  // Firing

  private makeBeam() {
    const { seat, room, skillMode, isOwn } = this;
    const beam = new Beam(BEAMS[skillMode]!, seat.cannon.fortObj, isOwn, (target) => this.hitPlane(target));
    this.beam = this.put(beam, room.touchLayer);
  }

  private onStatus({ status, lastTime, stoneNum }: Received<typeof CMD_FISH.FIRE_SUPPLY_CRATE_STATUS>) {
    const { seat, isOwn } = this;
    const { bottomLayer } = this.room;
    this.elapsed = 0;
    if (status) this.period = lastTime && stoneNum ? lastTime / stoneNum : PERIOD;
    this.trembling?.cancel();
    if (!status) {
      // The own weapon still waits for the message with its win.
      this.beam?.goOut(() => isOwn || this.end());
      return;
    }
    // The server may start it before the player has aimed.
    if (isOwn) this.endAiming();
    this.endDrawing();
    if (!this.beam) this.makeBeam();
    this.isFiring = true;
    this.beam!.fire();
    this.light(BEAMS[this.skillMode]!.color, () => ({ x: bottomLayer.toLocal(seat.cannon.toWorld()).x, y: 100 }));
    this.shake();
    this.trembling = this.schedule(() => this.shake(TREMBLE), TREMBLE);
  }

  private hitPlane(target: fish) {
    const { effectAnim2 } = this.room;
    const { x, y } = effectAnim2.toLocal(target.getFishPos());
    const spark = playOnce('effs/eff_1_16_ani/eff_1_16', 'eff_1_16_ani').setPosition(x, y);
    spark.scale = SPARK;
    effectAnim2.addChild(spark);
    if (this.isOwn) this.hits.add(target._fishID);
  }

  private launchBomb() {
    const bomb = new RedbagBomb();
    this.node.addChild(bomb, -1);
    if (!this.isOwn) bomb.opacity = 140;
    bomb.runFireMode(() => {
      this.shake();
      if (this.isOwn) this.finish(this.redbagCount);
      else this.end();
    });
  }

  private finish(won: number) {
    const { room, skillMode } = this;
    if (won > 0)
      room.banners.show(
        () =>
          openPrefab('SupplyRewardPrompt', room.superLayer, { before: (prompt) => prompt.initData(skillMode, won) })
            ?.node,
      );
    this.end();
  }
}
