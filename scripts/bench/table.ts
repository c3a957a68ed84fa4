import { services } from '~/app/services';
import { newUserRecord } from '~/common/datamodel/game/roomUsers';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { CMD_FISH } from '~/common/define/CMD_FISH';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { GOODS_TYPE_COIN, GOODS_TYPE_SCATTER, GOODS_TYPE_WILD } from '~/common/define/goods';
import { US_PLAYING } from '~/common/define/seats';
import { FishType, kindOf } from '~/common/define/targets';
import { GameConnection, HallConnection } from '~/common/net/connections';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import { between, pick } from '~/common/tool/random';
import { loadScene } from '~/common/ui/screens';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { log } from '~/engine/log';
import { ports, type Socket } from '~/engine/ports';
import { touches } from '~/engine/touch';
import { FishManager } from '~/game/world/FishManager';
import { FishPathManager } from '~/game/world/FishPathManager';
import '~/app/program';
import { arrive } from '../../test/help/arrive';

// A full table without servers, for Node and the browser.

const CHAIRS = [1, 2, 3, 4];
const [OWN = 1, ...OTHERS] = CHAIRS;
const TARGETS = 80;
/** The number of kinds used: targets of all sizes, but no bombs. */
const KINDS = 31;
const ROUTES = 60;
const STAKE = 1000;
const RICHES = 1e12;
const FAN = [30, 0.001, -30];

/** Seconds between a seat's shots, and between two kills. */
const SHOT_INTERVAL = 0.1;
const KILL_INTERVAL = 0.2;
/** Seconds between two starts of the special weapons. */
const WEAPON_INTERVAL = 20;
const STONES = 60;
/** The duration of the skill cards in seconds: longer than any measurement. */
const FOR_EVER = 1e5;

/** A connection to a server that never answers. */
function openSocket(): Socket {
  const socket: Socket = { onopen: null, onmessage: null, onerror: null, onclose: null, send() {}, close() {} };
  queueMicrotask(() => socket.onopen?.());
  return socket;
}

/** Opens the room with four players, who all use the berserk and the scatter card. */
export async function openTable() {
  log.sink = { debug() {}, warn() {}, error: console.error };
  Object.assign(ports, { openSocket });
  loadSchemas();
  FishPathManager.init();
  for (const service of Object.values(services)) service.init();
  for (const connection of [HallConnection, GameConnection]) connection.connectServer('localhost', 1);
  // Waits until the connections are open, because the room removes its users when its connection opens.
  await Promise.resolve();
  AccountInfo.userId = OWN;
  loadScene('gameLayer');
  director.step(0);
  GoodsInfoDataCache.setGoodsInfoByID(GOODS_TYPE_COIN, RICHES);
  for (const chairID of CHAIRS) {
    const place = { userID: chairID, tableID: 0, chairID, userStatus: US_PLAYING };
    arrive(CMD_GAME.USER_INFO, { ...newUserRecord(), ...place, gold: RICHES, gunLevel: STAKE, skinID: chairID });
  }
  const bombs = { bombRangeWidth: 0, bombRangeHeight: 0 };
  arrive(CMD_FISH.GAME_CONFIG, {
    bulletMultipleMin: 100,
    bulletMultipleMax: STAKE,
    ...bombs,
  });
  for (const chairID of CHAIRS)
    for (const skillType of [GOODS_TYPE_WILD, GOODS_TYPE_SCATTER]) {
      arrive(CMD_FISH.FISH_SKILL_STATUS, { chairID, skillType, skillStutus: 1, skillLeftOverTime: FOR_EVER });
    }
  touches.start(1, 540, 900);
  return FishManager.gameLayer!;
}

/** Starts a phoenix at one seat and a meteor shower at another. */
function playWeapons(fishID: number) {
  const [phoenix = 2, meteor = 3] = OTHERS;
  const hits = { bulletNum1: 10, bulletNum2: 10, bulletNum3: 10 };
  const flight = { chairID: phoenix, status: 1, lastTime: WEAPON_INTERVAL, cdTime: WEAPON_INTERVAL, ...hits };
  arrive(CMD_FISH.PHONEIX_FINISH, { chairID: phoenix, score: STAKE });
  arrive(CMD_FISH.PHONEIX_STATUS, flight);

  const fishKind = kindOf(FishType.FISH_METEOR);
  const list = [{ fishID, fishKind, pathID: 0, speed: 150, multiple: 10 }];
  const caught = { chairID: meteor, fishID, fishKind, fishScore: STAKE, fishMulti: 10, baojiNum: false };
  const shower = { chairID: meteor, status: 1, lastTime: WEAPON_INTERVAL - 3, stoneNum: STONES, posX: 0, posY: 300 };
  arrive(CMD_FISH.FISH_SPAWN, { list });
  arrive(CMD_FISH.CATCH_FISH, caught);
  arrive(CMD_FISH.METEOR_STATUS, shower);
  clock.after(WEAPON_INTERVAL - 2.5, () => arrive(CMD_FISH.METEOR_FINISH, { chairID: meteor, score: STAKE }));
}

/** Returns a function that delivers the server's messages of the next `dt` seconds. All players fire all the time. */
export function playTable({ fishData, players }: Awaited<ReturnType<typeof openTable>>) {
  let lastTarget = 0;
  let lastBullet = 0;
  let shots = 0;
  let kills = 0;
  let weapons = WEAPON_INTERVAL;
  return (dt: number) => {
    for (weapons += dt; weapons >= WEAPON_INTERVAL; weapons -= WEAPON_INTERVAL) playWeapons(++lastTarget);
    if (fishData.length < TARGETS) {
      const target = {
        fishKind: between(0, KINDS - 1),
        pathID: between(0, ROUTES - 1),
        speed: between(150, 300),
        multiple: 10,
      };
      arrive(CMD_FISH.FISH_SPAWN, { list: [{ ...target, fishID: ++lastTarget }] });
    }
    for (shots += dt; shots >= SHOT_INTERVAL; shots -= SHOT_INTERVAL)
      for (const chairID of OTHERS) {
        lastBullet += FAN.length;
        players[chairID]?.updateFortPos(270 * chairID - 200, 250);
        for (const [index, angle] of FAN.entries())
          arrive(CMD_FISH.USER_FIRE, {
            bulletKind: 1,
            bulletID: lastBullet + index,
            chairID,
            angle,
            bulletMultiple: STAKE,
            userGoodsInfo: [{ goodsID: GOODS_TYPE_COIN, goodsCount: RICHES }],
            lockFishID: -1,
          });
      }
    for (kills += dt; kills >= KILL_INTERVAL; kills -= KILL_INTERVAL) {
      const target = pick(fishData);
      if (!target?.isFishValid()) continue;
      arrive(CMD_FISH.CATCH_FISH, {
        chairID: between(1, CHAIRS.length),
        fishID: target._fishID,
        fishKind: target._fishType - 1,
        fishScore: 10 * STAKE,
        fishMulti: 10,
        baojiNum: false,
      });
    }
  };
}
