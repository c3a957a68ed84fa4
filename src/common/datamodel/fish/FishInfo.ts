import { CMD_FISH } from '~/common/define/CMD_FISH';
import { CHAIRS } from '~/common/define/seats';
import { GameConnection, on, receive, toGame } from '~/common/net/connections';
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
export type MoveInfo = Read<'game.fish.s2c.BackMoveBullet'>;
type GameConfig = Read<'game.fish.s2c.GameConfig'>;
type CannonLevel = Read<'game.fish.s2c.BackQueryGunLevel'>;

/** One target destroyed. */
export interface CatchInfo extends Omit<Read<'game.fish.s2c.CatchFish'>, 'baojiNum'> {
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
type HongbaoInfo = { bulletNum: number } & Partial<Read<'game.fish.s2c.BackDoHongbaoInfo'>>;

/** A whole number, the fraction dropped; what is no number counts as 0. */
const whole = (value: number | string | undefined) => Math.trunc(Number(value)) || 0;

/**
 * The protocol of the play itself. What the room wants goes out through the send operations; whatever the server says
 * lands in a field, and the room follows the fields.
 */
class FishInfoModel extends observable('FishInfo', () => ({
  userFireInfo: null as Read<'game.fish.s2c.UserFire'> | null,
  userSkillStatusInfo: null as Read<'game.fish.s2c.UserSkillStatus'> | null,
  /** Whether the card that was asked for will be used. */
  userSkillResult: null as Read<'game.fish.s2c.BackUseSkill'> | null,
  userFortInfo: null as Read<'game.fish.s2c.UserFort'> | null,
  catchSweepFishResult: null as Read<'game.fish.s2c.CatchSweepFishResult'> | null,
  sceneEnd: false,
  switchScene: null as Read<'game.fish.s2c.SwitchScene'> | null,
  gameConfig: null as GameConfig | null,
  gameScene: null as Read<'game.fish.s2c.GameScene'> | null,
  exchangeFishScore: null as Read<'game.fish.s2c.ExchangeFishScore'> | null,
  treasureBox: null as Read<'game.fish.s2c.TreasureBox'> | null,
  catchFish: null as CatchInfo | null,
  lockTimeOut: false,
  bulletCompensate: null as Read<'game.fish.s2c.BulletCompensate'> | null,
  fishSpawnList: null as SpawnItem[] | null,
  /** By chair; only ever changed in place, so its event never fires. */
  userFortInfoList: [] as (FortInfo | undefined)[],
  hongbaoInfo: null as HongbaoInfo | null,
  backDoHongbaoInfo: null as Read<'game.fish.s2c.BackDoHongbaoInfo'> | null,
  BackMoveBullet: null as MoveInfo | null,
  gunLevel: null as CannonLevel | null,
  kill5Plane: null as Read<'game.fish.s2c.Kill5Plane'> | null,
  upGunLevelTo1K: null as Read<'game.fish.s2c.UpGunLevelTo1K'> | null,
  /** The own cannon's level after its last rise. */
  paoLv: MIN_MULTIPLE,
  startMonkeyGift: null as Read<'game.fish.s2c.StartDoublePlane'> | null,
  doMonkeyGift: null as Read<'game.fish.s2c.DoDoublePlane'> | null,
  endMonkeyGift: null as Read<'game.fish.s2c.EndDoublePlane'> | null,
  MeteorStatus: null as Read<'game.fish.s2c.MeteorStatus'> | null,
  MeteorFinish: null as Read<'game.fish.s2c.MeteorFinish'> | null,
  AutoFireChange: null as Read<'game.fish.s2c.AutoFireChange'> | null,
  PhoneixStartInfo: null as Read<'game.fish.s2c.PhoenixStatus'> | null,
  PhoneixFinishInfo: null as Read<'game.fish.s2c.PhoenixFinish'> | null,
  receiveGift: null as Read<'game.fish.s2c.FinishOnline'> | null,
  WingmanStartInfo: null as Read<'game.fish.s2c.WingmanStatus'> | null,
  WingmanFinishInfo: null as Read<'game.fish.s2c.WingmanFinish'> | null,
  MoneyTreeInfo: null as Read<'game.fish.s2c.CashCowStatus'> | null,
  MoneyTreeNoticeInfo: null as Read<'game.fish.s2c.CashCowClick'> | null,
  MoneyTreeResult: null as Read<'game.fish.s2c.CashCowFinish'> | null,
  FireSupplyStatus: null as Read<'game.fish.s2c.FireSupplyStatus'> | null,
  FireSupplyFinish: null as Read<'game.fish.s2c.FireSupplyFinish'> | null,
  /** The last known place of each chair's plane, shaped like the event that told it. */
  userFortPosInfoList: [] as (Change<MoveInfo> | null | undefined)[],
})) {
  init() {
    receive(GameConnection, {
      // Shots and catches.
      [CMD_FISH.USER_FIRE]: on('game.fish.s2c.UserFire', this.setUserFireInfo),
      [CMD_FISH.MOVE_BULLET]: on('game.fish.s2c.BackMoveBullet', (move) => this.onReceiveBackMoveBullet(move)),
      [CMD_FISH.CATCH_FISH]: on('game.fish.s2c.CatchFish', ({ baojiNum, ...message }) =>
        this.setCatchFish({ ...message, bCrit: baojiNum, fireSupply: message.fireSupply || 1 }),
      ),
      [CMD_FISH.CATCH_SWEEP_FISH]: on('game.fish.s2c.CatchSweepFishResult', this.setCatchSweepFishResult),

      // What keeps the room in step.
      [CMD_FISH.USER_FORT]: on('game.fish.s2c.UserFort', (fort) => {
        this.insertFortInfo(fort);
        this.setUserFortInfo(fort);
      }),
      [CMD_FISH.FISH_SKILL_STATUS]: on('game.fish.s2c.UserSkillStatus', this.setUserSkillStatusInfo),
      [CMD_FISH.USER_Skill]: on('game.fish.s2c.BackUseSkill', this.setUserSkillResult),
      [CMD_FISH.AUTO_FIRE_CHANGE]: on('game.fish.s2c.AutoFireChange', this.setAutoFireChange),
      [CMD_FISH.GAME_CONFIG]: on('game.fish.s2c.GameConfig', (config) => {
        config.bulletMultipleMin = Math.max(config.bulletMultipleMin, MIN_MULTIPLE);
        this.setGameConfig(config);
      }),
      [CMD_FISH.FISH_SPAWN]: on('game.fish.s2c.FishSpawn', ({ list }) => this.setFishSpawnList(list)),
      [CMD_FISH.SWITCH_SCENE]: on('game.fish.s2c.SwitchScene', this.setSwitchScene),
      [CMD_FISH.GAME_SCENE]: on('game.fish.s2c.GameScene', this.setGameScene),
      [CMD_FISH.SCENE_END]: on('game.fish.s2c.SceneEnd', () => this.setSceneEnd(true)),
      [CMD_FISH.EXCHANGE_FISH_SCORE]: on('game.fish.s2c.ExchangeFishScore', this.setExchangeFishScore),
      [CMD_FISH.BULLET_COMPENSATE]: on('game.fish.s2c.BulletCompensate', this.setBulletCompensate),
      [CMD_FISH.TREASURE_BOX]: on('game.fish.s2c.TreasureBox', this.setTreasureBox),
      [CMD_FISH.LOCK_TIME_OUT]: on('game.fish.s2c.LockTimeout', () => this.setLockTimeOut(true)),
      [CMD_FISH.UP_GUN_LEVEL]: on('game.fish.s2c.UpGunLevel', (answer) => this.onReceiveUpGunLevelResponse(answer)),
      [CMD_FISH.QUERY_GUN_LEVE]: on('game.fish.s2c.BackQueryGunLevel', (level) => {
        game.PaoCount = level.needBulletNum;
        this.setGunLevel(level);
      }),
      [CMD_FISH.KILL5PLANE]: on('game.fish.s2c.Kill5Plane', this.setKill5Plane),
      [CMD_FISH.UPGUNLEVELTO1K]: on('game.fish.s2c.UpGunLevelTo1K', this.setUpGunLevelTo1K),
      [CMD_FISH.GET_GIFT]: on('game.fish.s2c.FinishOnline', this.setReceiveGift),

      // The red envelope.
      [CMD_FISH.HONGBAO_INFO]: on('game.fish.s2c.HongbaoInfo', ({ bulletNum }) => this.setHongbaoInfo({ bulletNum })),
      [CMD_FISH.OPEN_HONGBAO]: on('game.fish.s2c.BackDoHongbaoInfo', (answer) =>
        this.onReceiveBackDoHongbaoInfo(answer),
      ),

      // Special weapons and the guessing game.
      [CMD_FISH.METEOR_STATUS]: on('game.fish.s2c.MeteorStatus', this.setMeteorStatus),
      [CMD_FISH.METEOR_FINISH]: on('game.fish.s2c.MeteorFinish', this.setMeteorFinish),
      [CMD_FISH.PHONEIX_STATUS]: on('game.fish.s2c.PhoenixStatus', this.setPhoneixStartInfo),
      [CMD_FISH.PHONEIX_FINISH]: on('game.fish.s2c.PhoenixFinish', this.setPhoneixFinishInfo),
      [CMD_FISH.WINGMAN_STATUS]: on('game.fish.s2c.WingmanStatus', this.setWingmanStartInfo),
      [CMD_FISH.WINGMAN_FINISH]: on('game.fish.s2c.WingmanFinish', this.setWingmanFinishInfo),
      [CMD_FISH.MONEYTREE_INFO]: on('game.fish.s2c.CashCowStatus', this.setMoneyTreeInfo),
      [CMD_FISH.MONEYTREE_NOTICE]: on('game.fish.s2c.CashCowClick', this.setMoneyTreeNoticeInfo),
      [CMD_FISH.MONEYTREE_FINISH]: on('game.fish.s2c.CashCowFinish', this.setMoneyTreeResult),
      [CMD_FISH.FIRE_SUPPLY_CRATE_STATUS]: on('game.fish.s2c.FireSupplyStatus', this.setFireSupplyStatus),
      [CMD_FISH.FIRE_SUPPLY_FINISH]: on('game.fish.s2c.FireSupplyFinish', this.setFireSupplyFinish),
      [CMD_FISH.STARTMONKEYGIFT]: on('game.fish.s2c.StartDoublePlane', this.setStartMonkeyGift),
      [CMD_FISH.DOMONKEYGIFT]: on('game.fish.s2c.DoDoublePlane', this.setDoMonkeyGift),
      [CMD_FISH.ENDMONKEYGIFT]: on('game.fish.s2c.EndDoublePlane', this.setEndMonkeyGift),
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
    GameConnection.send(CMD_FISH.USER_FIRE, 'game.fish.c2s.UserFire', {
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
    const net = { bulletID, catchFishIDList, chairID };
    GameConnection.send(CMD_FISH.BIG_NET_CATCH_FISH, 'game.fish.c2s.BigNetCatchFish', net);
  }

  /** What the death of a bomb target sweeps away. */
  sendCatchSweepFishRequest(chairID: number, sweepID: number, fishIDList: number[]) {
    GameConnection.send(CMD_FISH.CATCH_SWEEP_FISH, 'game.fish.c2s.CatchSweepFish', { chairID, sweepID, fishIDList });
  }

  sendMoveBullet(chairId: number, x: number, y: number) {
    GameConnection.send(CMD_FISH.MOVE_BULLET, 'game.fish.c2s.MoveBullet', { chairId, x: whole(x), y: whole(y) });
  }

  private onReceiveBackMoveBullet(move: MoveInfo) {
    if (isChair(move.chairId)) this.userFortPosInfoList[move.chairId] = { value: move };
    this.setBackMoveBullet(move);
  }

  // Cannons and skills.

  sendUserFortInfoRequest(chairID: number, fortOption: number, fortLevel: number) {
    GameConnection.send(CMD_FISH.USER_FORT, 'game.fish.c2s.UserFort', { fortOption, fortLevel, chairID });
  }

  /** `tp` 1 pays with the card, 2 with diamonds; `skillId` is the card's goods id. */
  sendUserSkillRequest(tp: number, skillId: number, clientStr = '') {
    GameConnection.send(CMD_FISH.USER_Skill, 'game.fish.c2s.UseSkill', { tp, skillId, clientStr });
  }

  /** Switches a robot's skill. */
  sendSkillStatusRequest(chairID: number, skillType: number, skillStutus: number) {
    const skill = { chairID, skillType, skillStutus };
    GameConnection.send(CMD_FISH.FISH_SKILL_STATUS, 'game.fish.c2s.UserSkillStatus', skill);
  }

  /** 0 off, 1 on, 2 asks for the state. */
  sendAutoFireChange(change: number) {
    GameConnection.send(CMD_FISH.AUTO_FIRE_CHANGE, 'game.fish.c2s.AutoFireChange', { change });
  }

  sendGunLevelRequest = toGame(CMD_FISH.QUERY_GUN_LEVE, 'game.fish.c2s.QueryGunLevel');

  private onReceiveUpGunLevelResponse({ level, msg }: Read<'game.fish.s2c.UpGunLevel'>) {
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
  sendActiveOnline = toGame(CMD_FISH.START_ACTIVE, 'game.fish.c2s.ActiveOnline');
  sendFinishOnline = toGame(CMD_FISH.GET_GIFT, 'game.fish.c2s.FinishOnline');

  /** Opens the envelope. */
  sendDoHongbaoInfo = toGame(CMD_FISH.OPEN_HONGBAO, 'game.fish.c2s.DoHongbaoInfo');

  private onReceiveBackDoHongbaoInfo(answer: Read<'game.fish.s2c.BackDoHongbaoInfo'>) {
    this.setBackDoHongbaoInfo(answer);
    if (answer.code !== 0) return;
    if (this.hongbaoInfo) this.hongbaoInfo.bulletNum = answer.bulletNum;
    this.setHongbaoInfo(answer);
  }

  // Special weapons: one operation starts each, the next reports the targets that it hit.

  sendMeteorStart(x: number, y: number) {
    const place = { posX: Math.floor(x), posY: Math.floor(y) };
    GameConnection.send(CMD_FISH.METEOR_STATUS, 'game.fish.c2s.MeteorStatus', place);
  }
  sendMeteorCatchPlane(chairID: number, catchFishIDList: number[]) {
    const hits = { chairID, catchFishIDList };
    GameConnection.send(CMD_FISH.METEOR_CATCH_PLANE, 'game.fish.c2s.MeteorCatchPlane', hits);
  }

  sendCastPhoneixSkill(bulletMultiple: number) {
    GameConnection.send(CMD_FISH.PHONEIX_STATUS, 'game.fish.c2s.PhoenixStatus', { bulletMultiple });
  }
  sendPhoneixCatch(chairID: number, round: number, catchFishIDList: number[]) {
    const hits = { chairID, round, catchFishIDList };
    GameConnection.send(CMD_FISH.PHONEIX_CATCH_PLANE, 'game.fish.c2s.PhoenixCatchPlane', hits);
  }

  sendCastWingmanSkill(bulletMultiple: number) {
    GameConnection.send(CMD_FISH.WINGMAN_STATUS, 'game.fish.c2s.WingmanStatus', { bulletMultiple });
  }
  sendWingmanCatch(chairID: number, catchFishIDList: number[]) {
    const hits = { chairID, catchFishIDList };
    GameConnection.send(CMD_FISH.WINGMAN_CATCH_PLANE, 'game.fish.c2s.WingmanCatchPlane', hits);
  }

  sendMoneyTreeStatus = toGame(CMD_FISH.MONEYTREE_INFO, 'game.fish.c2s.CashCowStatus');
  sendMoneyTreeNotice(chairID: number, clickNum?: number | string, combo?: number | string, gold?: number | string) {
    const taps = { chairID: whole(chairID), clickNum: whole(clickNum), combo: whole(combo), gold: whole(gold) };
    GameConnection.send(CMD_FISH.MONEYTREE_NOTICE, 'game.fish.c2s.CashCowClick', taps);
  }

  sendFireSupplyStatus = toGame(CMD_FISH.FIRE_SUPPLY_CRATE_STATUS, 'game.fish.c2s.FireSupplyStatus');
  sendFireSupplyCatchPlane(chairID: number, catchFishIDList: number[]) {
    const hits = { chairID, catchFishIDList };
    GameConnection.send(CMD_FISH.FIRE_SUPPLY_CATCH_PLANE, 'game.fish.c2s.FireSupplyCatchPlane', hits);
  }

  // The guessing game.

  sendStartMonkeyGift = toGame(CMD_FISH.STARTMONKEYGIFT, 'game.fish.c2s.StartDoublePlane');
  sendDoMonkeyGift = toGame(CMD_FISH.DOMONKEYGIFT, 'game.fish.c2s.DoDoublePlane');
  sendEndMonkeyGift = toGame(CMD_FISH.ENDMONKEYGIFT, 'game.fish.c2s.EndDoublePlane');
}
export const FishInfo = new FishInfoModel();
