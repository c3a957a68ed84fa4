import { AudioManager } from '~/common/audio/AudioManager';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { HallExternInfo } from '~/common/datamodel/hall/HallExternInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import type { CMD_FISH } from '~/common/define/CMD_FISH';
import { GOODS_TYPE_GIFT } from '~/common/define/goods';
import { GuideManager } from '~/common/guide/GuideManager';
import type { Received } from '~/common/net/commands';
import { onNewDay } from '~/common/ui/newDay';
import { isCovered, openPrefab, showTips } from '~/common/ui/screens';
import { ndoeScheduleGlobal } from '~/common/widget/nodeTimers';
import { game, session } from '~/config/state';
import { sequence, to } from '~/engine/actions';
import type { Node } from '~/engine/node';
import { storage } from '~/engine/storage';
import type { Label } from '~/engine/widgets/label';
import type { Skeleton } from '~/engine/widgets/skeleton';
import { RoomFeature } from '../room/RoomFeature';
import { envelopeBar, showLevel } from './envelopeBar';
import { isSpeedUpOffered } from './speedUp/reminder';

/** Seconds between two starts of the rocket. */
const LAUNCH = 60;
/** Seconds after which the game server knows of a payment, too. */
const BOOKED = 3;

/** The red envelope that fills with each own shot, and can be opened once it is full. */
export class hongBaoNode extends RoomFeature {
  /** The envelope with everything that belongs to it except the rocket. */
  bar!: Node;
  needPaoCount_label!: Label;
  /** Below the envelope: the shots that are missing, or a note that it is full. */
  kaipao_node!: Node;
  fuli_node!: Node;
  /** Covers the part that is still empty, down to the line. */
  layerMask!: Node;
  ef_line!: Node;
  /** The light behind a full one. */
  ef_full!: Node;
  handClick!: Node;
  /** The amount in a new player's first envelope. */
  hongbaoCountLabel!: Label;
  jiasuBtn!: Node;
  jiasuRocketNode!: Skeleton;
  /** The next full envelope opens by itself. */
  private isSecondRedPack = false;
  /** The full envelope has opened by itself. If the player closes it, it stays closed, whatever the server repeats. */
  private hasOpened = false;

  override layout() {
    const all = envelopeBar(this);
    this.room.hongbao_bg = this.bar;
    return all;
  }

  override onLoad() {
    // Also after a lost connection, which may have taken the first answer with it.
    this.bind(FishInfo, 'gameConfig', () => FishInfo.sendGunLevelRequest());
    this.bind(FishInfo, 'hongbaoInfo', () => this.refreshUI());
    this.bind(FishInfo, 'gunLevel', ({ value }) => {
      this.isSecondRedPack = value?.isSecondRedPack ?? false;
      this.refreshUI();
    });
    this.bind(FishInfo, 'backDoHongbaoInfo', ({ value }) => value && this.hongbaoBack(value));
    this.bind(PayInfo, 'hongbaoJiasu', ({ value }) => {
      if (value) this.jiasuBtn.active = isSpeedUpOffered();
    });
    // After buying the speed-up, the player needs fewer shots.
    this.bind(PayInfo, 'paymentNofity', () => {
      this.request();
      this.scheduleOnce(() => FishInfo.sendGunLevelRequest(), BOOKED);
    });
    this.listen('guideEnd', () => this.request());
    // The first envelopes of a day take fewer shots.
    onNewDay(this, () => this.request());
    PayInfo.sendHongbaoJiasu();
    ndoeScheduleGlobal(this.jiasuRocketNode.node, LAUNCH, () => {
      this.jiasuRocketNode.setAnimation(0, 'fly');
      this.jiasuRocketNode.addAnimation(0, 'idle', true);
    });
  }

  /** Opens the popup, also while the envelope isn't full: the popup says so. */
  onClickHongBao(isAutomatic = false) {
    // The tutorial's next step is the exchange.
    if (GuideManager.checkIsShowGuide('clickExchange0dian3')) return;
    const shots = FishInfo.hongbaoInfo?.bulletNum ?? 0;
    openPrefab('hongBaoRewardNode', null, { before: (popup) => popup.init(shots, isAutomatic) });
  }

  onClickHelp() {
    showTips(`每${game.PaoCount}炮得到奖励！`);
  }

  onCLickHongbaojiasu() {
    openPrefab('hongbaoJiasuLayer', this.room.node);
  }

  private request() {
    PayInfo.sendHongbaoJiasu();
    FishInfo.sendGunLevelRequest();
  }

  private refreshUI() {
    const shots = FishInfo.hongbaoInfo?.bulletNum;
    if (shots === undefined || game.PaoCount <= 0) return;
    const left = game.PaoCount - shots;
    const isFull = left <= 0;
    game.needPaoCount = left;
    this.needPaoCount_label.text = left;
    if (isFull && !this.ef_full.active) this.cheer();
    this.kaipao_node.active = this.ef_line.active = !isFull;
    this.fuli_node.active = this.ef_full.active = isFull;
    this.handClick.active = isFull && !session.isNewPlayer;
    this.hongbaoCountLabel.node.active = session.isNewPlayer && !storage.get(this.key);
    showLevel(this, Math.min(1, shots / game.PaoCount));
    if (!isFull) return;
    if (!session.isNewPlayer) this.openByItself();
    // Again with each shot, in case no answer came.
    else if (GuideManager.checkIsShowGuide('clickHongbaoBtn')) GuideManager.startNextGuide();
  }

  private cheer() {
    AudioManager.playEffect('audio/sign_in');
    this.bar.runAction(sequence(to(0.12, { scale: 1.25 }), to(0.2, { scale: 1 })));
  }

  /** Opens the popup unless something else is open. In that case the next shot tries again. */
  private openByItself() {
    const vouchers = GoodsInfoDataCache.getGoodsInfoByID(GOODS_TYPE_GIFT).goodsCount;
    if (!this.isSecondRedPack || this.hasOpened || vouchers < 1 || isCovered()) return;
    this.isSecondRedPack = false;
    this.hasOpened = true;
    this.onClickHongBao(true);
  }

  private hongbaoBack({ code, num }: Received<typeof CMD_FISH.OPEN_HONGBAO>) {
    if (code !== 0) {
      showTips(`红包领取错误${code}`);
      // The server wants more shots than this client knew of.
      this.request();
      return;
    }
    this.hasOpened = false;
    // The next envelope may take more shots.
    FishInfo.sendGunLevelRequest();
    game.getHongBao += num;
    storage.set(this.key, '1');
    this.hongbaoCountLabel.node.active = false;
    HallExternInfo.sendRequestQueryExchangeItem();
  }

  /** Storage key that is set once the player has opened an envelope on this device. */
  private get key() {
    return `hongbao${AccountInfo.userId}`;
  }
}
