import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import type { CMD_FISH } from '~/common/define/CMD_FISH';
import { isSeatless } from '~/common/define/seats';
import type { Received } from '~/common/net/commands';
import { GameConnection } from '~/common/net/connections';
import { timeDiffno } from '~/common/tool/time';
import { openPrefab, showPopNormalWindow, showTips } from '~/common/ui/screens';
import { showFor } from '~/common/widget/nodeTimers';
import { game } from '~/config/state';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import { buyOffer } from '~/platform/payment/purchase';
import { RoomFeature } from '../room/RoomFeature';
import { autoButton } from './skillArea';

const OFF = 0;
const ON = 1;
const QUERY = 2;
/** The remaining time of a player who may use auto-fire without limit. */
const ENDLESS = -1;
const BUBBLE_TIME = 3;
/** Seconds by which the server's count may differ from the own one. */
const ROUNDING = 3;

/** Writes "剩余3天2小时5分". The days are left out if there are none. */
export function formatLeft(seconds: number) {
  if (seconds === ENDLESS) return '永久时长';
  const { day, hours, min } = timeDiffno(0, seconds);
  return `剩余${day ? `${day}天` : ''}${hours}小时${min}分`;
}

/**
 * The auto-fire button. The server stores the player's remaining time and decides whether auto-fire is on. When the time
 * is used up, auto-fire ends and the player is offered more. While a card runs, the button stops and resumes its fire.
 */
export class AutoFire extends RoomFeature {
  game_autoBtn!: Node;
  /** Shows the remaining time for a few seconds. */
  autoSp!: Node;
  autoLabel!: Label;
  /** Turns while the plane fires automatically. */
  runningNode!: Node;
  /** In the app, the tutorial's fifth kill unlocks it. */
  isUsable = true;
  /** Whether the server has switched it on. */
  isAutoFire = false;
  /** True if the player has stopped the fire of his cards. */
  isHeld = false;
  /** Whether it was switched on during this visit. */
  private isWanted = false;
  private userTime = 0;
  /** True after a click, until the server has sent the remaining time. */
  private isClicked = false;

  override layout() {
    return autoButton(this);
  }

  override onLoad() {
    this.autoSp.active = false;
    this.bind(FishInfo, 'AutoFireChange', ({ value }) => value && this.onAutoFireChange(value));
    this.bind(PayInfo, 'paid', ({ value }) => {
      if (value && value.payID === PayInfo.autoFireCard?.id) this.paySuccess();
    });
    // The answer to a click may be lost with the connection. A later message must not switch auto-fire on.
    this.bind(GameConnection, 'socketStatus', () => {
      this.isClicked = false;
    });
    this.schedule(() => this.countDown(), 1);
    FishInfo.sendAutoFireChange(QUERY);
  }

  /** Whether the plane may fire automatically. */
  get isFree() {
    return !this.isHeld || !this.room.skills.isPlayerSkilling;
  }

  override update() {
    this.runningNode.active = this.room.firing.isAutomatic;
  }

  override onDestroy() {
    this.setIsAutoFire(false);
  }

  onClick() {
    this.isClicked = true;
    FishInfo.sendAutoFireChange(QUERY);
  }

  /** Asks the server to switch it on or off. Without a connection or a seat, nobody answers, and it is off at once. */
  setIsAutoFire(isAutoFire: boolean) {
    this.isWanted = isAutoFire;
    const change = isAutoFire ? ON : OFF;
    if (!GameConnection.isConnected() || isSeatless(DataManager.myUserInfo)) {
      game.bautoFirechange = undefined;
      this.isAutoFire = false;
    } else if (change !== game.bautoFirechange) {
      game.bautoFirechange = change;
      FishInfo.sendAutoFireChange(change);
    }
  }

  private onAutoFireChange({ change, remainingTime }: Received<typeof CMD_FISH.AUTO_FIRE_CHANGE>) {
    const { isClicked } = this;
    // A server may repeat its state without a request.
    const isNews = isClicked || !this.isAutoFire || remainingTime > this.userTime + ROUNDING;
    this.userTime = remainingTime;
    this.isClicked = false;
    if (isClicked) this.decide();
    // The server has kept it on since an earlier visit. The player doesn't expect that his plane fires.
    if (change === ON && !this.isWanted && !this.isAutoFire) this.setIsAutoFire(false);
    else if (change !== QUERY) {
      game.bautoFirechange = change;
      this.isAutoFire = change === ON;
    }
    if (change !== OFF && isNews) this.showAutoTime();
  }

  private decide() {
    const { isPlayerSkilling } = this.room.skills;
    this.isHeld = isPlayerSkilling && !this.isHeld;
    if (!this.isUsable) showTips('击杀5架飞机解锁功能哦');
    else if (!isPlayerSkilling && !this.userTime) this.showRechargeTip();
    else this.setIsAutoFire(!this.isHeld && !this.isAutoFire);
  }

  private countDown() {
    if (!this.isAutoFire || this.userTime === ENDLESS) return;
    if (this.userTime > 0) this.userTime--;
    else if (!this.room.skills.isPlayerSkilling && game.bautoFirechange !== OFF) {
      this.setIsAutoFire(false);
      this.showRechargeTip();
    }
  }

  private showAutoTime() {
    this.autoLabel.text = formatLeft(this.userTime);
    showFor(this.autoSp, BUBBLE_TIME);
  }

  private showRechargeTip() {
    const card = PayInfo.autoFireCard;
    const showWeekCards = () => openPrefab('weekCardLayer', this.room.node, { order: 0 });
    if (!card?.bBuy) return showWeekCards();
    const { price, time } = card;
    showPopNormalWindow({
      contentText: `    你的自动开炮试用时间已经结束\n    充值<color=#00ff00>${price}元</color>，即可激活<color=#00ff00>${time}天自动开炮</color>`,
      rightBtnText: '充值',
      rightBtnCallBack: () => buyOffer(card, this.room.node),
      leftBtnText: '取消',
      leftBtnCallBack: showWeekCards,
    });
  }

  private paySuccess() {
    showTips('购买成功');
    PayInfo.sendAutoFireCardRequest();
    HallGoodsInfo.sendGoodslistInfoRequest();
    this.scheduleOnce(() => FishInfo.sendAutoFireChange(QUERY), 0.5);
  }
}
