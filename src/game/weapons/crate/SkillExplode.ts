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

/** Seconds that the owner has for aiming. */
const AIM_TIME = 5;
/** While a beam burns, the room trembles. */
const TREMBLE = 0.4;
const SPARK = 0.4;

/**
 * The weapon of a supply crate. Its owner sees it drawn, drags the plane to where it shall work, and lets go; the server
 * then has it fire at every client, and hears from the owner's what it hits. The red-envelope bomb needs none of that.
 */
export class SkillExplode extends SeatGame {
  /** How to aim, and how long. */
  tip!: Node;
  tipLabel!: Label;
  /** The drawing of the weapon, on its backdrop. */
  slotNode!: Skeleton;
  slotBg!: Node;

  private skillMode: number = SKILL_MODE.LASER;
  private redbagCount = 0;
  private beam: Beam | null = null;
  /** What is left for aiming, while that lasts. */
  private aimTime = 0;
  private isTouched = false;
  private trembling?: Timer;

  private isFiring = false;
  /** Seconds from one report of hits to the next. */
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
    // A weapon that nobody here knows can't be fired.
    if (!isBomb && !BEAMS[skillMode]) return this.end();
    this.pause({ steers: true });
    this.slotBg.active = isOwn;
    if (!isBomb) {
      this.hear('FireSupplyStatus', (told) => this.onStatus(told));
      this.hear('FireSupplyFinish', ({ score }) => (isOwn ? this.finish(score) : this.end()));
    }
    // The others' bomb comes when the owner's does: it waits for the same drawing, unseen.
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
    if (this.aimTime > 0) {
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
    this.period = lastTime / (stoneNum || 1);
    this.trembling?.cancel();
    if (!status) {
      // The owner still waits for what it has won.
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
    // Four a second on each target: they must not hide it.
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
