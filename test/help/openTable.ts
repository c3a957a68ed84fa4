import '~/game/animations';
import { vi } from 'vitest';
import { type CatchInfo, FishInfo } from '~/common/datamodel/fish/FishInfo';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { newUserRecord } from '~/common/datamodel/game/roomUsers';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { GOODS_TYPE_COIN } from '~/common/define/goods';
import { kindOf } from '~/common/define/targets';
import { TO_SERVER } from '~/common/net/commands';
import { GameConnection, HallConnection, STATUS_CONNECT_FAILURE } from '~/common/net/connections';
import { game } from '~/config/state';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { ports } from '~/engine/ports';
import { touches } from '~/engine/touch';
import { view } from '~/engine/view';
import gameLayerPrefab from '~/game/gameLayer.prefab';
import { FishManager } from '~/game/world/FishManager';

export const OWN_CHAIR = 2;
const LIMITS = { bulletMultipleMin: 100, bulletMultipleMax: 10000, bombRangeWidth: 1080, bombRangeHeight: 1920 };

interface Seating {
  coins?: number;
  gunLevel?: number;
  roomIndex?: number;
  limits?: Partial<typeof LIMITS>;
}

/** A complete room without a server: the test reads what the room sends, and delivers the answers. */
export function openTable({ coins = 100_000, gunLevel = 1000, roomIndex = 1, limits }: Seating = {}) {
  let nextCatch = 1000;
  let outbox: [message: string, fields: Record<string, unknown>][] = [];
  vi.spyOn(GameConnection, 'isConnected').mockReturnValue(true);
  vi.spyOn(GameConnection, 'send').mockImplementation((code, fields = {}) => {
    outbox.push([TO_SERVER[code].split('.').at(-1)!, { ...fields }]);
  });
  vi.spyOn(HallConnection, 'send').mockImplementation(() => {});
  vi.spyOn(GoodsInfoDataCache, 'cheackIsResquestGoodsInfo').mockReturnValue(false);
  game.bautoFirechange = undefined;
  ports.store.removeItem(`${OWN_CHAIR}_${roomIndex}_ziDanCost`);
  FishManager.setRoomIndex(roomIndex);
  AccountInfo.userId = OWN_CHAIR;
  GoodsInfoDataCache.setGoodsInfoByID(GOODS_TYPE_COIN, coins, false);
  // Each player's id is the number of his chair.
  DataManager.tableInfo = [1, 2, 3, 4].map((id) => ({
    ...newUserRecord(),
    userID: id,
    chairID: id,
    gunLevel,
    gold: 0,
  }));

  const scene = new Node('gameLayer').setSize(view.width, view.height).setAnchor(0, 0);
  const room = gameLayerPrefab.build();
  // All scenes use this name, by which popups find their parent.
  room.node.name = 'Canvas';
  scene.addChild(room.node.setPosition(view.width / 2, view.height / 2));
  director.runScene(scene);
  FishInfo.setGameConfig({ ...LIMITS, ...limits, fishList: [], bulletList: [] });
  const my = room.my!;
  // Lets the planes fly in.
  director.step(0.5);
  my.cannon.stopAllActions();
  my.cannon.setPosition(540, 150);
  outbox = [];
  /** A target that stays at this place of the screen. */
  const target = (type: number, x: number, y: number, id = type) => {
    const made = FishManager.createSpecificFish(room, kindOf(type), 1004, 0, 1);
    made.enter(id);
    made.stopAllActions();
    return made.setPosition(x - view.width / 2, y - view.height / 2);
  };

  return {
    room,
    my,
    /** The messages with this name since the last call. */
    sentMessages(name: string) {
      const found = outbox.filter(([message]) => message === name).map(([, fields]) => fields);
      outbox = outbox.filter(([message]) => message !== name);
      return found;
    },
    press: (x = 540, y = 1000) => touches.start(1, x, y),
    release: () => touches.end(1, 540, 1000),
    target,
    /** Delivers the message that a seat has caught a target of this type. */
    win(type: number, chairID = OWN_CHAIR, caught: Partial<CatchInfo> = {}) {
      const { _fishID: fishID } = target(type, 540, 1700, nextCatch++);
      const prices = {
        fishScore: 0,
        fishMulti: 0,
        fishGift: 0,
        fishPresent: 0,
        CionScore: 0,
        wordNum: 0,
        bCrit: false,
      };
      const pools = { phoenixPool: 0, midautumnPool: 0, fireSupply: 1, catchFishGoodsItem: [] };
      FishInfo.setCatchFish({ chairID, fishID, fishKind: kindOf(type), ...prices, ...pools, ...caught });
    },
  };
}

/** Cuts the table's connection. The player is back when the test sets `gameConfig`. */
export function loseConnection() {
  vi.spyOn(GameConnection, 'reConnect').mockReturnValue();
  GameConnection.setSocketStatus(STATUS_CONNECT_FAILURE);
}
