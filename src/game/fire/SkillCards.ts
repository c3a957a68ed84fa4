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
import { presence } from '~/engine/presence';
import { storage } from '~/engine/storage';
import { RoomFeature } from '../room/RoomFeature';
import { SkillCard } from './SkillCard';
import { skillArea } from './skillArea';

const DAY = 86_400_000;
const MOST_HINTS = 5;
const HINT_TIME = 10;

/** What a pause still allows. */
export interface Hold {
  /** The player can still move his plane. */
  steers?: boolean;
  /** Shown to a player who taps the play field. */
  reason?: string;
}

/** The lock, berserk and scatter cards. The server starts and ends them at each seat, and the seat's plane shows them. */
export class SkillCards extends RoomFeature {
  readonly cards = [GOODS_TYPE_LOCK, GOODS_TYPE_WILD, GOODS_TYPE_SCATTER].map((id) => new SkillCard(this.room, id));
  /** The hint that a long press switches to automatic use. */
  prop_click_tips!: Node;
  /** Everything that pauses the fire at the moment. */
  private readonly holders = new Map<Component, Hold>();

  override layout() {
    return skillArea(this);
  }

  override onLoad() {
    this.prop_click_tips.active = false;
    // In the app, a cannon of level 500 unlocks them.
    for (const card of this.cards) {
      card.setUsable(!isAndroid());
      card.node.active = !isReviewed();
    }
    this.watch(GoodsInfoDataCache, 'refreshGoods', () => {
      for (const card of this.cards) card.showCount();
    });
    this.bind(FishInfo, 'userSkillStatusInfo', ({ value }) => value && this.refreshUserSkillStatusInfo(value));
  }

  override update() {
    for (const { countdown } of this.cards) countdown.isPaused = this.isPaused;
  }

  /** Whether a card runs at the own seat, or is set to automatic use. */
  get isPlayerSkilling() {
    return this.cards.some(({ isRunning, isAuto }) => isRunning || isAuto);
  }

  unlock() {
    for (const card of this.cards) card.setUsable(true);
  }

  /** Ends all fire of the own seat: that of cards, auto-fire and a held finger. */
  stopAllSkillUse() {
    this.room.firing.isFiring = false;
    for (const card of this.cards) card.stop();
    this.room.autoFire.setIsAutoFire(false);
  }

  /**
   * Stops the own fire and the countdowns of the cards for a weapon, a game or a popup. The pause ends with
   * `resumeAllSkillUse`, or when the holder is destroyed.
   */
  pauseAllSkillUse(holder: Component, hold: Hold = {}) {
    this.holders.set(holder, hold);
  }
  resumeAllSkillUse(holder: Component) {
    this.holders.delete(holder);
  }
  /** What each current pause allows. */
  get holds() {
    for (const holder of this.holders.keys()) if (!holder.isValid) this.holders.delete(holder);
    return [...this.holders.values()];
  }
  /** Also true while the player can't see the game, so that nothing is spent. */
  get isPaused() {
    return presence.isHidden || this.holds.length > 0;
  }

  private refreshUserSkillStatusInfo(status: Received<typeof CMD_FISH.FISH_SKILL_STATUS>) {
    const { chairID, skillType, skillStutus, skillLeftOverTime } = status;
    const { room } = this;
    const seat = room.seats.withSeat(chairID);
    const card = this.cards.find(({ goodsID }) => goodsID === skillType);
    if (!seat || !card) return;
    const isOn = skillStutus === 1;
    // The server may report a running card again and again.
    if (isOn && seat.cannon.runs(skillType)) {
      if (seat === room.my) card.onRepeat(skillLeftOverTime);
      return;
    }
    if (isOn && skillLeftOverTime > 0) card.kind.seconds = skillLeftOverTime;
    if (seat !== room.my) {
      seat.cannon.setSkill(skillType, isOn);
      if (!isOn && skillType === GOODS_TYPE_LOCK) seat.setLockFish(null);
    } else if (isOn) card.begin();
    else card.onServerEnd();
  }

  /** Shows the hint about long presses, at most once a day and a few times in all. */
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
