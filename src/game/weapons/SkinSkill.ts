import { type CatchInfo, FishInfo } from '~/common/datamodel/fish/FishInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import type { CMD_FISH } from '~/common/define/CMD_FISH';
import { FishType, kindOf, WeaponKind } from '~/common/define/targets';
import type { Received } from '~/common/net/commands';
import { getDateNumber } from '~/common/tool/dayTimes';
import { serverTime } from '~/common/tool/serverTime';
import { ask, isAsking, PATIENCE } from '~/common/ui/ask';
import { openPrefab, type ScreenName, showPopNormalWindow, showTips } from '~/common/ui/screens';
import { redDot, refill } from '~/common/widget/kit';
import { clamp } from '~/engine/clamp';
import type { Node } from '~/engine/node';
import { storage } from '~/engine/storage';
import type { Button } from '~/engine/widgets/button';
import type { Drawing } from '~/engine/widgets/drawing';
import type { Label } from '~/engine/widgets/label';
import type { Sprite } from '~/engine/widgets/sprite';
import { buyOffer } from '~/platform/payment/purchase';
import type { Countdown } from '../fire/Countdown';
import { ring, stepsOf } from '../fire/ring';
import { RoomFeature } from '../room/RoomFeature';
import { silencedOn } from './SkinSkillHelp';
import { skinSkillButton } from './skinSkillButton';

/** The differences between the skins' skills. */
interface SkinSkillKind {
  skin: number;
  skinName: string;
  /** The message with which the server starts the skill. */
  begun: 'PhoneixStartInfo' | 'WingmanStartInfo';
  /** The message with its total win. */
  finished: 'PhoneixFinishInfo' | 'WingmanFinishInfo';
  /** The skill stops the own fire, so it can't start during another weapon or game. */
  stopsFire?: boolean;
  /** The end of the text for players without the skin. */
  offer: string;
  help: ScreenName;
  /** "Don't show again" holds only for the day. */
  isDaily?: boolean;
  /** The skill's part of its keys in the store. */
  key: string;
  // The button
  picture: string;
  caption: string;
  color: number;
  /** Pixels from the lower edge of the screen to the button. */
  raised: number;
}

/** The energy, as sent by the server. */
interface Energy {
  /** In coins; 0 if the message doesn't say. */
  pool: number;
  /** The price of a charge: this many times the multiple. */
  stakes: number;
  /** Seconds between two casts. */
  cooldown: number;
}

interface SkinPack {
  payID: number;
  payPrice: number;
  payName: string;
}

/** Kinds of catches that don't change the energy: those by weapons. */
const NO_ENERGY: number[] = [kindOf(FishType.FISH_10), WeaponKind.wingmen, WeaponKind.phoenix, WeaponKind.meteors];
const MOST_CHARGES = 999;
/** Darkens the icon during the cooldown, so that the seconds in front of it can be read. */
const DARK = 0x6a6a80;

/**
 * The button of a skill that comes with a skin. The own shots fill its energy, which the server counts in coins. The
 * price of a charge depends on the current multiple. The server starts the skill; then a cooldown begins.
 */
export abstract class SkinSkill extends RoomFeature {
  abstract readonly kind: SkinSkillKind;
  skillBtn!: Button;
  icon!: Sprite;
  /** Covers the button if the player doesn't own the skin or doesn't wear it. */
  lock!: Node;
  /** The number of full charges. The two below show how full the next one is. */
  energyLabel!: Node;
  eneryProgressBar!: Drawing;
  energyPercentLabel!: Label;
  /** Turns behind the button when the skill is ready. */
  glow!: Node;
  coldDown!: Countdown;

  private engergyPool = 0;
  private perBulletNum = 1;
  private cdAllTime = 120;
  protected bGetSkin = false;
  private bUseSkin = false;

  override layout() {
    return skinSkillButton(this);
  }

  override onLoad() {
    this.coldDown.stop();
    this.bind(FishInfo, 'gunLevel', ({ value }) => value && this.onInitSkillPool(this.energyOf(value)));
    this.bind(FishInfo, 'catchFish', ({ value }) => {
      if (value && this.room.isOwnChair(value.chairID) && !NO_ENERGY.includes(value.fishKind))
        this.learnPool(this.poolAfter(value));
    });
    this.bind(FishInfo, this.kind.finished, ({ value }) => {
      if (value && this.room.isOwnChair(value.chairID))
        this.room.banners.celebrate(value.score, `hall/skins/skin_${this.kind.skin}/skinsp`);
    });
    // The player may have bought the skin.
    this.bind(PayInfo, 'paymentNofity', () => AccountInfo.sendIntoSkinInfo());
    this.bind(AccountInfo, 'SkinInfo', () => this.refreshSkinUI());
    this.listen('CHANGE_FORT_MULTI', () => this.updateEnergyLabel());
    this.listen('INIT_MY_SEAT', () => this.updateEnergyLabel());
    // The countdown stops while the phone sleeps, but the server's doesn't.
    this.listen('onReturn', () => this.coldDown.node.active && this.beginCooldown(this.cooldownLeft));
    // The answer may have been lost with the connection, so the request is sent again.
    this.bind(FishInfo, 'gameConfig', () => {
      const { my } = this.room;
      if (my && isAsking(this)) this.cast(my.cur_zi_dan_cost);
    });
    // The player may have won the skin since the hall asked.
    AccountInfo.sendIntoSkinInfo();
    this.refreshSkinUI();
  }

  protected abstract energyOf(level: Received<typeof CMD_FISH.QUERY_GUN_LEVE>): Energy;
  protected abstract poolAfter(caught: CatchInfo): number;
  /** The pack that contains the skin, or null until the hall has sent it. */
  protected abstract get pack(): SkinPack | null;
  /** Asks the server to start the skill. */
  protected abstract cast(multiple: number): void;

  protected refreshSkinUI() {
    const skin = AccountInfo.SkinInfo?.find(({ id }) => id === this.kind.skin);
    this.bGetSkin = skin?.isUnlock === 1;
    this.bUseSkin = skin?.isUseSkin === 1;
    this.updateEnergyLabel();
  }

  // Energy

  private onInitSkillPool({ pool, stakes, cooldown }: Energy) {
    this.perBulletNum = stakes || 1;
    this.cdAllTime = cooldown;
    this.learnPool(pool);
    // The cooldown may have begun in another room.
    if (!this.coldDown.node.active && this.cooldownLeft > 0) this.beginCooldown(this.cooldownLeft);
  }

  /** Seconds until the server allows the next cast. */
  private get cooldownLeft() {
    const left = Number(storage.get(this.cooldownKey)) + this.cdAllTime - serverTime.now() / 1000;
    return clamp(left, 0, this.cdAllTime);
  }

  /** The store's key for the start of the last cast, in Unix seconds. */
  private get cooldownKey() {
    return `${AccountInfo.userId}${this.kind.key}_cd_time`;
  }

  /** Takes the energy from a message, if that says it. */
  private learnPool(coins: number) {
    this.setPool(coins || this.engergyPool);
  }

  private setPool(coins: number) {
    this.engergyPool = Math.max(0, coins);
    this.updateEnergyLabel();
  }

  /** In coins. Infinite until the own seat exists. */
  private get chargePrice() {
    return (this.room.my?.cur_zi_dan_cost ?? Number.POSITIVE_INFINITY) * this.perBulletNum;
  }
  private get engergy() {
    return Math.floor(this.engergyPool / this.chargePrice);
  }

  private updateEnergyLabel() {
    const { engergy, engergyPool, chargePrice, kind } = this;
    const isLocked = !this.bGetSkin || !this.bUseSkin;
    const isCooling = this.coldDown.node.active;
    const isReady = engergy > 0 && !isCooling;
    const next = (engergyPool % chargePrice) / chargePrice || 0;
    this.lock.active = isLocked;
    this.energyLabel.active = !isLocked;
    refill(this.energyLabel, redDot({ count: Math.min(engergy, MOST_CHARGES) }));
    this.energyPercentLabel.text = `${Math.floor(100 * next)}%`;
    this.energyPercentLabel.node.parent!.active = !isLocked && !isCooling;
    this.eneryProgressBar.node.active = !isLocked && !isCooling;
    this.eneryProgressBar.steps = ring(stepsOf(next), [9, `#${kind.color.toString(16)}`]);
    this.icon.grey = !isLocked && !isReady;
    this.icon.node.color = isCooling ? DARK : 0xffffff;
    this.glow.active = isReady && !isLocked;
  }

  /** Runs when the own skill has started: subtracts a charge and begins the cooldown. */
  protected startColdTime() {
    storage.set(this.cooldownKey, String(Math.ceil(serverTime.now() / 1000)));
    this.beginCooldown(this.cdAllTime);
    this.setPool(this.engergyPool - this.chargePrice);
  }

  private beginCooldown(seconds: number) {
    const end = () => {
      this.skillBtn.interactable = true;
      this.updateEnergyLabel();
    };
    this.coldDown.begin(seconds, end, this.cdAllTime);
    this.skillBtn.interactable = false;
    this.updateEnergyLabel();
  }

  // Clicks

  onClickFire() {
    const { kind, room } = this;
    const { skinName, offer, begun, stopsFire } = kind;
    if (!this.bGetSkin)
      showPopNormalWindow({
        contentText: `本技能仅限拥有装备“${skinName}”皮肤之后才可解锁，${offer}`,
        rightBtnText: '充值',
        rightBtnCallBack: () => this.onClickBuy(),
        leftBtnText: '取消',
      });
    else if (!this.bUseSkin)
      showPopNormalWindow({
        contentText: `本技能需要装备“${skinName}”皮肤之后才能使用，快去大厅点击战机装备吧！`,
        rightBtnText: '确定',
      });
    else if (this.engergy < 1) this.explain();
    else if (stopsFire && room.skills.isPaused) showTips('战斗进行中，请稍后再使用！');
    else
      ask(this, FishInfo, begun, () => this.cast(room.my!.cur_zi_dan_cost), {
        isMine: ({ chairID, status }) => status > 0 && room.isOwnChair(chairID),
        seconds: PATIENCE,
      });
  }

  private explain() {
    const { help, key, isDaily } = this.kind;
    const silenced = silencedOn(key);
    if (isDaily ? silenced === getDateNumber() : silenced) showTips('能量不足，继续射击即可积攒能量！');
    else openPrefab(help, this.room.node);
  }

  private onClickBuy() {
    const { pack, room } = this;
    if (pack) buyOffer({ id: pack.payID, price: pack.payPrice, name: pack.payName }, room.node);
  }
}
