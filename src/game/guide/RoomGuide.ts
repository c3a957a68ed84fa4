import { AudioManager } from '~/common/audio/AudioManager';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { GuideInfo, type GuideStep } from '~/common/datamodel/hall/GuideInfo';
import { goodsList } from '~/common/define/goods';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { GuideManager } from '~/common/guide/GuideManager';
import { openPrefab } from '~/common/ui/screens';
import { isAndroid, isReviewed } from '~/config/settings';
import { game, online, session } from '~/config/state';
import type { Node } from '~/engine/node';
import { RoomFeature } from '../room/RoomFeature';

/** Seconds between sitting down and the first step. */
const SETTLE = 0.3;

/** Seconds in which the fifth plane is seen falling, before anything covers it. */
const FALL_SECONDS = 1;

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
    this.bind(FishInfo, 'kill5Plane', ({ value }) => value && this.onFifthPlane(value.items));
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
    if (!this.isWaiting || !my || !banners.isPlayerFree) return;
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

  private onFifthPlane(items: string) {
    if (isReviewed()) return;
    const step = GuideInfo.guideInfo.list.find(({ guideName }) => guideName === 'hitFivePlaneReward');
    if (step && items) {
      step.goodsList = goodsList(items);
      // The tutorial's next step shows these goods.
      RewardDesk.report(step.goodsList, () => {});
      AudioManager.playEffect(step.voice!);
    }
    this.room.autoFire.isUsable = true;
    this.room.firing.isFiring = false;
    this.showNext();
    // All later steps lead to the exchange.
    if (online.exchange === false) session.isNewPlayer = false;
  }

  private showReward(step: GuideStep) {
    if (!step.goodsList?.length) return;
    GuideInfo.sendGuidePointComplete(step.point);
    const { banners, node } = this.room;
    const goOn = () => GuideManager.startNextGuide();
    const open = () => openPrefab('guideRewardLayer', node, { before: (reward) => reward.setData(step, goOn) })?.node;
    this.scheduleOnce(() => banners.show(open), FALL_SECONDS);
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
