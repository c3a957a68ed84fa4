import { CMD_FISH } from '~/common/define/CMD_FISH';
import { CHAIRS } from '~/common/define/seats';
import type { Received } from '~/common/net/commands';
import { GameConnection, receive, toGame } from '~/common/net/connections';
import type { Read, Sent } from '~/common/net/ProtoBuilder';
import { game } from '~/config/state';
import { type Change, observable } from '~/engine/observable';
import { showTips } from '../../ui/screens';
import { roomUsers } from '../game/roomUsers';
import { AccountInfo } from '../hall/AccountInfo';

/** Skills as robots name them; players name theirs by the card's goods id. */
export const FAST_SKILL = 1;
export const LOCAK_FISH = 2;
export const RAPIDLY_SKILL = 3;

const MIN_MULTIPLE = 100;

/** What is kept by chair has room for no others; 0 is a chair that was not named. */
const isChair = (chair: number) => chair === 0 || CHAIRS.includes(chair);

export type SpawnItem = Read<'game.fish.s2c.SpawnItem'>;
export type FormationItem = Read<'game.fish.s2c.SwitchScene.Item'>;
export type MoveInfo = Received<typeof CMD_FISH.MOVE_BULLET>;
type GameConfig = Received<typeof CMD_FISH.GAME_CONFIG>;
type CannonLevel = Received<typeof CMD_FISH.QUERY_GUN_LEVE>;

/** One target destroyed. */
export interface CatchInfo extends Omit<Received<typeof CMD_FISH.CATCH_FISH>, 'baojiNum'> {
  bCrit: boolean;
}

/** What is known of a chair's cannon: its look and level, the multiple of its first shot, or all of them. */
interface FortInfo {
  chairID: number;
  fortOption?: number;
  fortLevel?: number;
  cost?: number;
}

/** The red envelope: the shots counted toward it and, once one was opened, what was in it. */
type HongbaoInfo = { bulletNum: number } & Partial<Received<typeof CMD_FISH.OPEN_HONGBAO>>;

/** A whole number, the fraction dropped; what is no number counts as 0. */
const whole = (value: number | string | undefined) => Math.trunc(Number(value)) || 0;

/**
 * The protocol of the play itself. What the room wants goes out through the send operations; whatever the server says
 * lands in a field, and the room follows the fields.
 */
class FishInfoModel extends observable('FishInfo', () => ({
  userFireInfo: null as Received<typeof CMD_FISH.USER_FIRE> | null,
  userSkillStatusInfo: null as Received<typeof CMD_FISH.FISH_SKILL_STATUS> | null,
  /** Whether the card that was asked for will be used. */
  userSkillResult: null as Received<typeof CMD_FISH.USER_Skill> | null,
  userFortInfo: null as Received<typeof CMD_FISH.USER_FORT> | null,
  catchSweepFishResult: null as Received<typeof CMD_FISH.CATCH_SWEEP_FISH> | null,
  sceneEnd: false,
  switchScene: null as Received<typeof CMD_FISH.SWITCH_SCENE> | null,
  gameConfig: null as GameConfig | null,
  gameScene: null as Received<typeof CMD_FISH.GAME_SCENE> | null,
  exchangeFishScore: null as Received<typeof CMD_FISH.EXCHANGE_FISH_SCORE> | null,
  treasureBox: null as Received<typeof CMD_FISH.TREASURE_BOX> | null,
  catchFish: null as CatchInfo | null,
  lockTimeOut: false,
  bulletCompensate: null as Received<typeof CMD_FISH.BULLET_COMPENSATE> | null,
  fishSpawnList: null as SpawnItem[] | null,
  /** By chair; only ever changed in place, so its event never fires. */
  userFortInfoList: [] as (FortInfo | undefined)[],
  hongbaoInfo: null as HongbaoInfo | null,
  backDoHongbaoInfo: null as Received<typeof CMD_FISH.OPEN_HONGBAO> | null,
  BackMoveBullet: null as MoveInfo | null,
  gunLevel: null as CannonLevel | null,
  kill5Plane: null as Received<typeof CMD_FISH.KILL5PLANE> | null,
  upGunLevelTo1K: null as Received<typeof CMD_FISH.UPGUNLEVELTO1K> | null,
  /** The own cannon's level after its last rise. */
  paoLv: MIN_MULTIPLE,
  startMonkeyGift: null as Received<typeof CMD_FISH.STARTMONKEYGIFT> | null,
  doMonkeyGift: null as Received<typeof CMD_FISH.DOMONKEYGIFT> | null,
  endMonkeyGift: null as Received<typeof CMD_FISH.ENDMONKEYGIFT> | null,
  MeteorStatus: null as Received<typeof CMD_FISH.METEOR_STATUS> | null,
  MeteorFinish: null as Received<typeof CMD_FISH.METEOR_FINISH> | null,
  AutoFireChange: null as Received<typeof CMD_FISH.AUTO_FIRE_CHANGE> | null,
  PhoneixStartInfo: null as Received<typeof CMD_FISH.PHONEIX_STATUS> | null,
  PhoneixFinishInfo: null as Received<typeof CMD_FISH.PHONEIX_FINISH> | null,
  receiveGift: null as Received<typeof CMD_FISH.GET_GIFT> | null,
  WingmanStartInfo: null as Received<typeof CMD_FISH.WINGMAN_STATUS> | null,
  WingmanFinishInfo: null as Received<typeof CMD_FISH.WINGMAN_FINISH> | null,
  MoneyTreeInfo: null as Received<typeof CMD_FISH.MONEYTREE_INFO> | null,
  MoneyTreeNoticeInfo: null as Received<typeof CMD_FISH.MONEYTREE_NOTICE> | null,
  MoneyTreeResult: null as Received<typeof CMD_FISH.MONEYTREE_FINISH> | null,
  FireSupplyStatus: null as Received<typeof CMD_FISH.FIRE_SUPPLY_CRATE_STATUS> | null,
  FireSupplyFinish: null as Received<typeof CMD_FISH.FIRE_SUPPLY_FINISH> | null,
  /** The last known place of each chair's plane, shaped like the event that told it. */
  userFortPosInfoList: [] as (Change<MoveInfo> | null | undefined)[],
})) {
  init() {
    receive(GameConnection, {
      // Shots and catches.
      [CMD_FISH.USER_FIRE]: this.setUserFireInfo,
      [CMD_FISH.MOVE_BULLET]: (move) => this.onReceiveBackMoveBullet(move),
      [CMD_FISH.CATCH_FISH]: ({ baojiNum, ...message }) =>
        this.setCatchFish({ ...message, bCrit: baojiNum, fireSupply: message.fireSupply || 1 }),
      [CMD_FISH.CATCH_SWEEP_FISH]: this.setCatchSweepFishResult,

      // What keeps the room in step.
      [CMD_FISH.USER_FORT]: (fort) => {
        this.insertFortInfo(fort);
        this.setUserFortInfo(fort);
      },
      [CMD_FISH.FISH_SKILL_STATUS]: this.setUserSkillStatusInfo,
      [CMD_FISH.USER_Skill]: this.setUserSkillResult,
      [CMD_FISH.AUTO_FIRE_CHANGE]: this.setAutoFireChange,
      [CMD_FISH.GAME_CONFIG]: (config) => {
        config.bulletMultipleMin = Math.max(config.bulletMultipleMin, MIN_MULTIPLE);
        this.setGameConfig(config);
      },
      [CMD_FISH.FISH_SPAWN]: ({ list }) => this.setFishSpawnList(list),
      [CMD_FISH.SWITCH_SCENE]: this.setSwitchScene,
      [CMD_FISH.GAME_SCENE]: this.setGameScene,
      [CMD_FISH.SCENE_END]: () => this.setSceneEnd(true),
      [CMD_FISH.EXCHANGE_FISH_SCORE]: this.setExchangeFishScore,
      [CMD_FISH.BULLET_COMPENSATE]: this.setBulletCompensate,
      [CMD_FISH.TREASURE_BOX]: this.setTreasureBox,
      [CMD_FISH.LOCK_TIME_OUT]: () => this.setLockTimeOut(true),
      [CMD_FISH.UP_GUN_LEVEL]: (answer) => this.onReceiveUpGunLevelResponse(answer),
      [CMD_FISH.QUERY_GUN_LEVE]: (level) => {
        game.PaoCount = level.needBulletNum;
        this.setGunLevel(level);
      },
      [CMD_FISH.KILL5PLANE]: this.setKill5Plane,
      [CMD_FISH.UPGUNLEVELTO1K]: this.setUpGunLevelTo1K,
      [CMD_FISH.GET_GIFT]: this.setReceiveGift,

      // The red envelope.
      [CMD_FISH.HONGBAO_INFO]: ({ bulletNum }) => this.setHongbaoInfo({ bulletNum }),
      [CMD_FISH.OPEN_HONGBAO]: (answer) => this.onReceiveBackDoHongbaoInfo(answer),

      // Special weapons and the guessing game.
      [CMD_FISH.METEOR_STATUS]: this.setMeteorStatus,
      [CMD_FISH.METEOR_FINISH]: this.setMeteorFinish,
      [CMD_FISH.PHONEIX_STATUS]: this.setPhoneixStartInfo,
      [CMD_FISH.PHONEIX_FINISH]: this.setPhoneixFinishInfo,
      [CMD_FISH.WINGMAN_STATUS]: this.setWingmanStartInfo,
      [CMD_FISH.WINGMAN_FINISH]: this.setWingmanFinishInfo,
      [CMD_FISH.MONEYTREE_INFO]: this.setMoneyTreeInfo,
      [CMD_FISH.MONEYTREE_NOTICE]: this.setMoneyTreeNoticeInfo,
      [CMD_FISH.MONEYTREE_FINISH]: this.setMoneyTreeResult,
      [CMD_FISH.FIRE_SUPPLY_CRATE_STATUS]: this.setFireSupplyStatus,
      [CMD_FISH.FIRE_SUPPLY_FINISH]: this.setFireSupplyFinish,
      [CMD_FISH.STARTMONKEYGIFT]: this.setStartMonkeyGift,
      [CMD_FISH.DOMONKEYGIFT]: this.setDoMonkeyGift,
      [CMD_FISH.ENDMONKEYGIFT]: this.setEndMonkeyGift,
    });
  }

  /** What the last room allowed does not hold in the next one. */
  clearData() {
    this.gameConfig = null;
  }

  // Shots and catches.

  /** Lock target -1 is none, 65535 the highest-ranked one on the screen. */
  sendUserFireRequest(
    bulletKind: number,
    bulletID: number,
    angle: number,
    bulletMultiple: number,
    userGoodsInfo: Sent<'game.fish.c2s.UserGoodsInfo'>[],
    lockFishID?: number,
    chairID?: number,
  ) {
    GameConnection.send(CMD_FISH.USER_FIRE, {
      bulletKind: bulletKind || 1,
      bulletID: bulletID || 1,
      angle,
      bulletMultiple: bulletMultiple || 1,
      userGoodsInfo,
      lockFishID: lockFishID || 0,
      chairID: chairID || 5,
    });
  }

  /** The targets under a bullet's net; the server says which of them it caught. */
  sendBigNetCatchFishRequest(chairID: number, bulletID: number, catchFishIDList: number[]) {
    GameConnection.send(CMD_FISH.BIG_NET_CATCH_FISH, { bulletID, catchFishIDList, chairID });
  }

  /** What the death of a bomb target sweeps away. */
  sendCatchSweepFishRequest(chairID: number, sweepID: number, fishIDList: number[]) {
    GameConnection.send(CMD_FISH.CATCH_SWEEP_FISH, { chairID, sweepID, fishIDList });
  }

  sendMoveBullet(chairId: number, x: number, y: number) {
    GameConnection.send(CMD_FISH.MOVE_BULLET, { chairId, x: whole(x), y: whole(y) });
  }

  private onReceiveBackMoveBullet(move: MoveInfo) {
    if (isChair(move.chairId)) this.userFortPosInfoList[move.chairId] = { value: move };
    this.setBackMoveBullet(move);
  }

  // Cannons and skills.

  sendUserFortInfoRequest(chairID: number, fortOption: number, fortLevel: number) {
    GameConnection.send(CMD_FISH.USER_FORT, { fortOption, fortLevel, chairID });
  }

  /** `tp` 1 pays with the card, 2 with diamonds; `skillId` is the card's goods id. */
  sendUserSkillRequest(tp: number, skillId: number, clientStr = '') {
    GameConnection.send(CMD_FISH.USER_Skill, { tp, skillId, clientStr });
  }

  /** Switches a robot's skill. */
  sendSkillStatusRequest(chairID: number, skillType: number, skillStutus: number) {
    GameConnection.send(CMD_FISH.FISH_SKILL_STATUS, { chairID, skillType, skillStutus });
  }

  /** 0 off, 1 on, 2 asks for the state. */
  sendAutoFireChange(change: number) {
    GameConnection.send(CMD_FISH.AUTO_FIRE_CHANGE, { change });
  }

  sendGunLevelRequest = toGame(CMD_FISH.QUERY_GUN_LEVE);

  private onReceiveUpGunLevelResponse({ level, msg }: Received<typeof CMD_FISH.UP_GUN_LEVEL>) {
    // Without a level it is a refusal, and the player keeps the one he has.
    if (level <= 0) {
      if (msg) showTips(msg);
      return;
    }
    roomUsers.mine.gunLevel = level;
    if (AccountInfo.userInfoAccount) AccountInfo.userInfoAccount.multiple = level;
    this.setPaoLv(level);
  }

  /** Joins a record to what is known of its chair. A multiple counts only while nothing is known. */
  insertFortInfo(fortInfo: FortInfo) {
    if (!isChair(fortInfo.chairID)) return;
    const known = this.userFortInfoList[fortInfo.chairID];
    if (!known) {
      this.userFortInfoList[fortInfo.chairID] = fortInfo;
      return;
    }
    known.fortOption = fortInfo.fortOption || known.fortOption;
    known.fortLevel = fortInfo.fortLevel || known.fortLevel;
  }

  /** Another seat's shot tells its multiple. */
  gameScenceSetUserFortInfo(chairID: number, cost: number) {
    this.insertFortInfo({ chairID, cost });
  }

  getChairIDFortInfo(chairID: number): FortInfo | undefined {
    return this.userFortInfoList[chairID];
  }

  clearFortInfoData() {
    this.userFortInfoList = [];
  }

  // The online gift and the red envelope.

  /** Starts the count of online time. */
  sendActiveOnline = toGame(CMD_FISH.START_ACTIVE);
  sendFinishOnline = toGame(CMD_FISH.GET_GIFT);

  /** Opens the envelope. */
  sendDoHongbaoInfo = toGame(CMD_FISH.OPEN_HONGBAO);

  private onReceiveBackDoHongbaoInfo(answer: Received<typeof CMD_FISH.OPEN_HONGBAO>) {
    this.setBackDoHongbaoInfo(answer);
    if (answer.code !== 0) return;
    if (this.hongbaoInfo) this.hongbaoInfo.bulletNum = answer.bulletNum;
    this.setHongbaoInfo(answer);
  }

  // Special weapons: one operation starts each, the next reports the targets that it hit.

  sendMeteorStart(x: number, y: number) {
    GameConnection.send(CMD_FISH.METEOR_STATUS, { posX: Math.floor(x), posY: Math.floor(y) });
  }
  sendMeteorCatchPlane(chairID: number, catchFishIDList: number[]) {
    GameConnection.send(CMD_FISH.METEOR_CATCH_PLANE, { chairID, catchFishIDList });
  }

  sendCastPhoneixSkill(bulletMultiple: number) {
    GameConnection.send(CMD_FISH.PHONEIX_STATUS, { bulletMultiple });
  }
  sendPhoneixCatch(chairID: number, round: number, catchFishIDList: number[]) {
    GameConnection.send(CMD_FISH.PHONEIX_CATCH_PLANE, { chairID, round, catchFishIDList });
  }

  sendCastWingmanSkill(bulletMultiple: number) {
    GameConnection.send(CMD_FISH.WINGMAN_STATUS, { bulletMultiple });
  }
  sendWingmanCatch(chairID: number, catchFishIDList: number[]) {
    GameConnection.send(CMD_FISH.WINGMAN_CATCH_PLANE, { chairID, catchFishIDList });
  }

  sendMoneyTreeStatus = toGame(CMD_FISH.MONEYTREE_INFO);
  sendMoneyTreeNotice(chairID: number, clickNum?: number | string, combo?: number | string, gold?: number | string) {
    GameConnection.send(CMD_FISH.MONEYTREE_NOTICE, {
      chairID: whole(chairID),
      clickNum: whole(clickNum),
      combo: whole(combo),
      gold: whole(gold),
    });
  }

  sendFireSupplyStatus = toGame(CMD_FISH.FIRE_SUPPLY_CRATE_STATUS);
  sendFireSupplyCatchPlane(chairID: number, catchFishIDList: number[]) {
    GameConnection.send(CMD_FISH.FIRE_SUPPLY_CATCH_PLANE, { chairID, catchFishIDList });
  }

  // The guessing game.

  sendStartMonkeyGift = toGame(CMD_FISH.STARTMONKEYGIFT);
  sendDoMonkeyGift = toGame(CMD_FISH.DOMONKEYGIFT);
  sendEndMonkeyGift = toGame(CMD_FISH.ENDMONKEYGIFT);
}
export const FishInfo = new FishInfoModel();
