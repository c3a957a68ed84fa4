import { AudioManager } from '~/common/audio/AudioManager';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import type { RoomUserRecord } from '~/common/datamodel/game/roomUsers';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { GOODS_REQUEST, GOODS_SHOT_OFFSET, GOODS_TYPE_COIN, GOODS_TYPE_GIFT } from '~/common/define/goods';
import { GameConnection } from '~/common/net/connections';
import { FormotGameNickName } from '~/common/tool/format';
import { openPrefab, showPopNormalWindow, showTips } from '~/common/ui/screens';
import { setWords } from '~/common/widget/motion';
import { showFor } from '~/common/widget/nodeTimers';
import { isReviewed } from '~/config/settings';
import { game } from '~/config/state';
import { type Point, sequence, to } from '~/engine/actions';
import { clock } from '~/engine/clock';
import { bus } from '~/engine/events';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import type { Skeleton } from '~/engine/widgets/skeleton';
import type { Shot } from '../fire/bullet';
import { type Direction, LEVEL } from '../fire/cannon';
import type { gameLayer } from '../gameLayer';
import type { fish } from '../world/fish';
import type { GainLines } from './GainLines';
import { multipleList } from './multipleList';
import {
  affordableMultiple,
  choicesOf,
  FIRST_CHOICE,
  fitMultiple,
  limits,
  ROOM_WITH_NEXT,
  rememberMultiple,
} from './multiples';
import { player } from './player';

/** The most own bullets that fly at once. */
const MOST_BULLETS = 50;
const BULLETS_TIP_PERIOD = 5;
const REFUSAL_PERIOD = 1;
const COIN_PERIOD = 0.05;
/** Seconds after the last shot or win until the counts are compared with the server's. */
const REST = 3;

/** Coins that a player needs to enter the next room. */
const NEXT_ROOM_COINS = 5_000_000;

/** The height of the list of multiples, above the buttons on the upper edge of the own bar. */
const LIST_FOOT = 204;

declare module '~/engine/events' {
  interface Events {
    /** The multiple of the own shots has changed. */
    CHANGE_FORT_MULTI: { multi: number };
  }
}

/** The own seat, with the bar at the bottom of the screen. It pays for its shots and reports them to the server. */
export class ownPlayer extends player {
  readonly mainPlayer = true;
  /** The room may leave it out of his record. */
  override skin = AccountInfo.useSkinID || 1;
  m_name_label!: Label;
  m_gift_label!: Label;
  m_bullet_cost_label!: Label;
  /** The buttons that lower and raise the multiple. */
  steps!: Button[];
  m_pochan!: Node;
  goldIcon!: Node;
  game_exchangeBtn!: Node;
  /** The number of vouchers, and the button to exchange them. */
  vouchers!: Node;
  tipNode!: Node;
  newsList!: GainLines;
  upgradeSkeNode!: Skeleton;

  /** Vouchers that the player has won, but doesn't see yet. */
  private hiddenGift = 0;
  /** The number of own bullets in the air. */
  private currentBulletCount = 0;
  private nextBulletsTip = 0;
  private nextRefusal = 0;
  private nextCoin = 0;
  /** When this seat last counted a shot or a win, until it compares its counts with the server's. */
  private countedAt: number | null = null;
  private choices: Node | null = null;

  override init(room: gameLayer, userInfo: RoomUserRecord) {
    // The room may not send the own record. The one from the hall has the level under another name.
    userInfo.gunLevel ||= userInfo.multiple ?? 0;
    super.init(room, userInfo);
    this.vouchers.active = !isReviewed();
    this.showMultiple();
    // A higher cannon level allows more multiples. One reached without a connection is known after the return.
    this.bind(FishInfo, 'paoLv', () => this.showMultiple());
    this.bind(DataManager, 'tabelInfoChange', () => this.showMultiple());
    this.bind(FishInfo, 'gameConfig', () => {
      // The server refuses multiples outside its limits, and may have changed these.
      const possible = fitMultiple(this.cur_zi_dan_cost);
      if (possible === this.cur_zi_dan_cost) this.showMultiple();
      else this.setFortMultip(possible);
    });
    this.m_name_label.text = `${FormotGameNickName(userInfo.nickName, 6)} ${this.seat}`;
    this.watch(GoodsInfoDataCache, 'refreshGoods', () => this.refreshGoods());
    this.bind(FishInfo, 'backDoHongbaoInfo', ({ value }) => this.changeGift(value?.num));
    // Some servers don't answer the request in a shot. The next list is then taken for that answer, and the cost of too
    // many shots is subtracted: the counts must be compared again.
    this.bind(GameGoodsInfo, 'goodsListInfo', () => {
      if (GameGoodsInfo.awaited.size) this.countedAt = clock.now;
    });
    this.schedule(() => this.compareCounts(), 1);
  }

  // Coins and vouchers

  /** Takes the numbers from the inventory. */
  private refreshGoods() {
    const countOf = (goodsID: number) => GoodsInfoDataCache.getGoodsInfoByID(goodsID).goodsCount;
    this.updateScore(countOf(GOODS_TYPE_COIN));
    this.updateGift(countOf(GOODS_TYPE_GIFT));
  }

  /**
   * Requests the server's counts once the player rests. The server may have refused shots without a word, or have sent
   * its counts while a shot or a win was on its way.
   */
  private compareCounts() {
    const { countedAt, room, score } = this;
    // Without coins he can't shoot. The hall may have given him some, and not every server reports them.
    const isDue = countedAt === null ? score < limits().min : clock.now - countedAt >= REST;
    // During a pause the counts would give away what a game still hides.
    if (!isDue || room.games.isPlaying(this) || room.skills.isPaused) return;
    if (!GameConnection.isConnected() || !GoodsInfoDataCache.cheackIsResquestGoodsInfo()) return;
    this.countedAt = null;
    GameGoodsInfo.sendGoodslistInfoRequest();
  }

  override updateScore(coins = 0) {
    super.updateScore(coins);
    this.m_pochan.active = coins < limits().min;
    this.adjustFireMulti();
    // Without an event: its listeners would set the coins again.
    GoodsInfoDataCache.setGoodsInfoByID(GOODS_TYPE_COIN, coins, false);
  }

  override updateGift(vouchers: number) {
    super.updateGift(vouchers);
    this.m_gift_label.text = vouchers - this.hiddenGift;
    GoodsInfoDataCache.setGoodsInfoByID(GOODS_TYPE_GIFT, vouchers, false);
  }

  override changeGift(won = 0) {
    if (won) this.countedAt = clock.now;
    super.changeGift(won);
  }

  /** Hides vouchers that are still being shown elsewhere, until the returned function is called. */
  hideGift(won: number): () => void {
    this.hiddenGift += won;
    this.changeGift();
    return () => {
      this.hiddenGift -= won;
      if (this.isValid) this.changeGift();
    };
  }

  override takeWin(won: number) {
    this.countedAt = clock.now;
    const show = super.takeWin(won);
    return () => {
      if (won > 0 && this.isValid) this.newsList.add(won);
      show();
    };
  }

  override updateVip(level: number) {
    super.updateVip(level);
    if (isReviewed()) this.vipLevelSp.node.active = false;
  }

  openShop() {
    openPrefab('shopLayer', this.room.node);
  }
  openExchange() {
    this.room.node.getChild('exchangeLayerNew')?.destroy();
    openPrefab('exchangeLayerNew', this.room.node);
  }

  /** Coins fly to the coin beside their number. */
  override getCoinWorldPos(): Point {
    const { x, y } = this.goldIcon.toWorld();
    return { x: x + 40, y };
  }

  /** Plays the sound of a coin, only once for several that arrive together. */
  override onCoinLanded() {
    if (clock.now < this.nextCoin) return;
    this.nextCoin = clock.now + COIN_PERIOD;
    AudioManager.playEffect('audio/coin');
    this.goldIcon.stopActionByTag('jump');
    this.goldIcon.runAction(sequence(to(0.04, { scale: 1.4 }), to(0.12, { scale: 1.08 })), 'jump');
  }

  /** Says that few red envelopes are left, and how to get more. */
  showHongBaoTip() {
    AudioManager.playEffect('audio/HuoLiZhiGuide_1');
    showFor(this.tipNode, 5);
  }
  hideHongBaoTip() {
    this.tipNode.active = false;
  }

  // The multiple of its shots

  /** All changes of the multiple go through here: the player's, those after a new cannon level, and lowered ones. */
  setFortMultip(multiple: number) {
    if (!multiple) return;
    if (this.room.roomIndex === ROOM_WITH_NEXT && multiple > limits().max) return this.offerNextRoom();
    const multi = fitMultiple(multiple);
    this.cur_zi_dan_cost = multi;
    this.showMultiple();
    rememberMultiple(multi);
    bus.fire('CHANGE_FORT_MULTI', { multi });
  }

  /** Also unlocks the skill cards if the cannon's level allows them. */
  private showMultiple() {
    const { cur_zi_dan_cost: current, userInfo, room } = this;
    const { gunLevel } = userInfo;
    if (gunLevel && fitMultiple(gunLevel) >= FIRST_CHOICE) room.skills.unlock();
    this.m_bullet_cost_label.text = current;
    const hasOther = choicesOf(userInfo).some((multiple) => multiple !== current);
    for (const step of this.steps) step.interactable = hasOther;
  }

  /** Changes to the next higher or lower multiple of the list. */
  stepMultiple(step: 1 | -1) {
    const { userInfo, room } = this;
    const further = choicesOf(userInfo).filter((multiple) => (multiple - this.cur_zi_dan_cost) * step > 0);
    this.setFortMultip(further.at(step > 0 ? 0 : -1) ?? 0);
    // The cannon can do more than the first room allows.
    const { max } = limits();
    if (step > 0 && !further.length && room.roomIndex < ROOM_WITH_NEXT && userInfo.gunLevel > max)
      showTips(`本战区最高${max}倍，更高火力请前往进阶战区！`);
  }

  get hasChoice() {
    return this.userInfo.gunLevel > FIRST_CHOICE;
  }

  /** Opens the list of multiples, or closes it. */
  toggleChoices() {
    if (this.choices?.isValid) this.choices.destroy();
    else {
      this.choices = multipleList(choicesOf(this.userInfo), this.cur_zi_dan_cost, (multiple = 0) => {
        this.choices?.destroy();
        this.setFortMultip(multiple);
      });
      this.node.addChild(this.choices.setPosition(0, LIST_FOOT));
    }
  }

  private offerNextRoom() {
    const isRich = this.score >= NEXT_ROOM_COINS;
    showPopNormalWindow({
      contentText: isRich
        ? '当前火力值高于50万，快进入高级战区赚取高额红包吧！'
        : `当前金币不足${NEXT_ROOM_COINS / 1e4}万,无法切换!`,
      rightBtnText: '确定',
      rightBtnCallBack: () => {
        if (!isRich) return;
        game.gameExitAgainEnterToHigh = true;
        this.room.exitGame();
      },
    });
  }

  /** Lowers the multiple until the coins pay for all bullets of a shot. More coins don't raise it again. */
  private adjustFireMulti() {
    const { score, cur_zi_dan_cost: current, cannon } = this;
    const bullets = cannon.directions.length;
    const affordable = affordableMultiple(score / bullets);
    if (score >= current * bullets || affordable === current) return;
    this.setFortMultip(affordable);
    if (score >= limits().min) showTips('金币紧缺，已为你降低至最优火力值攻击', 2);
  }

  /** Plays the animation for the cannon's new level. */
  upgradeFortLevel(level: number) {
    const { upgradeSkeNode: badge } = this;
    badge.node.active = true;
    setWords(badge.part('number'), Math.max(0, level));
    badge.onComplete = () => {
      badge.node.active = false;
    };
    badge.setAnimation(0, 'idle');
  }

  // Its shots

  /** Fires a shot, if the coins pay for all its bullets. A forced shot ignores the pause between shots. */
  fire(target: fish | null, isForced = false) {
    const { room, cannon } = this;
    const { directions } = cannon;
    // The coins may pay for one bullet only: the card has just begun, or the player has chosen a higher multiple.
    if (directions.length > 1) this.adjustFireMulti();
    const { cur_zi_dan_cost: cost } = this;
    const price = cost * directions.length;
    if (this.currentBulletCount >= MOST_BULLETS) {
      if (clock.now < this.nextBulletsTip) return;
      this.nextBulletsTip = clock.now + BULLETS_TIP_PERIOD;
      showTips('当前子弹数量过多，请稍后发炮');
    } else if (this.score < price) this.refuse();
    else {
      this.updateScore(this.score - price);
      this.currentBulletCount += directions.length;
      room.freeStartTime = clock.now;
      if (!isForced) cannon.heat();
      for (const direction of directions) {
        const shot = { bulletID: room.GLOBAL_BULLET_ID++, cost, lockFish: target };
        cannon.shoot(direction, shot);
        this.report(direction, shot);
      }
      AudioManager.playEffect('audio/shoot');
    }
  }

  /** Reports a bullet to the server. From time to time, the message also requests the list of goods. */
  private report({ angle, offsetPosx }: Direction, { bulletID, cost, lockFish }: Shot) {
    const goods = [
      { goodsID: GOODS_TYPE_COIN, goodsCount: this.score },
      { goodsID: GOODS_SHOT_OFFSET, goodsCount: offsetPosx },
    ];
    this.countedAt = clock.now;
    GameGoodsInfo.spend(cost);
    if (GoodsInfoDataCache.cheackIsResquestGoodsInfo()) {
      goods.push({ goodsID: GOODS_REQUEST, goodsCount: GOODS_REQUEST });
      GameGoodsInfo.expectList();
    }
    FishInfo.sendUserFireRequest(LEVEL, bulletID, angle, cost, goods, lockFish?._fishID ?? -1, this.seat);
  }

  override removeBullet() {
    this.currentBulletCount--;
  }

  /** Ends all fire because there are too few coins, and shows what the player can do. */
  private refuse() {
    if (clock.now < this.nextRefusal) return;
    this.nextRefusal = clock.now + REFUSAL_PERIOD;
    const { room, score, cur_zi_dan_cost: cost } = this;
    const { min } = limits();
    room.skills.stopAllSkillUse();
    // The coins pay for one bullet, but not for the three of a scatter shot.
    if (score >= cost) showTips('当前金币不够发射多颗子弹，请等技能冷却后再发！');
    else if (score >= min) this.adjustFireMulti();
    else room.outOfCoins.offer();
  }
}
