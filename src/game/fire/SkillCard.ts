import { DaoJuLiBaoManager } from '~/activities/propPack/DaoJuLiBaoManager';
import { AudioManager } from '~/common/audio/AudioManager';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { GOODS_TYPE_LOCK, GOODS_TYPE_SCATTER, GOODS_TYPE_WILD } from '~/common/define/goods';
import { FormatNumToString } from '~/common/tool/format';
import { ask, isAsking } from '~/common/ui/ask';
import { openPrefab, showTips } from '~/common/ui/screens';
import { redDot } from '~/common/widget/kit';
import type { Timer } from '~/engine/clock';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { gameLayer } from '../gameLayer';
import { limits } from '../seat/multiples';
import type { Countdown } from './Countdown';
import { FAN } from './cannon';

/** Seconds after which a press switches automatic use on. */
const HOLD = 0.5;
/** Pays with the card, not with diamonds. */
const WITH_CARD = 1;
/** Seconds that each scatter card after the first one runs. */
const LATER_SCATTER = 10;
/** Where a badge with a long number ends, so that it doesn't touch the edge of the screen. */
const BADGE_END = 72;

interface Kind {
  name: string;
  sound: string;
  /** The id of the offer that sells it for diamonds. */
  pack: number;
  /** How long it runs. The server may change that for the rest of the session. */
  seconds: number;
}
const KINDS: Record<number, Kind> = {
  [GOODS_TYPE_WILD]: { name: '狂暴卡', sound: 'audio/skill_crazy', pack: 10202, seconds: 15 },
  [GOODS_TYPE_LOCK]: { name: '锁定卡', sound: 'audio/skill_lock', pack: 10201, seconds: 15 },
  [GOODS_TYPE_SCATTER]: { name: '散射卡', sound: 'audio/skill_scattering', pack: 10203, seconds: 15 },
};

/**
 * The button of one skill card. A tap uses the card; after a long press it is used again and again. It takes effect when
 * the server says so, and ends with its countdown.
 */
export class SkillCard extends Component {
  /** Covers a card that can't be used yet. */
  lockSp!: Node;
  /** Surrounds a card that is used automatically. */
  autoIcon!: Node;
  countdown!: Countdown;

  isAuto = false;
  private badge: Node | null = null;
  private isUsable = true;
  /** True if the server has ended the card while the countdown still runs. */
  private hasServerEnded = false;
  /** The requests since the last card ended: more than one if the first got no answer in time. */
  private requests = 0;
  /** Seconds to add to the countdown at its end: the server has meanwhile begun a second card, which runs longer. */
  private extension = 0;
  /** True if all fire was stopped after the request for this card, and before the server has started it. */
  private isCancelled = false;
  /** Stops waiting for the answer to the request. */
  private endRequest = () => {};

  constructor(
    private readonly room: gameLayer,
    readonly goodsID: number,
  ) {
    super();
  }

  override onLoad() {
    this.countdown.stop();
    this.switchAuto(false);
    let hold: Timer | undefined;
    let isHeld = false;
    this.touch({
      start: () => {
        isHeld = false;
        hold = this.scheduleOnce(() => {
          isHeld = this.isUsable;
          if (isHeld) this.hold();
        }, HOLD);
      },
      // A finger that slips off in time uses nothing.
      move: (touch) => this.node.contains(touch) || hold?.cancel(),
      end: () => {
        hold?.cancel();
        this.room.skills.checkPropCardTips();
        if (isHeld) return;
        if (this.isAuto) this.switchAuto(false, true);
        else this.use();
      },
      cancel: () => hold?.cancel(),
    });
  }

  get isRunning() {
    return this.room.my?.cannon.runs(this.goodsID) ?? false;
  }

  setUsable(isUsable: boolean) {
    this.isUsable = isUsable;
    this.lockSp.active = !isUsable;
  }

  /** Shows how many cards the player has. */
  showCount() {
    this.badge?.destroy();
    const badge = redDot({ count: FormatNumToString(this.count), y: 46 });
    badge.x = Math.min(44, BADGE_END - badge.width / 2);
    this.badge = this.node.addChild(badge);
  }

  /** Asks the server to use a card. `isAgain` is true for automatic use after the last card has ended. */
  use(isAgain = false) {
    const { room, kind, goodsID } = this;
    if (!room.my || isAsking(this)) return;
    const bullets = goodsID === GOODS_TYPE_SCATTER ? FAN.length : 1;
    if (!this.isUsable) showTips('火力值达到500时解锁哦');
    else if (room.my.score < bullets * limits().min) {
      showTips('您的金币不足以开炮');
      this.switchAuto(false);
    } else if (this.count <= 0) this.offerMore(isAgain);
    else if (this.isRunning) showTips(`${kind.name}正在使用`);
    else {
      const name = String(goodsID);
      this.isCancelled = false;
      this.requests++;
      this.endRequest = ask(
        this,
        FishInfo,
        'userSkillResult',
        () => FishInfo.sendUserSkillRequest(WITH_CARD, goodsID, name),
        {
          // The server may return the name, so that no card takes the answer to another.
          isMine: ({ clientStr }) => !clientStr || clientStr === name,
          onAnswer: ({ code, msg }) => {
            if (!code) return;
            this.requests--;
            showTips(msg);
          },
        },
      );
      AudioManager.playEffect(kind.sound);
    }
  }

  /** Runs when the server has started the card. It may send no other answer to the request. */
  begin() {
    const { room, kind, goodsID, isCancelled } = this;
    this.endRequest();
    this.hasServerEnded = false;
    if (isCancelled) return;
    room.my!.cannon.setSkill(goodsID, true);
    this.run(kind.seconds);
    room.autoFire.isHeld = false;
  }

  private run(seconds: number) {
    this.countdown.begin(seconds, () => {
      const { extension } = this;
      this.extension = 0;
      if (extension > 0) {
        this.run(extension);
        return;
      }
      this.end();
      if (!this.isAuto && this.count <= 0) this.offerPack();
      else if (this.hasServerEnded && this.isAuto) this.use(true);
    });
  }

  /** Runs when the server reports a running card again. That is a second card only if two were requested. */
  onRepeat(seconds: number) {
    if (this.requests < 2) return;
    this.extension = Math.max(this.extension, (seconds || this.kind.seconds) - this.countdown.left);
    this.hasServerEnded = false;
  }

  /** Runs when the server has ended the card. On this client it lasts until the countdown ends, which may be paused. */
  onServerEnd() {
    this.hasServerEnded = this.isRunning;
    // The second card is over as well. During a pause both keep the time that they still had.
    if (!this.countdown.isPaused) this.extension = 0;
    if (!this.isRunning && this.isAuto) this.use(true);
  }

  end() {
    const { room, kind, goodsID } = this;
    this.countdown.stop();
    this.requests = this.extension = 0;
    if (!this.isRunning) return;
    room.my!.cannon.setSkill(goodsID, false);
    if (goodsID === GOODS_TYPE_LOCK) room.my!.setLockFish(null);
    if (goodsID === GOODS_TYPE_SCATTER) kind.seconds = LATER_SCATTER;
  }

  /** Ends the card, its automatic use, and its request. */
  stop() {
    this.switchAuto(false);
    this.end();
    this.isCancelled = isAsking(this);
  }

  /** Switches automatic use. If the player did it, a tip confirms it. */
  switchAuto(isAuto: boolean, isByPlayer = false) {
    this.isAuto = isAuto;
    this.autoIcon.active = isAuto;
    if (isByPlayer) showTips(`${isAuto ? '已开启' : '已关闭'}${this.kind.name}自动使用`);
  }

  get kind() {
    return KINDS[this.goodsID]!;
  }

  private get count() {
    return GoodsInfoDataCache.getGoodsInfoByID(this.goodsID).goodsCount;
  }

  /** Begins automatic use at once: the finger may be lifted elsewhere, or never, if the page is hidden meanwhile. */
  private hold() {
    if (this.count <= 0) return showTips(`您的${this.kind.name}数量不足`);
    this.switchAuto(true, true);
    if (!this.isRunning) this.use();
  }

  /** Offers a pack of this card for money, unless the player has seen that too often today. */
  private offerPack = () => DaoJuLiBaoManager.checkPopup(this.room.node, this.goodsID);

  private offerMore(isAgain: boolean) {
    const { room, kind } = this;
    showTips(`您的${kind.name}数量不足`);
    this.switchAuto(false);
    if (isAgain && this.offerPack()) return;
    const pack = PayInfo.daoju.find(({ id }) => id === kind.pack);
    if (pack) openPrefab('diamondToPropLayer', room.node, { before: (offer) => offer.setData(pack) });
    else PayInfo.sendPayOrderItemsRequest();
  }
}
