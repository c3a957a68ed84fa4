import { FishInfo, LOCAK_FISH, RAPIDLY_SKILL } from '~/common/datamodel/fish/FishInfo';
import { GOODS_TYPE_COIN } from '~/common/define/goods';
import { FishType } from '~/common/define/targets';
import { HallConnection } from '~/common/net/connections';
import { between, pick } from '~/common/tool/random';
import type { Timer } from '~/engine/clock';
import { Component } from '~/engine/component';
import type { gameLayer } from '../gameLayer';
import type { player } from '../seat/player';
import type { fish } from '../world/fish';
import { canAim, LARGE_FROM, selectAttackFish } from './aim';
import { burstFor, draw, happens, type RobotFireInfo } from './behaviour';
import type { RobotManager } from './RobotManager';
import { chooseMultiple } from './stakes';

const FRAME = 1 / 60;
const REST_TIME = 3;
/** Seconds between two shots while a skill runs. */
const INTERVAL = 0.15;
const RAPID_INTERVAL = 0.1;
/** Seconds that a skill runs at least. */
const SKILL_SMALL_TIME = 20;

/** Types that are worth a skill. */
const BIG = [19, 20, 21, 22, 23, 27, 28, 29];
const isBig = ({ _fishType }: fish) => BIG.includes(_fishType);
/** All robots fire at these, even together. */
const WORLD_BOSSES: number[] = [FishType.FISH_WORLDBOSS, FishType.FISH_WORLD_TIMER_BOSS];

/** After winning this many coins, a robot also fires rapidly at many small targets. By the room's index. */
const GREAT_WINS: Record<number, number> = { 1: 10_000_000, 2: 50_000_000, 3: 100_000_000 };
const CROWD = 40;

/** The kind of bullet changes at these multiples. */
const KINDS = [0, 10_000, 100_000];

/**
 * Plays the seat of a robot for the server: chooses targets, multiples and pauses, and sends its shots and skills, as a
 * person's client does. Its shots are shown when the server sends them back, like those of any other seat.
 */
export class robotItem extends Component {
  isLocking = false;
  isRapid = false;

  private isResting = false;
  /** It changes what it does as soon as the current target is gone. */
  private isChangeDue = false;
  private nextChange?: Timer;
  /** Seconds until it may fire again. */
  private pause = 0;
  /** The remaining pauses of the burst. */
  private burst: number[] = [];
  private bulletID = 1;
  private multiple?: number;

  private target: fish | null = null;
  /** The target of the running skill. */
  private skillTarget: fish | null = null;
  private lockFish: fish | null = null;

  private lockTime = 0;
  private rapidTime = 0;
  /** Seconds until rapid fire is possible again. */
  private rapidWait: number;
  /** It fires rapidly after winning or losing this many times its multiple. */
  private rapidFrom: number;
  /** The coins from which wins and losses are measured. */
  private referenceScore: number;
  /** The angle of its shots while there is no target. */
  private idleAngle: number | null = null;
  /** Robots that join together with the player fire at once, even into an empty sky. */
  private isOpening: boolean;

  constructor(
    private readonly manager: RobotManager,
    private readonly room: gameLayer,
    private readonly seat: player,
    private readonly how: RobotFireInfo,
    /** Seconds until its first shot; 0 for robots that were at the table first. */
    private readonly fireDelayTime: number,
  ) {
    super();
    this.isOpening = fireDelayTime === 0;
    this.rapidWait = this.drawSkillTime();
    this.rapidFrom = draw(how.fastSkillrandomNum);
    this.referenceScore = seat.score;
  }

  override onLoad() {
    this.setBulletMultiple();
    this.changeIn(0.01);
    this.enabled = false;
    this.scheduleOnce(
      () => {
        this.enabled = true;
      },
      this.fireDelayTime || between(1, 100) / 100,
    );
    if (this.isOpening)
      this.scheduleOnce(
        () => {
          this.isOpening = false;
        },
        between(5, 12),
      );
  }

  override update(dt: number) {
    if (this.pause > 0) this.pause -= dt;
    if (this.isRapid) this.rapidTime += dt;
    else this.rapidWait -= dt;
    if (this.isLocking) this.lockTime += dt;
    // It doesn't fire during a weapon or game of its own.
    if (this.pause <= 0 && HallConnection.isConnected() && !this.room.games.isPlaying(this.seat)) this.startFire();
  }

  // What it does: it rests, locks a target, or fires freely

  private changeIn(seconds: number, mayLock = true) {
    this.nextChange?.cancel();
    this.nextChange = this.scheduleOnce(() => this.selectAttackType(mayLock), seconds);
  }

  private selectAttackType(mayLock: boolean) {
    const { how, seat } = this;
    if (this.isLocking && this.skillTarget) {
      this.isChangeDue = true;
      this.changeIn(FRAME);
      return;
    }
    const drawn = between(1, 100);
    this.isResting = drawn <= how.restProbability;
    if (this.isResting) {
      this.pause = REST_TIME;
      this.changeIn(REST_TIME);
      if (happens(how.changeFortMultipleProbability)) this.setBulletMultiple();
      return;
    }
    const wantsLock = mayLock && !this.isLocking && drawn <= how.restProbability + how.locakFishAttackProbability;
    const targets = wantsLock ? this.validTargets : [];
    if (targets.length && !this.manager.isCrowded(this, 'isLocking') && seat.score > 100 * (this.multiple ?? 0)) {
      this.target = pick(targets);
      this.setLocking(true);
      this.changeIn(this.drawSkillTime());
    } else this.changeIn(60 * how.normalAttackTime + draw(how.normalAttackTimeRange));
  }

  private setLocking(isOn: boolean) {
    this.isLocking = isOn;
    this.lockTime = 0;
    if (!isOn) this.lockFish = null;
    FishInfo.sendSkillStatusRequest(this.seat.seat, LOCAK_FISH, Number(isOn));
  }

  private setRapid(isOn: boolean) {
    this.isRapid = isOn;
    this.rapidTime = 0;
    if (!isOn) {
      this.rapidWait = this.drawSkillTime();
      this.referenceScore = this.seat.score;
    }
    FishInfo.sendSkillStatusRequest(this.seat.seat, RAPIDLY_SKILL, Number(isOn));
  }

  private drawSkillTime() {
    return this.how.skillAttackBaseTime + draw(this.how.skillAttackBaseTimeRange);
  }

  // One decision, which may end with a shot

  private startFire() {
    const { room, how } = this;
    const isEmpty = !room.fishData.length;
    if (this.isResting || (isEmpty && !this.isOpening)) return;
    const isLost = !canAim(this.seat, this.target);
    if (isLost && this.isChangeDue) {
      this.isChangeDue = false;
      this.pause = 1 + between(2, 11) / 10;
      this.setLocking(false);
      this.selectAttackType(false);
      return;
    }
    const isNew = isLost || (!this.burst.length && happens(35));
    if (isNew) this.target = this.nextTarget();
    const { target } = this;
    if (!this.burst.length) this.burst = burstFor((target?._fishType ?? 0) > LARGE_FROM, how);
    if (!this.isLocking || !target || !isNew) this.pause = this.burst.pop()!;
    else this.pause = isBig(target) ? this.burst.at(-1)! : 0.8 + between(3, 12) / 10;

    if (this.isOpening || isEmpty) this.fire(this.noFishGetAttackRotation());
    else if (target) {
      const isDistracted = this.changeSkills(target, isNew);
      // A new target is shot at the next time.
      if (!isNew && !isDistracted) this.fire(this.seat.getFishAngle(target));
    } else if (room.isCreateMatrix && happens(49)) this.pause = between(1, 2);
  }

  private nextTarget(): fish | null {
    const { skillTarget, isLocking, isRapid, target } = this;
    const hasSkillTarget = canAim(this.seat, skillTarget);
    if (!isLocking) return isRapid && hasSkillTarget ? skillTarget : this.cheackAttackFish();
    const targets = this.validTargets;
    if (!hasSkillTarget) return pick(targets) ?? this.cheackAttackFish();
    if (targets.length < 2) return skillTarget;
    if (happens(this.how.changeAttackFishProbability)) return pick(targets);
    return canAim(this.seat, target) ? target : skillTarget;
  }

  /** The target that the robot would choose now. A single one is often left to the other robots. */
  private cheackAttackFish(): fish | null {
    const { fishData } = this.room;
    const target = selectAttackFish(this.seat, this.validTargets);
    const isShared = fishData.length < 2 && this.manager.getRobotCount() > 1;
    if (!target || !isShared || WORLD_BOSSES.includes(target._fishType) || !happens(55)) return target;
    this.pause = between(1, 5);
    return null;
  }

  private get validTargets() {
    return this.room.fishData.filter((target) => canAim(this.seat, target));
  }

  /** Starts and stops locking and rapid fire. Returns whether that took time, so that no shot follows. */
  private changeSkills(target: fish, isNew: boolean): boolean {
    const favourite = this.cheackAttackFish();
    const isElsewhere = this.skillTarget !== null && this.skillTarget !== target;
    const type = target._fishType;
    let isDistracted = false;
    if (this.isLocking && isElsewhere) {
      isDistracted = this.stops(this.lockTime, isBig(target) ? 30 : type > LARGE_FROM ? 35 : 50);
      if (isDistracted) {
        this.changeIn(FRAME, false);
        this.isChangeDue = true;
        this.setLocking(false);
      }
    }
    const chance = this.isRapid ? 0 : this.chanceOfRapid(target, favourite);
    if (chance) {
      isDistracted = this.uses(chance);
      if (isDistracted) {
        this.rapidFrom = draw(this.how.fastSkillrandomNum);
        this.setRapid(true);
      }
    }
    if (this.isRapid && isElsewhere) {
      const isCrowd = this.room.fishData.length > CROWD + 5;
      isDistracted = this.stops(this.rapidTime, isBig(target) ? 20 : type > LARGE_FROM + 1 ? 40 : isCrowd ? 25 : 50);
      if (isDistracted) this.setRapid(false);
    }
    if (this.isLocking || this.isRapid) {
      if (!this.isLocking || !isNew) this.pause = this.isRapid ? RAPID_INTERVAL : INTERVAL;
      this.skillTarget = target;
      if (this.isLocking) this.lockFish = target;
    }
    return isDistracted;
  }

  /** The probability in percent; 0 if there is no reason for rapid fire. */
  private chanceOfRapid(target: fish, favourite: fish | null): number {
    const { room, seat, multiple = 0 } = this;
    const { length } = room.fishData;
    if (this.manager.isCrowded(this, 'isRapid')) return 0;
    const won = seat.score - this.referenceScore;
    if (!isBig(target)) {
      const isGreat = won > (GREAT_WINS[room.roomIndex] ?? Number.POSITIVE_INFINITY);
      return isGreat && length > CROWD && !room.isCreateMatrix ? 30 : 0;
    }
    if (this.isLocking) return length >= 10 && this.validTargets.length > 1 ? (favourite === target ? 5 : 10) : 0;
    const isMoved = this.rapidWait <= 0 && Math.abs(won) > multiple * this.rapidFrom;
    return isMoved && favourite === target ? 25 : 0;
  }

  private uses(chance: number): boolean {
    const does = happens(chance);
    if (does) this.pause = 1 + between(5, 19) / 10;
    return does;
  }

  /** Whether a skill stops now: the longer it has run, the more likely. */
  private stops(time: number, chance: number): boolean {
    const does = time >= SKILL_SMALL_TIME && happens((chance * time) / SKILL_SMALL_TIME);
    if (does) this.pause = 1.2 + between(5, 34) / 10;
    return does;
  }

  // The shot

  private setBulletMultiple() {
    this.multiple = chooseMultiple(this.seat.score, this.how.stakeFactor, this.room.roomIndex);
  }

  /** The same angle for a few seconds. */
  private noFishGetAttackRotation(): number {
    if (this.idleAngle === null) {
      this.idleAngle = -between(1, 45);
      this.scheduleOnce(
        () => {
          this.idleAngle = null;
        },
        between(1, 4),
      );
    }
    return this.idleAngle;
  }

  private fire(angle: number) {
    const { seat, multiple, lockFish } = this;
    if (!multiple || seat.score <= multiple) {
      // It goes on with a smaller multiple.
      this.setBulletMultiple();
      return;
    }
    const kind = KINDS.filter((from) => multiple >= from).length;
    const goods = [{ goodsID: GOODS_TYPE_COIN, goodsCount: seat.score - multiple }];
    const aim = lockFish ? seat.getFishAngle(lockFish) : angle;
    FishInfo.sendUserFireRequest(kind, this.bulletID++, aim, multiple, goods, lockFish?._fishID ?? -1, seat.seat);
  }
}
