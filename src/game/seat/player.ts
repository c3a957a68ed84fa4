import type { RoomUserRecord } from '~/common/datamodel/game/roomUsers';
import type { Point } from '~/engine/actions';
import { Component } from '~/engine/component';
import type { cannon } from '../fire/cannon';
import type { gameLayer } from '../gameLayer';
import type { fish } from '../world/fish';

/** One seat at the table: the own one as the bar at the bottom, another's as a box at the top right. */
export class player extends Component {
  cannon!: cannon;
  userInfo!: RoomUserRecord;
  mainPlayer = false;
  /** 1 to 4. */
  seat = 0;
  /** Coins, as this client counts them. */
  score = 0;
  /** The multiple of its shots. */
  cur_zi_dan_cost = 0;
  lockFish: fish | null = null;

  /** Called once, ahead of the add; builds the seat's plane in the room's `playerLayer`. */
  init(_room: gameLayer, userInfo: RoomUserRecord) {
    this.userInfo = userInfo;
    this.seat = userInfo.chairID;
  }

  updateScore(_coins: number) {}
  updateGift(_vouchers: number) {}
  updateVip(_level: number) {}
  /** A win. */
  changeScore(_score: number, _kind?: number, _multiple?: number, _isLiquan = false, _isCrit = false) {}
  setFortMultip(_multiple: number) {}
  setFortInfo(_fortOption: number, _fortLevel: number) {}
  upgradeFortLevel(_level: number) {}
  updateFortPos(_x: number, _y: number) {}
  /** Another seat's shot waits its turn. */
  fireToDirection(_angle: number, _cost: number, _bulletID: number, _offsetPosx: number) {}
  /** From the seat's plane to the target, 0 straight up. */
  getFishAngle(_target: fish) {
    return 0;
  }
  setLockFish(target: fish | null) {
    this.lockFish = target;
  }
  setLastLockFish(_target: fish | null) {}
  getLastLockFish(): fish | null {
    return null;
  }
  /** In the world. */
  getFortWorldPos(): Point {
    return this.node.toWorld();
  }
  /** Few red envelopes are left: a voice says where more are to be had. */
  showHongBaoTip() {}
}
