import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { headless } from '#server/headless';
import { newUserRecord } from '~/common/datamodel/game/roomUsers';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { CMD_FISH } from '~/common/define/CMD_FISH';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { GOODS_TYPE_COIN, GOODS_TYPE_SCATTER, GOODS_TYPE_WILD } from '~/common/define/goods';
import { US_PLAYING } from '~/common/define/seats';
import { GameConnection, HallConnection } from '~/common/net/connections';
import type { Messages } from '~/common/net/messages';
import { encode, type Fields, loadSchemas } from '~/common/net/ProtoBuilder';
import { random } from '~/common/tool/random';
import { loadScene, preloadPrefab } from '~/common/tool/ui';
import { director } from '~/engine/director';
import { log } from '~/engine/log';
import { ports, type Socket } from '~/engine/ports';
import { touches } from '~/engine/touch';
import { FishManager } from '~/game/world/FishManager';
import { FishPathManager } from '~/game/world/FishPathManager';
import { services } from '~/hall/services';
import '~/game/animations';
import { verdict } from './verdict';

const CHAIRS = [1, 2, 3, 4];
const [OWN = 1, ...OTHERS] = CHAIRS;
const TARGETS = 80;
/** Kinds of all sizes, but no bombs. */
const KINDS = 31;
const ROUTES = 60;
const STAKE = 1000;
const RICHES = 1e12;
const FAN = [30, 0.001, -30];

/** Seconds between a seat's shots, and between two kills. */
const SHOTS = 0.1;
const KILLS = 0.2;

const FRAME = 1 / 60;
const FRAMES = 3600;
const MEDIAN_LIMIT = 3;
const WORST_LIMIT = 8;

/** The hour takes larger steps, and counts from when all is warm. */
const LONG_FRAME = 0.1;
const WARM_UP = 600;
const HOUR = 3600;
const GROWTH_LIMIT = 2;

/** A server that swallows everything. */
function openSocket(): Socket {
  const socket: Socket = { onopen: null, onmessage: null, onerror: null, onclose: null, send() {}, close() {} };
  queueMicrotask(() => socket.onopen?.());
  return socket;
}

/** Lets a message arrive from the game server. */
const tell = <N extends keyof Messages>(code: number, name: N, ...fields: Fields<N>) =>
  GameConnection.onNetworkSocketReceiveData(code, encode(name, ...fields));

/** Opens the room with four players, all of them with berserk and scatter. */
async function openTable() {
  headless();
  log.sink = { debug() {}, warn() {}, error: console.error };
  Object.assign(ports, { openSocket });
  // The long run never waits, so what it opens is there before.
  await Promise.all([loadSchemas(), FishPathManager.init(), ...['tip', 'specialBossComing'].map(preloadPrefab)]);
  for (const service of Object.values(services)) service.init();
  for (const connection of [HallConnection, GameConnection]) connection.connectServer('localhost', 1);
  AccountInfo.userId = OWN;
  await loadScene('gameLayer');
  GoodsInfoDataCache.setGoodsInfoByID(GOODS_TYPE_COIN, RICHES);
  for (const chairID of CHAIRS) {
    const place = { userID: chairID, tableID: 0, chairID, userStatus: US_PLAYING };
    const user = { ...newUserRecord(), ...place, gold: RICHES, gunLevel: STAKE, skinID: chairID };
    tell(CMD_GAME.USER_INFO, 'gameServer.login.s2c.UserInfo', user);
  }
  const bombs = { bombRangeWidth: 0, bombRangeHeight: 0 };
  tell(CMD_FISH.GAME_CONFIG, 'game.fish.s2c.GameConfig', {
    bulletMultipleMin: 100,
    bulletMultipleMax: STAKE,
    ...bombs,
  });
  for (const chairID of CHAIRS)
    for (const skillType of [GOODS_TYPE_WILD, GOODS_TYPE_SCATTER]) {
      const skill = { chairID, skillType, skillStutus: 1, skillLeftOverTime: 10 * HOUR };
      tell(CMD_FISH.FISH_SKILL_STATUS, 'game.fish.s2c.UserSkillStatus', skill);
    }
  touches.start(1, 540, 900);
  return FishManager.gameLayer!;
}

/** What the server tells while everybody fires as fast as he can. */
function playTable({ fishData, players }: Awaited<ReturnType<typeof openTable>>) {
  let lastTarget = 0;
  let lastBullet = 0;
  let shots = 0;
  let kills = 0;
  return (dt: number) => {
    if (fishData.length < TARGETS) {
      const target = { fishKind: random(0, KINDS), pathID: random(0, ROUTES), speed: random(150, 150), multiple: 10 };
      tell(CMD_FISH.FISH_SPAWN, 'game.fish.s2c.FishSpawn', { list: [{ ...target, fishID: ++lastTarget }] });
    }
    for (shots += dt; shots >= SHOTS; shots -= SHOTS)
      for (const chairID of OTHERS) {
        lastBullet += FAN.length;
        players[chairID]?.updateFortPos(270 * chairID - 200, 250);
        for (const [index, angle] of FAN.entries())
          tell(CMD_FISH.USER_FIRE, 'game.fish.s2c.UserFire', {
            bulletKind: 1,
            bulletID: lastBullet + index,
            chairID,
            angle,
            bulletMultiple: STAKE,
            userGoodsInfo: [{ goodsID: GOODS_TYPE_COIN, goodsCount: RICHES }],
            lockFishID: -1,
          });
      }
    for (kills += dt; kills >= KILLS; kills -= KILLS) {
      const target = fishData[random(0, fishData.length)];
      if (!target?.isFishValid()) continue;
      tell(CMD_FISH.CATCH_FISH, 'game.fish.s2c.CatchFish', {
        chairID: random(1, CHAIRS.length),
        fishID: target._fishID,
        fishKind: target._fishType - 1,
        fishScore: 10 * STAKE,
        fishMulti: 10,
        baojiNum: false,
      });
    }
  };
}

/** A full table: what a step costs without drawing, and whether an hour of it leaves anything behind. */
export async function measureRoom(): Promise<string[]> {
  const room = await openTable();
  const serve = playTable(room);
  const step = (dt: number) => {
    const start = performance.now();
    serve(dt);
    director.step(dt);
    return performance.now() - start;
  };
  const play = (seconds: number, dt: number) => Array.from({ length: seconds / dt }, () => step(dt));

  play(30, FRAME);
  const times = play(FRAMES * FRAME, FRAME).sort((a, b) => a - b);
  const median = times[FRAMES / 2]!;
  const worst = times[Math.floor(FRAMES * 0.99)]!;
  const bullets = room.bulletLayer.children.length;
  const coins = room.coinLayer.children.length;

  setFlagsFromString('--expose-gc');
  const collectGarbage = runInNewContext('gc') as () => void;
  const used = () => {
    collectGarbage();
    return process.memoryUsage().heapUsed / 2 ** 20;
  };
  play(WARM_UP, LONG_FRAME);
  const before = used();
  play(HOUR, LONG_FRAME);
  const growth = used() - before;
  touches.cancelAll();
  return [
    `room step, ${room.fishData.length} targets, ${bullets} bullets, ${coins} coins in the air: ` +
      `${median.toFixed(2)} ms${verdict(median <= MEDIAN_LIMIT, `${MEDIAN_LIMIT} ms`)}, ` +
      `one in a hundred ${worst.toFixed(2)} ms${verdict(worst <= WORST_LIMIT, `${WORST_LIMIT} ms`)}`,
    `an hour at that table: ${growth.toFixed(1)} MB more memory${verdict(growth <= GROWTH_LIMIT, `${GROWTH_LIMIT} MB`)}`,
  ];
}
