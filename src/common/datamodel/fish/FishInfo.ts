import { game } from '~/config/state';
import type { Change } from '~/engine/observable';
import { CMD_FISH } from '../../define/CMD_FISH';
import { CHAIRS } from '../../define/seats';
import type { Received } from '../../net/commands';
import { GameConnection, receive, toGame } from '../../net/connections';
import type { Read, Sent } from '../../net/ProtoBuilder';
import { showTips } from '../../ui/screens';
import { roomUsers } from '../game/roomUsers';
import { AccountInfo } from '../hall/AccountInfo';
import { gameModel } from '../model';

/** The skills in messages of robots. Players send the card's goods id instead. */
export const FAST_SKILL = 1;
export const LOCAK_FISH = 2;
export const RAPIDLY_SKILL = 3;

const MIN_MULTIPLE = 100;

/** Lists by chair have no room for other numbers; 0 means that the message named no chair. */
const isChair = (chair: number) => chair === 0 || CHAIRS.includes(chair);

export type SpawnItem = Read<'game.fish.s2c.SpawnItem'>;
export type FormationItem = Read<'game.fish.s2c.SwitchScene.Item'>;
export type MoveInfo = Received<typeof CMD_FISH.MOVE_BULLET>;
type GameConfig = Received<typeof CMD_FISH.GAME_CONFIG>;
type CannonLevel = Received<typeof CMD_FISH.QUERY_GUN_LEVE>;

/** These are never 0 below the highest level. A message that is about something else may leave them out. */
const LEVEL_FIELDS = [
  'needBulletNum',
  'nextMultiple',
  'needStrong',
  'nextRewardMul',
  'phoenixBulletNum',
  'midautumnBulletNum',
  'midautumnCDTime',
] as const;

/** One target destroyed. */
export interface CatchInfo extends Omit<Received<typeof CMD_FISH.CATCH_FISH>, 'baojiNum'> {
  bCrit: boolean;
}

/** The known data of a chair's cannon: its look, its level and the multiple of its first shot. */
interface FortInfo {
  chairID: number;
  fortOption?: number;
  fortLevel?: number;
  cost?: number;
}

/** The red envelope: the shots counted for the next one, and the contents of the last one opened. */
type HongbaoInfo = { bulletNum: number } & Partial<Received<typeof CMD_FISH.OPEN_HONGBAO>>;

/** A number without its fraction; 0 for anything that is not a number. */
const whole = (value: number | string | undefined) => Math.trunc(Number(value)) || 0;

const ANSWERS = {
  userFireInfo: CMD_FISH.USER_FIRE,
  userSkillStatusInfo: CMD_FISH.FISH_SKILL_STATUS,
  /** Whether the requested card will be used. */
  userSkillResult: CMD_FISH.USER_Skill,
  catchSweepFishResult: CMD_FISH.CATCH_SWEEP_FISH,
  AutoFireChange: CMD_FISH.AUTO_FIRE_CHANGE,
  switchScene: CMD_FISH.SWITCH_SCENE,
  gameScene: CMD_FISH.GAME_SCENE,
  exchangeFishScore: CMD_FISH.EXCHANGE_FISH_SCORE,
  treasureBox: CMD_FISH.TREASURE_BOX,
  bulletCompensate: CMD_FISH.BULLET_COMPENSATE,
  kill5Plane: CMD_FISH.KILL5PLANE,
  upGunLevelTo1K: CMD_FISH.UPGUNLEVELTO1K,
  receiveGift: CMD_FISH.GET_GIFT,

  // Special weapons and the guessing game
  MeteorStatus: CMD_FISH.METEOR_STATUS,
  MeteorFinish: CMD_FISH.METEOR_FINISH,
  PhoneixStartInfo: CMD_FISH.PHONEIX_STATUS,
  PhoneixFinishInfo: CMD_FISH.PHONEIX_FINISH,
  WingmanStartInfo: CMD_FISH.WINGMAN_STATUS,
  WingmanFinishInfo: CMD_FISH.WINGMAN_FINISH,
  MoneyTreeInfo: CMD_FISH.MONEYTREE_INFO,
  MoneyTreeNoticeInfo: CMD_FISH.MONEYTREE_NOTICE,
  MoneyTreeResult: CMD_FISH.MONEYTREE_FINISH,
  FireSupplyStatus: CMD_FISH.FIRE_SUPPLY_CRATE_STATUS,
  FireSupplyFinish: CMD_FISH.FIRE_SUPPLY_FINISH,
  startMonkeyGift: CMD_FISH.STARTMONKEYGIFT,
  doMonkeyGift: CMD_FISH.DOMONKEYGIFT,
  endMonkeyGift: CMD_FISH.ENDMONKEYGIFT,
};

/**
 * The messages during play. The room sends requests through the `send…` methods, and follows the fields, which contain
 * the server's messages.
 */
class FishInfoModel extends gameModel('FishInfo', ANSWERS, () => ({
  userFortInfo: null as Received<typeof CMD_FISH.USER_FORT> | null,
  sceneEnd: false,
  gameConfig: null as GameConfig | null,
  catchFish: null as CatchInfo | null,
  lockTimeOut: false,
  fishSpawnList: null as SpawnItem[] | null,
  /** By chair. Only changed in place, so no event is fired. */
  userFortInfoList: [] as (FortInfo | undefined)[],
  hongbaoInfo: null as HongbaoInfo | null,
  backDoHongbaoInfo: null as Received<typeof CMD_FISH.OPEN_HONGBAO> | null,
  BackMoveBullet: null as MoveInfo | null,
  gunLevel: null as CannonLevel | null,
  /** The own cannon's level after the last upgrade. */
  paoLv: MIN_MULTIPLE,
  /** The last known position of each chair's plane, in the form of its event. */
  userFortPosInfoList: [] as (Change<MoveInfo> | null | undefined)[],
})) {
  override init() {
    super.init();
    receive(GameConnection, {
      // Shots and catches
      [CMD_FISH.MOVE_BULLET]: (move) => this.onReceiveBackMoveBullet(move),
      [CMD_FISH.CATCH_FISH]: ({ baojiNum, ...message }) =>
        this.setCatchFish({ ...message, bCrit: baojiNum, fireSupply: message.fireSupply || 1 }),

      // The state of the room
      [CMD_FISH.USER_FORT]: (fort) => {
        this.insertFortInfo(fort);
        this.setUserFortInfo(fort);
      },
      [CMD_FISH.GAME_CONFIG]: (config) => {
        config.bulletMultipleMin = Math.max(config.bulletMultipleMin, MIN_MULTIPLE);
        this.setGameConfig(config);
      },
      [CMD_FISH.FISH_SPAWN]: ({ list }) => this.setFishSpawnList(list),
      [CMD_FISH.SCENE_END]: () => this.setSceneEnd(true),
      [CMD_FISH.LOCK_TIME_OUT]: () => this.setLockTimeOut(true),
      [CMD_FISH.UP_GUN_LEVEL]: (answer) => this.onReceiveUpGunLevelResponse(answer),
      [CMD_FISH.QUERY_GUN_LEVE]: (level) => {
        for (const field of LEVEL_FIELDS) level[field] ||= this.gunLevel?.[field] ?? 0;
        game.PaoCount = level.needBulletNum;
        this.setGunLevel(level);
      },

      // The red envelope
      [CMD_FISH.HONGBAO_INFO]: ({ bulletNum }) => this.setHongbaoInfo({ bulletNum }),
      [CMD_FISH.OPEN_HONGBAO]: (answer) => this.onReceiveBackDoHongbaoInfo(answer),
    });
  }

  /** The next room may have other limits. */
  clearData() {
    this.gameConfig = null;
  }

  // Shots and catches

  /** As lock target, -1 is none, and 65535 the highest-ranked target on the screen. */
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

  /** Reports the targets that a bullet hit. The server decides which of them are caught. */
  sendBigNetCatchFishRequest(chairID: number, bulletID: number, catchFishIDList: number[]) {
    GameConnection.send(CMD_FISH.BIG_NET_CATCH_FISH, { bulletID, catchFishIDList, chairID });
  }

  /** Reports the targets that an exploding bomb reaches. */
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

  // Cannons and skills

  sendUserFortInfoRequest(chairID: number, fortOption: number, fortLevel: number) {
    GameConnection.send(CMD_FISH.USER_FORT, { fortOption, fortLevel, chairID });
  }

  /** `tp` 1 pays with the card, 2 with diamonds. `skillId` is the card's goods id. */
  sendUserSkillRequest(tp: number, skillId: number, clientStr = '') {
    GameConnection.send(CMD_FISH.USER_Skill, { tp, skillId, clientStr });
  }

  /** Turns a robot's skill on or off. */
  sendSkillStatusRequest(chairID: number, skillType: number, skillStutus: number) {
    GameConnection.send(CMD_FISH.FISH_SKILL_STATUS, { chairID, skillType, skillStutus });
  }

  /** 0 turns it off, 1 on, 2 requests the state. */
  sendAutoFireChange(change: number) {
    GameConnection.send(CMD_FISH.AUTO_FIRE_CHANGE, { change });
  }

  sendGunLevelRequest = toGame(CMD_FISH.QUERY_GUN_LEVE);

  private onReceiveUpGunLevelResponse({ level, msg }: Received<typeof CMD_FISH.UP_GUN_LEVEL>) {
    // A refusal has no level.
    if (level <= 0) {
      if (msg) showTips(msg);
      return;
    }
    // An older message may come late. No cannon loses a level.
    if (level < roomUsers.mine.gunLevel) return;
    roomUsers.mine.gunLevel = level;
    if (AccountInfo.userInfoAccount) AccountInfo.userInfoAccount.multiple = level;
    this.setPaoLv(level);
  }

  /** Updates the record of a chair. The multiple is stored only with the first record. */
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

  /** Stores the multiple of another seat's shot. */
  gameScenceSetUserFortInfo(chairID: number, cost: number) {
    this.insertFortInfo({ chairID, cost });
  }

  getChairIDFortInfo(chairID: number): FortInfo | undefined {
    return this.userFortInfoList[chairID];
  }

  clearFortInfoData() {
    this.userFortInfoList = [];
  }

  // The online gift and the red envelope

  /** Starts counting the online time. */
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

  // Special weapons: one request starts each, another reports its hits.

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

  // The guessing game

  sendStartMonkeyGift = toGame(CMD_FISH.STARTMONKEYGIFT);
  sendDoMonkeyGift = toGame(CMD_FISH.DOMONKEYGIFT);
  sendEndMonkeyGift = toGame(CMD_FISH.ENDMONKEYGIFT);
}
export const FishInfo = new FishInfoModel();
