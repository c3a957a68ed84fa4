import { AudioManager } from '~/common/audio/AudioManager';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { GuideInfo, type GuideStep } from '~/common/datamodel/hall/GuideInfo';
import { goodsList } from '~/common/define/goods';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { GuideManager } from '~/common/guide/GuideManager';
import { openPrefab } from '~/common/ui/screens';
import { isAndroid } from '~/config/settings';
import { game, online, session } from '~/config/state';
import type { Node } from '~/engine/node';
import { RoomFeature } from '../room/RoomFeature';

/** Seconds between sitting down and the first step. */
const SETTLE = 0.3;

/** Seconds in which the fifth plane is seen falling, before anything covers it. Its goods wait as long for its message. */
const FALL_SECONDS = 1;
/** The message about the fifth plane may be lost. After so many own catches without it, the tutorial goes on. */
const ENOUGH_PLANES = 10;

/** The step with the reward for the fifth plane, which unlocks auto-fire, and the step of the full envelope. */
const REWARD = 4;
const ENVELOPE = 6;

/** The tutorial's steps at a table, from moving the plane to exchanging vouchers. */
export class RoomGuide extends RoomFeature {
  /** The player left the table after he was sent to the exchange, but before he chose an offer. */
  private isShowExchange = false;
  /** A step is due, but something else still needs the player. */
  private isWaiting = false;
  /** The server has refused to open this full envelope. A step takes all touches, so it must not insist on it. */
  private isRefused = false;
  /** The fifth plane falls, and its reward comes before all other steps. */
  private isFalling = false;
  /** The own catches while the step with the reward is due. */
  private planes = 0;

  /** Starts each step when its turn comes. */
  private readonly steps: Record<string, (step: GuideStep) => void> = {
    clickMyPlane: (step) => {
      // A player who already fires needs no explanation.
      if (this.room.firing.isFiring) GuideInfo.sendGuidePointComplete(step.point);
      else this.pointAt(step, this.room.my?.cannon.fortObj);
    },
    hitFivePlaneReward: (step) => this.showReward(step),
    autoFire: (step) => {
      const { autoFire } = this.room;
      // Otherwise its bubble would be visible in the copy.
      autoFire.autoSp.active = false;
      this.pointAt(step, autoFire.game_autoBtn);
    },
    clickHongbaoBtn: (step) => this.pointAtEnvelope(step),
    clickExchangeBtn: (step) => {
      if (game.isHongbaoGet) this.pointAt(step, this.room.my?.game_exchangeBtn);
    },
    clickExchange0dian3: () => this.openExchange(),
  };

  override onLoad() {
    const { autoFire, skills } = this.room;
    autoFire.isUsable = !isAndroid() || !this.isBefore(REWARD);
    this.bind(GuideInfo, 'guideComplete', ({ value: { guidePoint } }) => {
      if (guidePoint >= REWARD) autoFire.isUsable = true;
    });
    this.listen('INIT_MY_SEAT', () => this.resume());
    this.listen('startNextGuide', () => this.waitForTurn());
    this.listen('guideShown', (layer) => {
      if (layer.step.point === ENVELOPE) skills.pauseAllSkillUse(layer);
      else skills.stopAllSkillUse();
    });
    this.bind(FishInfo, 'kill5Plane', () => this.isRewardDue && this.showNext());
    this.bind(FishInfo, 'catchFish', ({ value }) => {
      if (!this.isRewardDue || !value || !this.room.isOwnChair(value.chairID)) return;
      this.planes++;
      if (this.planes === ENOUGH_PLANES) this.showNext();
    });
    RewardDesk.setOptions(this, { pause: () => (this.isRewardDue ? FALL_SECONDS : 0) });
    // The answer may come late, when the envelope's popup has closed already.
    this.bind(FishInfo, 'backDoHongbaoInfo', ({ value }) => {
      if (value?.code === 0) this.onEnvelopeOpened();
      else if (value) this.isRefused = true;
    });
    this.bind(FishInfo, 'hongbaoInfo', () => {
      if (!this.isEnvelopeFull) this.isRefused = false;
    });
  }

  /** Whether an open envelope ends the step that is due. The tutorial may still be one step behind. */
  get awaitsEnvelope() {
    const { next } = GuideManager;
    return next?.point === ENVELOPE - 1 || next?.point === ENVELOPE;
  }

  /** Whether the tutorial is running and this step is not completed. */
  private isBefore(step: number) {
    return session.isNewPlayer && GuideInfo.guideInfo.completeGuidePoint < step;
  }

  /** Continues where the player left the tutorial. The server reports a full envelope by itself. */
  private resume() {
    const { next } = GuideManager;
    if (!next) return;
    game.isHongbaoGet = next.point > ENVELOPE;
    this.isShowExchange = next.guideName === 'clickExchange0dian3';
    if (next.point !== ENVELOPE) this.scheduleOnce(() => this.waitForTurn(), SETTLE);
  }

  private waitForTurn() {
    this.isWaiting = true;
  }

  /** A step takes all touches, so a game that was just won comes first. A player without a seat is leaving. */
  override update() {
    const { my, banners } = this.room;
    if (!this.isWaiting || this.isFalling || !my || !banners.isPlayerFree) return;
    this.isWaiting = false;
    this.showNext();
  }

  private showNext() {
    const { next } = GuideManager;
    if (next) this.steps[next.guideName]?.(next);
  }

  private pointAt({ guideName }: GuideStep, target: Node | undefined) {
    GuideManager.showGuideLayer(guideName, this.room.node, target);
  }

  private get isRewardDue() {
    return GuideManager.next?.point === REWARD;
  }

  /** Runs when the step begins, with the message about the fifth plane, and when enough planes are down without it. */
  private showReward(step: GuideStep) {
    const message = FishInfo.kill5Plane;
    if (!message && this.planes < ENOUGH_PLANES) return;
    const { banners, firing, node } = this.room;
    firing.isFiring = false;
    // The message may name no goods, and the player may have seen them already.
    RewardDesk.report(goodsList(message?.items), (news) => {
      step.goodsList = news;
      AudioManager.playEffect(step.voice!);
    });
    GuideInfo.sendGuidePointComplete(step.point);
    const goOn = () => GuideManager.startNextGuide();
    const open = () => openPrefab('guideRewardLayer', node, { before: (reward) => reward.setData(step, goOn) })?.node;
    this.isFalling = true;
    this.scheduleOnce(() => {
      this.isFalling = false;
      if (step.goodsList) banners.show(open);
      else goOn();
    }, FALL_SECONDS);
    // All later steps lead to the exchange.
    if (online.exchange === false) session.isNewPlayer = false;
  }

  private get isEnvelopeFull() {
    const shots = FishInfo.hongbaoInfo?.bulletNum ?? 0;
    return shots > 0 && shots >= game.PaoCount;
  }

  private pointAtEnvelope(step: GuideStep) {
    if (this.isEnvelopeFull && !this.isRefused) this.pointAt(step, this.room.hongbao_bg);
  }

  private onEnvelopeOpened() {
    const { next } = GuideManager;
    if (!next || !this.awaitsEnvelope) return;
    game.isHongbaoGet = true;
    GuideInfo.sendGuidePointComplete(next.point);
  }

  private openExchange() {
    if (this.isShowExchange) this.room.my?.openExchange();
    this.isShowExchange = false;
  }
}
