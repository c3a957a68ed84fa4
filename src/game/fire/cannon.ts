import { AudioManager } from '~/common/audio/AudioManager';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { GOODS_TYPE_LOCK, GOODS_TYPE_SCATTER, GOODS_TYPE_WILD, LENT_CANNONS } from '~/common/define/goods';
import { skinFolder } from '~/common/widget/assets';
import { on, sprite } from '~/common/widget/kit';
import { showFor } from '~/common/widget/nodeTimers';
import { game } from '~/config/state';
import { by, forever, type Point, remove, sequence, sineOut, to, wait } from '~/engine/actions';
import { ROUNDING } from '~/engine/clock';
import { Node, type Running } from '~/engine/node';
import { Skeleton } from '~/engine/widgets/skeleton';
import { type BOOST, tintBoost } from '../animations/planes';
import { createParticle } from '../effects/particles';
import { playOnce } from '../effects/playOnce';
import type { gameLayer } from '../gameLayer';
import type { player } from '../seat/player';
import { bullets, type Shot } from './bullet';
import { isOnScreen, UPRIGHT } from './flight';
import { VipExperienceFortManager } from './VipExperienceFortManager';

/** The direction of a shot, in degrees clockwise from straight up, and how far beside the plane it starts. */
export interface Direction {
  angle: number;
  offsetPosx: number;
}

const COOLDOWN = 0.2;
const BERSERK_COOLDOWN = 0.1;

/** Pixels from the plane's middle to where bullets start. */
const MUZZLE = 70;
/** The same sideways, for bullets that follow a target: their fan starts wider. */
const LOCKED_MUZZLE = 180;
/** The distance to use instead where bullets would start off the screen. */
const near = (distance: number) => distance / 70 + 2;

/** The height of the plane, and how far a shot pushes it back. */
const REST = 200;
const RECOIL = 12;
/** The height of the signs below the plane: "1P" or "2P", and the mark of the lock card. */
const SIGNS = 70;

/** The own plane shines and the others are pale, so that the player finds his among four of the same skin. */
const OWN_LIGHT = { scale: 0.9 };
const PALE = 140;

const STRAIGHT: Direction[] = [{ angle: UPRIGHT, offsetPosx: 0 }];
/** The directions of a shot with the scatter card. */
export const FAN: Direction[] = [{ angle: 30, offsetPosx: -30 }, ...STRAIGHT, { angle: -30, offsetPosx: 30 }];

/** All cannons have this level, whatever their multiple. */
export const LEVEL = 1;
/** VIP levels from 0 on unlock this many options. The options of lent cannons follow them. */
const VIP_OPTIONS = 8;

/** Whether the player may use an option. */
function isUnlocked(option: number) {
  if (option <= VIP_OPTIONS) return option - 1 <= AccountInfo.menberOrder;
  const lent = LENT_CANNONS[option - VIP_OPTIONS - 1];
  if (!lent) return false;
  const { goodsCount, useTime } = GoodsInfoDataCache.getGoodsInfoByID(lent);
  return goodsCount > 0 && useTime > 0;
}

/** Seconds that a special game takes at most. */
const LONGEST_GAME = 100;

const GLOWS: Record<number, keyof typeof BOOST> = {
  [GOODS_TYPE_WILD]: 'berserk',
  [GOODS_TYPE_LOCK]: 'lock',
  [GOODS_TYPE_SCATTER]: 'scatter',
};

/** The plane of a seat. It shows the player's skin and the cards that run, and fires the seat's bullets. */
export class cannon extends Node {
  /** The plane without its signs. Beams follow it. It has the plane's size, for the tutorial's hand. */
  readonly fortObj = new Node('plane').setSize(200, 200);
  /** The own plane's flight to its place. Until it ends, a finger moves the plane only sideways. */
  landing: Running | null = null;
  /** Whether the player has moved it. */
  isSteered = false;
  /** The chosen cannon, which the server stores. It doesn't change how the plane looks. */
  private paoOption: number;
  private readonly skeleton = on(new Skeleton());
  private cooldown = 0;
  /** The goods ids of the cards that run. */
  private readonly skills = new Set<number>();
  /** The muzzle flash. */
  private readonly flash = sprite('fishing/light/flare', { y: 100, scale: 0.5, opacity: 0 }, { additive: true }).node;
  private lockMark: Node | null = null;
  private specialMark: Node | null = null;

  constructor(
    private readonly room: gameLayer,
    private readonly player: player,
  ) {
    super('cannon');
    const { seat, mainPlayer } = player;
    this.showSkin();
    this.addChild(this.fortObj.setPosition(0, REST), 9);
    if (mainPlayer) this.fortObj.addChild(sprite('hall/light/glow', OWN_LIGHT, { additive: true }).node);
    else this.skeleton.node.opacity = PALE;
    this.fortObj.addChild(this.skeleton.node);
    this.fortObj.addChild(this.flash);
    const side = (seat - game.PlayerChairId) % 2 ? 2 : 1;
    this.addChild(sprite(`feiji/game/${side}p`, { y: SIGNS }).node, 20);

    const trial = VipExperienceFortManager.vipExperienceFort(player.userInfo.userID);
    const isOnTrial = trial && trial.VipExperienceFortTime > 0;
    this.paoOption = isOnTrial ? trial.VipExperienceFortLevel + 1 : this.allowed();
    this.setFortInfo(FishInfo.getChairIDFortInfo(seat)?.fortOption);
  }

  // The chosen cannon

  setPaoOption(option: number) {
    if (!option || option === this.paoOption) return;
    this.paoOption = this.allowed(option);
    this.report();
  }

  /** Takes over the option that the server has stored for this seat. */
  setFortInfo(option?: number) {
    if (!option) return;
    this.paoOption = this.allowed(option);
    if (this.paoOption !== option) this.report();
  }

  /** Gives a lent cannon back when its time is up. */
  refreshFortGoods() {
    if (this.paoOption > VIP_OPTIONS) this.setFortInfo(this.paoOption);
  }

  /** The own seat can only use unlocked options. Other players' options are not checked. */
  private allowed(option = 0): number {
    const { mainPlayer, userInfo } = this.player;
    return option > 0 && (!mainPlayer || isUnlocked(option)) ? option : userInfo.memberOrder + 1;
  }

  private report() {
    const { mainPlayer, seat } = this.player;
    if (mainPlayer) FishInfo.sendUserFortInfoRequest(seat, this.paoOption, LEVEL);
  }

  // Shots

  get isCooling() {
    return this.cooldown > ROUNDING;
  }

  /** Subtracts a late frame's delay from the next pause, so that planes fire equally often at any frame rate. */
  cannonUpdate(dt: number) {
    this.cooldown = this.isCooling ? this.cooldown - dt : 0;
  }

  /** The directions of the next shot's bullets. With the scatter card there are three. */
  get directions() {
    return this.runs(GOODS_TYPE_SCATTER) ? FAN : STRAIGHT;
  }

  /** Starts the pause after a shot. The berserk card halves it. */
  heat() {
    this.cooldown += this.runs(GOODS_TYPE_WILD) ? BERSERK_COOLDOWN : COOLDOWN;
  }

  /** Fires one bullet. */
  shoot({ angle, offsetPosx }: Direction, shot: Shot) {
    const { bulletLayer } = this.room;
    const plane = bulletLayer.toLocal(this.fortObj.toWorld());
    const radians = ((angle || UPRIGHT) * Math.PI) / 180;
    let along = MUZZLE;
    let across = this.player.mainPlayer && shot.lockFish ? LOCKED_MUZZLE : MUZZLE;
    const ahead = (distance = 1): Point => ({
      x: plane.x + Math.sin(radians) * across * distance,
      y: plane.y + Math.cos(radians) * along * distance,
    });
    if (!isOnScreen(ahead())) [along, across] = [near(along), near(across)];
    const [from, through] = [ahead(), ahead(1.2)];
    from.x += offsetPosx;
    through.x += offsetPosx;
    const bullet = bullets.take();
    bulletLayer.addChild(bullet);
    bullet.shootTo(this.player, shot, from, through);
    this.kick();
  }

  /** A shot flashes and pushes the plane back a little. */
  private kick() {
    const { flash, fortObj } = this;
    flash.opacity = this.player.mainPlayer ? 255 : 90;
    flash.stopAllActions();
    flash.runAction(to(0.1, { opacity: 0 }));
    fortObj.stopActionByTag('recoil');
    fortObj.runAction(sequence(to(0.03, { y: REST - RECOIL }), to(0.12, { y: REST }, sineOut)), 'recoil');
  }

  // Looks

  showSkin() {
    const { skeleton } = this;
    skeleton.path = `${skinFolder(this.player.skin)}/skinsp`;
    this.glow();
    skeleton.setAnimation(0, this.isBoosted ? 'idle2' : 'idle1', true);
  }

  /** Colours the plane like its latest card. */
  private glow() {
    const latest = [...this.skills].at(-1);
    if (latest) tintBoost(this.skeleton, GLOWS[latest]!);
  }

  /** Whether the card with this goods id runs. */
  runs(skill: number) {
    return this.skills.has(skill);
  }
  get isBoosted() {
    return this.skills.size > 0;
  }

  /** Starts or ends a card at this seat. The plane glows while any card runs. */
  setSkill(skill: number, isOn: boolean) {
    const { skills, skeleton } = this;
    const didGlow = this.isBoosted;
    if (isOn) skills.add(skill);
    else skills.delete(skill);
    this.glow();
    if (didGlow !== this.isBoosted) {
      skeleton.setAnimation(0, didGlow ? 'transform2_1' : 'transform1_2');
      skeleton.addAnimation(0, didGlow ? 'idle1' : 'idle2', true);
    }
    if (skill === GOODS_TYPE_LOCK) this.showLockMark(isOn);
  }

  /** Ends its cards and its mark. While the connection is lost, the server can't say when they end. */
  forgetStatus() {
    for (const skill of [...this.skills]) this.setSkill(skill, false);
    this.showSpeicalMark(false);
  }

  private showLockMark(isShown: boolean) {
    if (isShown && !this.lockMark) {
      this.lockMark = this.addChild(sprite('fishing/game/auto_mark', { x: 100, y: SIGNS, scale: 0.7 }).node, 20);
      this.lockMark.runAction(forever(by(3, { angle: -360 })));
    }
    if (this.lockMark) this.lockMark.active = isShown;
  }

  addUpgradeEffect() {
    AudioManager.playEffect('audio/levelup');
    const effect = this.addChild(new Node('upgrade').setPosition(0, 100), 20);
    effect.addChild(playOnce('effs/eff_1_11_ani/eff_1_11', 'eff_1_11_ani'));
    for (const sparks of ['lv01', 'lv02']) effect.addChild(createParticle(`effs/eff_1_11_ani/eff_1_11_${sparks}`));
    effect.runAction(sequence(wait(3), remove()));
  }

  /** Marks the plane while its player plays a special game. */
  showSpeicalMark(isShown: boolean) {
    if (isShown && !this.specialMark) {
      this.specialMark = this.addChild(new Node('gaming').setPosition(0, 350), 20);
      const skeleton = this.specialMark.addComponent(new Skeleton('effs/eff_s_gaming/eff_s_gaming'));
      skeleton.setAnimation(0, 'idle', true);
    }
    if (!this.specialMark) return;
    this.specialMark.active = isShown;
    // The server may tell only the player himself that his game is over.
    if (isShown && !this.player.mainPlayer) showFor(this.specialMark, LONGEST_GAME);
  }
}
