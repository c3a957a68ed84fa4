import { AudioManager } from '~/common/audio/AudioManager';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import type { RoomUserRecord } from '~/common/datamodel/game/roomUsers';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { GOODS_REQUEST, GOODS_SHOT_OFFSET, GOODS_TYPE_COIN, GOODS_TYPE_GIFT } from '~/common/define/goods';
import { FormotGameNickName } from '~/common/tool/format';
import { openPrefab, showPopNormalWindow, showTips } from '~/common/ui/screens';
import { setWords } from '~/common/widget/motion';
import { showFor } from '~/common/widget/nodeTimers';
import { isReviewed } from '~/config/settings';
import { game } from '~/config/state';
import { type Point, sequence, to } from '~/engine/actions';
import { clock } from '~/engine/clock';
import type { Node } from '~/engine/node';
import { BindTool } from '~/engine/observable';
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

/** So many own bullets fly at once. */
const MOST_BULLETS = 50;
const BULLETS_TIP_PERIOD = 5;
const REFUSAL_PERIOD = 1;
const COIN_PERIOD = 0.05;

/** The next room is for players with so many coins. */
const NEXT_ROOM_COINS = 5_000_000;

/** Where the list of multiples stands: above the own bar, and what sits on its edge. */
const LIST_FOOT = 204;

declare module '~/engine/events' {
  interface Events {
    /** The own shots have another multiple. */
    CHANGE_FORT_MULTI: { multi: number };
  }
}

/** The own seat: the bar at the bottom, with the multiple to choose; its shots cost what the player has. */
export class ownPlayer extends player {
  readonly mainPlayer = true;
  m_name_label!: Label;
  m_gift_label!: Label;
  m_bullet_cost_label!: Label;
  m_pochan!: Node;
  goldIcon!: Node;
  game_exchangeBtn!: Node;
  /** Vouchers and the way to exchange them. */
  vouchers!: Node;
  tipNode!: Node;
  newsList!: GainLines;
  upgradeSkeNode!: Skeleton;

  /** Own bullets that fly. */
  private currentBulletCount = 0;
  private nextBulletsTip = 0;
  private nextRefusal = 0;
  private nextCoin = 0;
  private choices: Node | null = null;

  override init(room: gameLayer, userInfo: RoomUserRecord) {
    super.init(room, userInfo);
    const { nickName, gunLevel } = userInfo;
    if (gunLevel && fitMultiple(gunLevel) >= FIRST_CHOICE) room.skills.unlock();
    this.vouchers.active = !isReviewed();
    this.m_bullet_cost_label.text = this.cur_zi_dan_cost;
    this.m_name_label.text = `${FormotGameNickName(nickName, 6)} ${this.seat}`;
    this.refreshGoods();
    this.bind(FishInfo, 'backDoHongbaoInfo', ({ value }) => this.changeGift(value?.num));
  }

  // What it has

  /** What the inventory says. */
  refreshGoods() {
    const countOf = (goodsID: number) => GoodsInfoDataCache.getGoodsInfoByID(goodsID).goodsCount;
    this.updateScore(countOf(GOODS_TYPE_COIN));
    this.updateGift(countOf(GOODS_TYPE_GIFT));
  }

  override updateScore(coins = 0) {
    super.updateScore(coins);
    this.m_pochan.active = coins < limits().min;
    this.adjustFireMulti();
    // Without an announcement: whoever hears one would set the coins again.
    GoodsInfoDataCache.setGoodsInfoByID(GOODS_TYPE_COIN, coins, false);
  }

  override updateGift(vouchers: number) {
    super.updateGift(vouchers);
    this.m_gift_label.text = vouchers;
    GoodsInfoDataCache.setGoodsInfoByID(GOODS_TYPE_GIFT, vouchers, false);
  }

  override takeWin(won: number) {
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

  /** Coins end at their counter. */
  override getCoinWorldPos(): Point {
    const { x, y } = this.goldIcon.toWorld();
    return { x: x + 40, y };
  }

  /** Each coin rings and makes its counter jump, but several at once only once. */
  override onCoinLanded() {
    if (clock.now < this.nextCoin) return;
    this.nextCoin = clock.now + COIN_PERIOD;
    AudioManager.playEffect('audio/coin');
    this.goldIcon.stopActionByTag('jump');
    this.goldIcon.runAction(sequence(to(0.04, { scale: 1.4 }), to(0.12, { scale: 1.08 })), 'jump');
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

  /** The only way to change the multiple: by the player, by a new level of his cannon, or because his coins run low. */
  setFortMultip(multiple: number) {
    if (!multiple) return;
    if (this.room.roomIndex === ROOM_WITH_NEXT && multiple > limits().max) return this.offerNextRoom();
    const multi = fitMultiple(multiple);
    this.cur_zi_dan_cost = multi;
    this.m_bullet_cost_label.text = multi;
    rememberMultiple(multi);
    BindTool.dispatchEvent('CHANGE_FORT_MULTI', { multi });
  }

  /** The next multiple up or down. */
  stepMultiple(step: 1 | -1) {
    const further = choicesOf(this.userInfo).filter((multiple) => (multiple - this.cur_zi_dan_cost) * step > 0);
    this.setFortMultip(further.at(step > 0 ? 0 : -1) ?? 0);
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

  /** Lowers the multiple to what the coins pay for. There it stays: more coins don't raise it again. */
  private adjustFireMulti() {
    const { score, cur_zi_dan_cost: current } = this;
    const affordable = affordableMultiple(score);
    if (score >= current || affordable === current) return;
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

  // Its shots

  /** One shot, if the seat can pay for all its bullets. A forced one neither waits for the plane to cool nor heats it. */
  fire(target: fish | null, isForced = false) {
    const { room, cannon, cur_zi_dan_cost: cost } = this;
    const { directions } = cannon;
    const price = cost * directions.length;
    if (this.currentBulletCount >= MOST_BULLETS) {
      if (clock.now < this.nextBulletsTip) return;
      this.nextBulletsTip = clock.now + BULLETS_TIP_PERIOD;
      showTips('当前子弹数量过多，请稍后发炮');
    } else if (this.score < price) this.refuse();
    else {
      this.score -= price;
      this.currentBulletCount += directions.length;
      room.freeStartTime = clock.now;
      if (!isForced) cannon.heat();
      for (const direction of directions) {
        const shot = { bulletID: room.GLOBAL_BULLET_ID++, cost, lockFish: target };
        cannon.shoot(direction, shot);
        this.report(direction, shot);
      }
      this.updateScore(this.score);
      AudioManager.playEffect('audio/shoot');
    }
  }

  /** Sends a bullet to the server, and now and then asks for the list of all goods with it. */
  private report({ angle, offsetPosx }: Direction, { bulletID, cost, lockFish }: Shot) {
    const goods = [
      { goodsID: GOODS_TYPE_COIN, goodsCount: this.score },
      { goodsID: GOODS_SHOT_OFFSET, goodsCount: offsetPosx },
    ];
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

  /** There are too few coins: all firing ends, and the player hears what he can do. */
  private refuse() {
    if (clock.now < this.nextRefusal) return;
    this.nextRefusal = clock.now + REFUSAL_PERIOD;
    const { room, score, cur_zi_dan_cost: cost } = this;
    const { min } = limits();
    room.skills.stopAllSkillUse();
    // They would pay for one bullet, so it was a fan.
    if (score >= cost) showTips('当前金币不够发射多颗子弹，请等技能冷却后再发！');
    else if (score >= min) this.adjustFireMulti();
    else room.outOfCoins.offer();
  }
}
