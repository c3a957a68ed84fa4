import { AudioManager } from '~/common/audio/AudioManager';
import { ScrollMessageManager } from '~/common/broadcast/ScrollMessageManager';
import { SystemMessages } from '~/common/broadcast/SystemMessages';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { ChatInfo } from '~/common/datamodel/game/ChatInfo';
import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import { TableInfo } from '~/common/datamodel/game/TableInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { GameConnection } from '~/common/net/connections';
import { loadScene, openPrefab, showTips } from '~/common/ui/screens';
import { isReviewed } from '~/config/settings';
import { ENVELOPE_HALL, game } from '~/config/state';
import { by, sequence } from '~/engine/actions';
import { clock } from '~/engine/clock';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { hongBaoNode } from './envelopes/hongBaoNode';
import { VoucherHint } from './envelopes/VoucherHint';
import { AutoFire } from './fire/AutoFire';
import { Firing } from './fire/Firing';
import { SkillCards } from './fire/SkillCards';
import { LevelUp } from './guide/LevelUp';
import { RoomGuide } from './guide/RoomGuide';
import { RobotManager } from './robots/RobotManager';
import { Backdrop } from './room/Backdrop';
import { Banners } from './room/Banners';
import { Catches } from './room/Catches';
import { ExchangeHint } from './room/ExchangeHint';
import { Frost } from './room/Frost';
import { HallReturn } from './room/HallReturn';
import { IdleWatch } from './room/IdleWatch';
import { Menus } from './room/Menus';
import { MoveTip } from './room/MoveTip';
import { Offers } from './room/Offers';
import { OnlineGift } from './room/OnlineGift';
import { OutOfCoins } from './room/OutOfCoins';
import { PlayTime } from './room/PlayTime';
import { Reconnection } from './room/Reconnection';
import type { RoomFeature } from './room/RoomFeature';
import { SeatGames } from './room/SeatGames';
import { Seats } from './room/Seats';
import { Spawning } from './room/Spawning';
import { UpgradePanel } from './room/UpgradePanel';
import type { ownPlayer } from './seat/ownPlayer';
import type { player } from './seat/player';
import { PhoneixLayer } from './weapons/phoenix/PhoneixLayer';
import { WingmanWidget } from './weapons/wingman/WingmanWidget';
import { DataCacheManager } from './world/DataCacheManager';
import { FishManager } from './world/FishManager';
import type { fish } from './world/fish';
import type { RoomController } from './world/RoomController';

/**
 * The controller of the room. It holds what the features share: layers, seats and targets.
 *
 * A feature is a class that extends `RoomFeature` and builds its own nodes. Add it to `features`; in each frame they
 * run in that order. Only features that others call (`room.skills.pauseAllSkillUse(this)`) are members as well. The
 * code in the room imports only the type of this class, and gets the room as an argument or as `FishManager.gameLayer`.
 */
export class gameLayer extends Component implements RoomController {
  // Layers, back to front. Places on those marked (corner) are measured from the bottom left of the screen, on the
  // others from its middle.

  bgNode!: Node;
  bgNode1!: Node;
  bgNode2!: Node;
  /** On the ground, under all targets. */
  bottomLayer!: Node;
  /** The play field: everything that shakes with a big kill. */
  rotateLayer!: Node;
  /** Receives the touches that steer and fire. */
  touchLayer!: Node;
  fishLayer!: Node;
  /** (corner) */
  bulletLayer!: Node;
  /** Seat panels and planes. (corner) */
  playerLayer!: Node;
  /** (corner) */
  coinLayer!: Node;
  effectAnim!: Node;
  effectAnim2!: Node;
  bingoAnim!: Node;
  wordLayer!: Node;
  warningNode!: Node;
  /** Special weapons and their prizes. */
  superLayer!: Node;
  /** The red-envelope bar. */
  hongbao_bg!: Node;

  // Players and targets

  roomIndex = FishManager.getRoomIndex();
  roomNodeIndex = FishManager.getRoomNodeIndex();
  /** By chair, 1 to 4. */
  readonly players: (player | undefined)[] = [];
  /** The own seat. */
  my: ownPlayer | null = null;
  /** Live targets, oldest first. They add and remove themselves. */
  readonly fishData: fish[] = [];
  /** The id of the next own bullet. */
  GLOBAL_BULLET_ID = 1;
  /** A formation is crossing. */
  isCreateMatrix = false;

  /** `clock.now` at the last shot of the own plane. */
  freeStartTime = clock.now;

  readonly seats = new Seats(this);
  readonly frost = new Frost(this);
  readonly firing = new Firing(this);
  readonly skills = new SkillCards(this);
  readonly autoFire = new AutoFire(this);
  readonly catches = new Catches(this);
  readonly games = new SeatGames(this);
  readonly banners = new Banners(this);
  readonly voucherHint = new VoucherHint(this);
  readonly outOfCoins = new OutOfCoins(this);
  readonly upgrade = new UpgradePanel(this);
  readonly guide = new RoomGuide(this);
  readonly playTime = new PlayTime(this);
  readonly idleWatch = new IdleWatch(this);
  /** In the order in which they run. Those with nodes around the play field are also drawn in this order. */
  readonly features: RoomFeature[] = [
    this.seats,
    new Spawning(this),
    this.catches,
    this.frost,
    this.firing,
    this.games,
    this.banners,
    new MoveTip(this),
    this.skills,
    this.autoFire,
    new hongBaoNode(this),
    this.voucherHint,
    new PhoneixLayer(this),
    new WingmanWidget(this),
    new Backdrop(this),
    new Reconnection(this),
    new ExchangeHint(this),
    new Menus(this),
    new OnlineGift(this),
    new Offers(this),
    this.outOfCoins,
    this.upgrade,
    new LevelUp(this),
    this.guide,
    this.playTime,
    this.idleWatch,
    new RobotManager(this),
  ];
  private readonly messages = new SystemMessages(this, true);
  private isLeaving = false;

  override onLoad() {
    FishManager.setSceneGameLayer(this);
    GoodsInfoDataCache.setIsGame(true);
    ChatInfo.clearChatList();
    ScrollMessageManager.clearShowScrollMessage();
    game.getHongBao = 0;
    FishInfo.clearData();
    this.bind(FishInfo, 'gameConfig', () => this.restore());
    // Before the features' own requests: a server may ignore what comes earlier.
    TableInfo.sendGameOptionRequest(true);
    for (const feature of this.features) this.node.addComponent(feature);
    this.node.addComponent(this.messages);
    this.node.addComponent(new HallReturn());
    AudioManager.playMusic('audio/bgm_room', true);
  }

  override start() {
    this.hongbao_bg.active = !isReviewed();
  }

  override onDestroy() {
    GameConnection.closeConnect();
    GoodsInfoDataCache.setIsGame(false);
    game.isVipRoom = false;
    FishManager.setSceneGameLayer(null);
    FishInfo.clearFortInfoData();
    DataCacheManager.clearDataCache();
  }

  /** Runs at the start and after each lost connection: the server begins with an empty sky. */
  private restore() {
    this.GLOBAL_BULLET_ID = 1;
    this.fishLayer.removeAllChildren();
    this.fishData.length = 0;
    GameGoodsInfo.sendGoodslistInfoRequest();
    TableInfo.sendRobotControlInfoListRequest();
    this.seats.initPlayers();
    // The others may have seen the player leave and come back.
    this.seats.sendPlace();
  }

  isOwnChair(chair: number) {
    return chair === this.my?.seat;
  }

  /** Finds a live target by the server's id for it. */
  getFishByFishid(id: number) {
    return this.fishData.find((target) => target._fishID === id);
  }

  /** Leaves the room after some seconds, in which the player can read the reason. */
  leave(seconds: number, reason?: string) {
    if (reason) showTips(reason);
    this.scheduleOnce(() => this.exitGame(), seconds);
  }

  /**
   * Gives up the seat and returns to the hall that the player came from. Until then the targets fly on, but the room
   * ignores all messages.
   */
  exitGame() {
    if (this.isLeaving) return;
    this.isLeaving = true;
    for (const component of [this, this.messages, this.my, ...this.features]) component?.letGo();
    this.my = null;
    TableInfo.sendUserStandUpRequest(true);
    this.scheduleOnce(() => loadScene(game.enterGameType === ENVELOPE_HALL ? 'hongbaoLayer' : 'hallLayer'), 1);
  }

  // Called by targets

  showSpecialPlaneAppear(type: number, level: string) {
    const warn = () => {
      const warning = openPrefab('specialBossComing', this.warningNode);
      warning?.showWarning(type, level);
      return warning?.node;
    };
    this.banners.show(warn, 5);
  }
  onCatchSmallBomFish(bomb: fish, ids: number[], chair: number) {
    FishInfo.sendCatchSweepFishRequest(chair, bomb._fishID, ids);
  }
  /** Shows or hides the mark over a plane whose seat plays a special game. */
  onSpecialFunnyTip(chair: number, isShown: boolean) {
    this.players[chair]?.cannon.showSpeicalMark(isShown);
  }
  /** Shakes the play field and the background. The moves add up to zero, also when shakes overlap. */
  screenShake(strength = 1) {
    for (const node of [this.rotateLayer, this.bgNode, this.bgNode1, this.bgNode2])
      node.runAction(sequence(...SHAKE.map(([x, y]) => by(0.05, { x: x * strength, y: y * strength }))));
  }
}

/** The moves of a shake, in pixels. */
const SHAKE = [
  [25, 20],
  [-45, -35],
  [40, 30],
  [-35, -25],
  [30, 20],
  [-15, -10],
] as const;
