import { AudioManager } from '~/common/audio/AudioManager';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import type { CMD_FISH } from '~/common/define/CMD_FISH';
import { GOODS_TYPE_LOCK, GOODS_TYPE_SCATTER, GOODS_TYPE_WILD } from '~/common/define/goods';
import type { Received } from '~/common/net/commands';
import { serverTime } from '~/common/tool/serverTime';
import { showFor } from '~/common/widget/nodeTimers';
import { isAndroid, isReviewed } from '~/config/settings';
import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { storage } from '~/engine/storage';
import { RoomFeature } from '../room/RoomFeature';
import { SkillCard } from './SkillCard';
import { skillArea } from './skillArea';

const DAY = 86_400_000;
const MOST_HINTS = 5;
const HINT_TIME = 10;

/** What has the player's hands may leave him the plane, to aim with, or tell a finger why that stands still. */
export interface Hold {
  steers?: boolean;
  reason?: string;
}

/** The lock, berserk and scatter cards. The server says when one begins and ends at any seat, and its plane shows it. */
export class SkillCards extends RoomFeature {
  readonly cards = [GOODS_TYPE_LOCK, GOODS_TYPE_WILD, GOODS_TYPE_SCATTER].map((id) => new SkillCard(this.room, id));
  /** Says that a long press has cards used by themselves. */
  prop_click_tips!: Node;
  /** What has the player's hands at the moment. */
  private readonly holders = new Map<Component, Hold>();

  override layout() {
    return skillArea(this);
  }

  override onLoad() {
    this.prop_click_tips.active = false;
    // In the app they come with the cannon's first 500.
    for (const card of this.cards) {
      card.setUsable(!isAndroid());
      card.node.active = !isReviewed();
    }
    this.watch(GoodsInfoDataCache, 'refreshGoods', () => {
      for (const card of this.cards) card.showCount();
    });
    this.bind(FishInfo, 'userSkillStatusInfo', ({ value }) => value && this.refreshUserSkillStatusInfo(value));
    // Nothing is spent behind the player's back.
    this.listen('onHideGame', () => this.pauseAllSkillUse(this));
    this.listen('onShowGame', () => this.resumeAllSkillUse(this));
  }

  override update() {
    for (const { countdown } of this.cards) countdown.isPaused = this.isPaused;
  }

  /** One runs at the own seat, or will be used by itself. */
  get isPlayerSkilling() {
    return this.cards.some(({ isRunning, isAuto }) => isRunning || isAuto);
  }

  unlock() {
    for (const card of this.cards) card.setUsable(true);
  }

  /** All automatic fire of the own seat ends, and that of a held finger. */
  stopAllSkillUse() {
    this.room.firing.isFiring = false;
    for (const card of this.cards) {
      card.switchAuto(false);
      card.end();
    }
    this.room.autoFire.setIsAutoFire(false);
  }

  /**
   * A weapon, a game or a popup takes the player's hands: nothing fires, and the cards lose no time. That lasts until it
   * lets go or is gone.
   */
  pauseAllSkillUse(holder: Component, hold: Hold = {}) {
    this.holders.set(holder, hold);
  }
  resumeAllSkillUse(holder: Component) {
    this.holders.delete(holder);
  }
  /** How they are held. */
  get holds() {
    for (const holder of this.holders.keys()) if (!holder.isValid) this.holders.delete(holder);
    return [...this.holders.values()];
  }
  get isPaused() {
    return this.holds.length > 0;
  }

  private refreshUserSkillStatusInfo(status: Received<typeof CMD_FISH.FISH_SKILL_STATUS>) {
    const { chairID, skillType, skillStutus, skillLeftOverTime } = status;
    const { room } = this;
    const seat = room.seats.withSeat(chairID);
    const card = this.cards.find(({ goodsID }) => goodsID === skillType);
    if (!seat || !card) return;
    const isOn = skillStutus === 1;
    if (isOn && skillLeftOverTime > 0) card.kind.seconds = skillLeftOverTime;
    if (seat !== room.my) {
      seat.cannon.setSkill(skillType, isOn);
      if (!isOn && skillType === GOODS_TYPE_LOCK) seat.setLockFish(null);
    } else if (isOn) card.begin();
    else card.tellEnd();
  }

  /** At most once a day, and a few times in all. */
  checkPropCardTips() {
    const [timeKey, countKey] = [`${AccountInfo.userId}propClickTime`, `${AccountInfo.userId}propClickCount`];
    const count = Number(storage.get(countKey));
    if (serverTime.now() - Number(storage.get(timeKey)) < DAY || count >= MOST_HINTS) return;
    storage.set(timeKey, String(serverTime.now()));
    storage.set(countKey, String(count + 1));
    AudioManager.playEffect('audio/PropsGuide');
    showFor(this.prop_click_tips, HINT_TIME);
  }
}
