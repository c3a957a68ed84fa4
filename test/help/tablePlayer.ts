import { portOf, rooms } from '#server/core/rooms';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import { TableInfo } from '~/common/datamodel/game/TableInfo';
import { GOODS_TYPE_COIN } from '~/common/define/goods';
import { NO_SEAT, US_PLAYING } from '~/common/define/seats';
import { FishType, isWeaponKind, kindOf } from '~/common/define/targets';
import { GameConnection, STATUS_CONNECT_FAILURE, STATUS_CONNECTED } from '~/common/net/connections';
import { pick } from '~/common/tool/random';
import { clock } from '~/engine/clock';
import type { Handle } from '~/engine/events';
import { BindTool } from '~/engine/observable';

const BOMBS = [FishType.FISH_ZHADAN, FishType.FISH_DAZHADAN].map(kindOf);
const STAKE = 500;
const TIMEOUT = 5;

/**
 * Plays at a table through the real models, like the room does: logs in, sits down, fires, reports hits, and reconnects
 * after each loss. It counts its coins itself, starting from each list of goods, which the server sends only on
 * request.
 */
export class TablePlayer {
  coins = 0;
  /** Its own count when the last list arrived, and the coins in that list. Wins may follow in the same frame. */
  counted = 0;
  listed = 0;
  shots = 0;
  wins = 0;
  losses = 0;
  /** True from the first list of goods after the login until the connection is lost. */
  isPlaying = false;
  private hasAskedToEnter = false;
  private nextBullet = 1;
  /** The ids of the targets that it has received. */
  sky: number[] = [];
  private readonly handles: Handle[];

  constructor(private readonly retryAfter: number) {
    this.handles = [
      BindTool.bind(GameConnection, 'socketStatus', ({ value }) => {
        if (value === STATUS_CONNECTED) {
          this.hasAskedToEnter = false;
          RoomInfo.sendLoginRequest();
          this.watch(this.losses);
        }
        if (value !== STATUS_CONNECT_FAILURE) return;
        this.isPlaying = false;
        this.losses++;
        clock.after(this.retryAfter, () => GameConnection.isConnected() || GameConnection.reConnect());
      }),
      BindTool.bind(DataManager, 'tabelStatuChange', () => {
        if (DataManager.myUserInfo.userStatus !== US_PLAYING) TableInfo.sendUserSitdownRequest(NO_SEAT, NO_SEAT);
        else if (!this.hasAskedToEnter) {
          this.hasAskedToEnter = true;
          TableInfo.sendGameOptionRequest(true);
        }
      }),
      BindTool.bind(FishInfo, 'gameConfig', () => {
        this.nextBullet = 1;
        this.sky = [];
        GameGoodsInfo.sendGoodslistInfoRequest();
      }),
      BindTool.bind(GameGoodsInfo, 'goodsListInfo', ({ value }) => {
        this.counted = this.coins;
        this.listed = value.find(({ goodsID }) => goodsID === GOODS_TYPE_COIN)!.goodsCount;
        this.coins = this.listed;
        this.isPlaying = true;
      }),
      BindTool.bind(FishInfo, 'fishSpawnList', ({ value }) => this.sky.push(...value!.map(({ fishID }) => fishID))),
      BindTool.bind(FishInfo, 'switchScene', ({ value }) => {
        this.sky = value!.fishList.map(({ fishID }) => fishID);
      }),
      BindTool.bind(FishInfo, 'catchFish', ({ value }) => {
        const { chairID, fishID, fishKind, fishScore } = value!;
        this.sky = this.sky.filter((id) => id !== fishID);
        if (chairID !== this.chair || isWeaponKind(fishKind)) return;
        this.win(fishScore);
        if (BOMBS.includes(fishKind)) FishInfo.sendCatchSweepFishRequest(this.chair, fishID, this.sky);
      }),
      BindTool.bind(FishInfo, 'catchSweepFishResult', ({ value }) => {
        if (value!.chairID === this.chair) this.win(value!.fishScore);
      }),
    ];
  }

  get chair() {
    return DataManager.getMyChairID();
  }

  enter(room = rooms[0]!) {
    DataManager.initGameData();
    RoomInfo.clearUserInfoList();
    GameConnection.connectServer('localhost', portOf(room));
  }

  /** Fires once, and reports a target as hit. */
  shoot() {
    const bullet = this.nextBullet++;
    this.shots++;
    this.coins -= STAKE;
    FishInfo.sendUserFireRequest(1, bullet, 0.001, STAKE, [], -1, this.chair);
    const target = pick(this.sky);
    if (target) FishInfo.sendBigNetCatchFishRequest(this.chair, bullet, [target]);
  }

  leave() {
    TableInfo.sendUserStandUpRequest(true);
    for (const handle of this.handles) BindTool.unbind(handle);
    GameConnection.closeConnect();
  }

  /** Reconnects after `TIMEOUT` seconds, in case a lost message keeps the player waiting. */
  private watch(losses: number) {
    clock.after(TIMEOUT, () => {
      if (!this.isPlaying && losses === this.losses && GameConnection.isConnected()) GameConnection.reConnect();
    });
  }

  private win(score: number) {
    this.coins += score;
    this.wins++;
  }
}
