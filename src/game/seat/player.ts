import { AudioManager } from '~/common/audio/AudioManager';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import type { RoomUserRecord } from '~/common/datamodel/game/roomUsers';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { GOODS_TYPE_COIN, GOODS_TYPE_GIFT, GOODS_TYPE_SCATTER } from '~/common/define/goods';
import { FormotGameNickName } from '~/common/tool/format';
import { openPrefab, showPopNormalWindow, showTips } from '~/common/ui/screens';
import { headPicture, updateImage } from '~/common/widget/assets';
import { setWords } from '~/common/widget/motion';
import { showFor } from '~/common/widget/nodeTimers';
import { isReviewed } from '~/config/settings';
import { game } from '~/config/state';
import { type Point, to } from '~/engine/actions';
import { clock } from '~/engine/clock';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { BindTool } from '~/engine/observable';
import { view } from '~/engine/view';
import type { Label } from '~/engine/widgets/label';
import type { Skeleton } from '~/engine/widgets/skeleton';
import type { Sprite } from '~/engine/widgets/sprite';
import { cannon, type Direction } from '../fire/cannon';
import { headingOf } from '../fire/flight';
import { checkFishValid } from '../fire/targets';
import type { gameLayer } from '../gameLayer';
import type { fish } from '../world/fish';
import { AimLine } from './AimLine';
import type { CoinCount } from './CoinCount';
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
  startingMultiple,
} from './multiples';

/** So many own bullets fly at once. */
const MOST_BULLETS = 50;
const FAN = 3;
const BULLETS_TIP_PERIOD = 5;
const REFUSAL_PERIOD = 1;

/** The next room is for players with so many coins. */
const NEXT_ROOM_COINS = 5_000_000;

const HIGHEST_BADGE = 9;
const BAR_HEIGHT = 164;

interface EchoedShot extends Direction {
  cost: number;
  bulletID: number;
}

/** One seat at the table: the own one as the bar at the bottom, another's as a box at the top right. */
export class player extends Component {
  // The own bar
  bg!: Node;
  m_name_label!: Label;
  m_coin_label!: CoinCount;
  m_gift_label!: Label;
  m_bullet_cost_label!: Label;
  m_pochan!: Node;
  vip_small_1!: Sprite;
  goldIcon!: Node;
  game_exchangeBtn!: Node;
  /** Vouchers and the way to exchange them. */
  vouchers!: Node;
  tipNode!: Node;
  newsList!: GainLines;
  upgradeSkeNode!: Skeleton;
  // Another seat's box
  otherBg!: Node;
  otherNameLabel!: Label;
  otherCoinLabel!: CoinCount;
  headIcon!: Sprite;
  vipLevelSp!: Sprite;

  userInfo!: RoomUserRecord;
  /** The own seat. */
  mainPlayer = false;
  /** 1 to 4. */
  seat = 0;
  /** Coins, as this client counts them. */
  score = 0;
  gift = 0;
  /** The multiple of its shots. */
  cur_zi_dan_cost = 0;
  /** The seat's plane. */
  cannon!: cannon;
  /** What its shots follow. */
  lockFish: fish | null = null;

  private room!: gameLayer;
  private lastLockFish: fish | null = null;
  private readonly aimLine = new AimLine();
  private readonly echoes: EchoedShot[] = [];
  /** Own bullets that fly. */
  private currentBulletCount = 0;
  private nextBulletsTip = 0;
  private nextRefusal = 0;
  private choices: Node | null = null;

  override onDestroy() {
    this.cannon.destroy();
  }

  /** Takes the seat for a user, and brings his plane into the room. */
  init(room: gameLayer, userInfo: RoomUserRecord) {
    const { userID, chairID, gold, memberOrder } = userInfo;
    this.room = room;
    this.userInfo = userInfo;
    this.seat = chairID;
    this.mainPlayer = userID === AccountInfo.userId;
    this.bg.active = this.mainPlayer;
    this.otherBg.active = !this.mainPlayer;
    this.cur_zi_dan_cost = startingMultiple(userInfo);
    this.cannon = new cannon(room, this).setPosition(view.width / 2, 150);
    room.playerLayer.addChild(this.cannon, this.mainPlayer ? 1 : -1);
    this.node.addChild(this.aimLine);
    this.updateVip(memberOrder);
    if (this.mainPlayer) this.initOwn();
    else {
      this.otherNameLabel.text = `ID:${userID}`;
      updateImage(this.headIcon, userInfo.platformFace || headPicture(userInfo.faceID));
      this.updateScore(gold);
    }
  }

  private initOwn() {
    const { nickName, gunLevel } = this.userInfo;
    if (gunLevel && fitMultiple(gunLevel) >= FIRST_CHOICE) this.room.skills.unlock();
    this.vouchers.active = !isReviewed();
    this.m_bullet_cost_label.text = this.cur_zi_dan_cost;
    this.m_name_label.text = `${FormotGameNickName(nickName, 6)} ${this.seat}`;
    this.refreshGoods();
    this.bind(FishInfo, 'backDoHongbaoInfo', ({ value }) => this.changeGift(value?.num));
  }

  /** The number of the skin that its plane wears. */
  get skin() {
    return this.userInfo.skinID || 1;
  }

  // What it has

  /** The own seat has what the inventory says. */
  refreshGoods() {
    const countOf = (goodsID: number) => GoodsInfoDataCache.getGoodsInfoByID(goodsID).goodsCount;
    this.updateScore(countOf(GOODS_TYPE_COIN));
    this.updateGift(countOf(GOODS_TYPE_GIFT));
  }

  updateScore(coins = 0) {
    const { mainPlayer } = this;
    this.score = coins;
    (mainPlayer ? this.m_coin_label : this.otherCoinLabel).show(coins);
    if (!mainPlayer) return;
    this.m_pochan.active = coins < limits().min;
    this.adjustFireMulti();
    // Without an announcement: whoever hears one would set the coins again.
    GoodsInfoDataCache.setGoodsInfoByID(GOODS_TYPE_COIN, coins, false);
  }

  updateGift(vouchers: number) {
    this.gift = vouchers;
    this.m_gift_label.text = vouchers;
    if (this.mainPlayer) GoodsInfoDataCache.setGoodsInfoByID(GOODS_TYPE_GIFT, vouchers, false);
  }

  changeGift(won = 0) {
    this.updateGift(this.gift + won);
  }

  /** A win, which may be of vouchers, too. */
  changeScore(won: number, isLiquan = false) {
    if (isLiquan) this.changeGift(won);
    if (won <= 0) return;
    if (this.mainPlayer) this.newsList.add(won);
    this.updateScore(this.score + won);
  }

  updateVip(level: number) {
    this.userInfo.memberOrder = level;
    const badge = this.mainPlayer ? this.vip_small_1 : this.vipLevelSp;
    badge.node.active = level > 0 && !(this.mainPlayer && isReviewed());
    badge.path = `hall/vipMsg/v${Math.min(level, HIGHEST_BADGE)}`;
  }

  openShop() {
    openPrefab('shopLayer', this.room.node);
  }
  openExchange() {
    openPrefab('exchangeLayerNew', this.room.node);
  }

  /** In the world: where goods fly to. */
  getFortWorldPos(): Point {
    return this.node.toWorld();
  }
  /** And where what is paid in coins ends: at the counter of the own seat. */
  getCoinWorldPos(): Point {
    if (!this.mainPlayer) return this.getFortWorldPos();
    const { x, y } = this.goldIcon.toWorld();
    return { x: x + 40, y };
  }

  /** Places are told in steps; the plane glides from one to the next. */
  updateFortPos(x: number, y: number) {
    this.cannon.stopActionByTag('glide');
    this.cannon.runAction(to(0.06, { x, y }), 'glide');
  }

  /** Few red envelopes are left: a voice says where more are to be had. */
  showHongBaoTip() {
    AudioManager.playEffect('audio/HuoLiZhiGuide_1');
    showFor(this.tipNode, 5);
  }
  hideHongBaoTip() {
    this.tipNode.active = false;
  }

  // The multiple of its shots

  setFortMultip(multiple: number) {
    if (!multiple) return;
    if (this.room.roomIndex === ROOM_WITH_NEXT && multiple > limits().max) this.offerNextRoom();
    else this.cur_zi_dan_cost = fitMultiple(multiple);
    this.m_bullet_cost_label.text = this.cur_zi_dan_cost;
    rememberMultiple(this.cur_zi_dan_cost);
    BindTool.dispatchEvent('CHANGE_FORT_MULTI', { multi: this.cur_zi_dan_cost });
  }

  /** The next multiple up or down, for players who have a choice. */
  stepMultiple(step: 1 | -1) {
    AudioManager.playEffect('audio/click');
    const choices = choicesOf(this.userInfo);
    const at = choices.indexOf(this.cur_zi_dan_cost);
    if (at >= 0 && this.hasChoice) this.setFortMultip(choices[at + step] ?? 0);
  }

  get hasChoice() {
    return this.userInfo.gunLevel > FIRST_CHOICE;
  }

  /** Opens the list of multiples, or closes it. */
  toggleChoices() {
    AudioManager.playEffect('audio/click');
    if (this.choices?.isValid) this.choices.destroy();
    else {
      this.choices = multipleList(choicesOf(this.userInfo), this.cur_zi_dan_cost, (multiple = 0) => {
        this.choices?.destroy();
        this.setFortMultip(multiple);
      });
      this.node.addChild(this.choices.setPosition(0, BAR_HEIGHT));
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

  /** Coins that no longer pay for a shot lower its multiple. */
  private adjustFireMulti() {
    const { score, cur_zi_dan_cost, userInfo } = this;
    if (score >= cur_zi_dan_cost) return;
    const affordable = affordableMultiple(score);
    if (affordable === cur_zi_dan_cost || (userInfo.gunLevel && userInfo.gunLevel < affordable)) return;
    this.setFortMultip(affordable);
    if (score >= limits().min) showTips('金币紧缺，已为你降低至最优火力值攻击', 2);
  }

  /** Celebrates the cannon's new level. */
  upgradeFortLevel(level: number) {
    const { upgradeSkeNode: badge } = this;
    badge.node.active = true;
    setWords(badge.part('number'), Math.max(0, level));
    badge.onComplete = () => {
      badge.node.active = false;
    };
    badge.setAnimation(0, 'idle');
  }

  // Own shots

  /** One shot, or with scatter a fan, if the seat can pay for it. */
  fire(target: fish | null, isForced = false) {
    const isFan = this.cannon.runs(GOODS_TYPE_SCATTER);
    const bullets = isFan ? FAN : 1;
    const cost = this.cur_zi_dan_cost * bullets;
    if (this.currentBulletCount >= MOST_BULLETS) {
      if (clock.now < this.nextBulletsTip) return;
      this.nextBulletsTip = clock.now + BULLETS_TIP_PERIOD;
      showTips('当前子弹数量过多，请稍后发炮');
    } else if (this.score < cost) this.refuse(isFan);
    else {
      this.score -= cost;
      GameGoodsInfo.spend(cost);
      this.currentBulletCount += bullets;
      this.room.freeStartTime = clock.now;
      this.cannon.fire(target, isForced);
      this.updateScore(this.score);
      AudioManager.playEffect('audio/shoot');
    }
  }

  /** One of its bullets is gone. */
  removeBullet() {
    this.currentBulletCount--;
  }

  /** There are too few coins: all firing ends, and the player hears what he can do. */
  private refuse(isFan: boolean) {
    if (clock.now < this.nextRefusal) return;
    this.nextRefusal = clock.now + REFUSAL_PERIOD;
    const { room, score, cur_zi_dan_cost: cost } = this;
    const { min } = limits();
    room.skills.stopAllSkillUse();
    if (isFan && score >= cost) showTips('当前金币不够发射多颗子弹，请等技能冷却后再发！');
    else if (score >= min) showTips('当前金币不够发射此倍数炮,请切换低倍炮!');
    else this.openShop();
  }

  // Others' shots

  /** Another seat's shot waits its turn. */
  fireToDirection(angle: number, cost: number, bulletID: number, offsetPosx: number) {
    if (!this.mainPlayer) this.echoes.push({ angle, cost, bulletID, offsetPosx });
  }

  /** One shot a frame; fans come as three messages and leave together. */
  override update() {
    const { echoes } = this;
    const together = this.cannon.runs(GOODS_TYPE_SCATTER) ? FAN : 1;
    if (echoes.length >= together) for (const shot of echoes.splice(0, together)) this.replay(shot);
  }

  private replay({ cost, bulletID, ...direction }: EchoedShot) {
    this.cannon.shoot(direction, { bulletID, cost, lockFish: this.lockFish });
    this.cur_zi_dan_cost = cost;
    if (this.score < cost) return;
    this.score -= cost;
    // People tell their coins with each shot.
    if (this.userInfo.isRobot) this.updateScore(this.score);
  }

  // The locked target

  setLockFish(target: fish | null) {
    if (target && target !== this.lockFish) this.aimLine.restart();
    this.lockFish = target;
  }
  setLastLockFish(target: fish | null) {
    this.lastLockFish = target;
  }
  getLastLockFish() {
    return this.lastLockFish;
  }

  /** From the seat's plane to the target, in degrees, clockwise from straight up. */
  getFishAngle(target: fish) {
    return headingOf(this.cannon.fortObj.toWorld(), target.getFishPos());
  }

  /** Keeps the line on the target for as long as that can be shot at. */
  showAimLine() {
    if (!checkFishValid(this.lockFish)) this.lockFish = null;
    const { node, lockFish, aimLine, cannon } = this;
    if (lockFish && this.score > 0)
      aimLine.show(node.toLocal(cannon.fortObj.toWorld()), node.toLocal(lockFish.getFishPos()));
    else aimLine.active = false;
  }
}
