/*
 * Checks the rules that the server keeps at a table: who may fire and catch, what targets, bombs
 * and prizes pay, how envelopes fill and double, and who gets or keeps a seat. Requests go out
 * through the client's own data models; `wait` then passes the time in which the answers arrive,
 * and the results are read both in the server's objects and in the client's. One player, table and
 * bullet counter serve the whole file, so tests see what earlier ones left behind and their order
 * matters. Chance is replaced by a fixed number, which makes each payment exact.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { Player } from '#server/core/players';
import { rooms } from '#server/core/rooms';
import { counted, type Statistic } from '#server/core/statistics';
import { DAY } from '#server/core/time';
import { envelope } from '#server/game/envelopes';
import { leaveTable } from '#server/game/seating';
import { type Seat, seatOf } from '#server/game/table';
import { ROUTES } from '#server/game/targets';
import { SPEED_UP } from '#server/hall/packs';
import { purchase } from '#server/hall/payments';
import { FishInfo, RAPIDLY_SKILL } from '~/common/datamodel/fish/FishInfo';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { HongBaoFanBeiInfo } from '~/common/datamodel/game/HongBaoFanBeiInfo';
import { TableInfo } from '~/common/datamodel/game/TableInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { GOODS_TYPE_GIFT, GOODS_TYPE_WILD, WORD_CARDS } from '~/common/define/goods';
import { FishType, type GameType, isGame, SPECIALS } from '~/common/define/targets';
import { GameConnection } from '~/common/net/connections';
import { clock } from '~/engine/clock';
import { BindTool } from '~/engine/observable';
import { ports } from '~/engine/ports';
import { arrive } from './help/arrive';
import { TablePlayer } from './help/tablePlayer';
import { connect, prepare, signIn, wait, waitFor } from './help/visitor';

const { FISH_CAISHEN, FISH_DAZHADAN, FISH_METEOR, FISH_MONEYTREE, FISH_MONKEY, FISH_SUPPLYCRATE } = FishType;
const STAKE = 500;

let player: Player;
let table: TablePlayer;
let seat: Seat;
/**
 * The id of the latest bullet. `fire` raises it and `net` reports hits for it, so a `net` belongs
 * to the last `fire`, whichever chair that was for.
 */
let bullet = 0;

beforeAll(() => {
  prepare();
  connect(1);
  player = signIn().player;
  table = new TablePlayer(1);
  table.enter();
  waitFor('seat', () => table.isPlaying);
  seat = seatOf(player)!;
});
beforeEach(() => {
  // Only the test sends targets, and every hit is a catch.
  seat.table.sky.close();
  // Also puts back what a test before may have set, such as the 0.9 that loses a doubling.
  ports.random = () => 0;
});

/** Sends targets of a type, and returns their ids. */
function send(type: number, count = 1): number[] {
  seat.table.sky.sendFlight({ type, count, route: ROUTES.short[0]! });
  wait(0.5);
  // The list holds the latest flight, so ids must be taken before the next targets are sent.
  return FishInfo.fishSpawnList!.map(({ fishID }) => fishID);
}

/** By how much the player's coins change, once all messages have arrived. */
function gain(act: () => void, seconds = 0.5) {
  // Read from the server's player, so the stakes of the shots in `act` are already subtracted from
  // the result.
  const before = player.coins;
  act();
  wait(seconds);
  return player.coins - before;
}
const fire = (chair = seat.chair, stake = STAKE) =>
  FishInfo.sendUserFireRequest(1, ++bullet, 0.001, stake, [], -1, chair);
const net = (ids: number[], chair = seat.chair) => FishInfo.sendBigNetCatchFishRequest(chair, bullet, ids);

/** Catches a target of this type, so that its prize can be used. */
function win(type: number) {
  const ids = send(type);
  fire();
  net(ids);
  wait(0.5);
}

/** Today's counts, which tasks and rankings use. */
const todaysCounts = (...names: Statistic[]) => names.map((name) => counted(player, name).today);

test('a bullet catches once, and a target is caught once', () => {
  const [target, other] = send(4, 2);
  const paid = gain(() => {
    fire();
    net([target!]);
    net([other!]);
    fire();
    net([target!]);
  });
  // The first target pays 4 stakes and the two shots cost 2, which leaves 2 * 500 = 1000 coins.
  // The second net with the same bullet and the net for the caught target add nothing.
  expect(paid).toBe(4 * STAKE - 2 * STAKE);
  win(FISH_CAISHEN);
  // These are absolute counts for the day, so this test has to run before others that shoot. Coins
  // are counted without subtracting the shots: 4 + 100 stakes are 52,000, of which 50,000 come
  // from the second target.
  expect(todaysCounts('shots', 'kills', 'coins', 'mammon')).toEqual([3, 2, 104 * STAKE, 100 * STAKE]);
});

test("a client can't fire for another chair, or above its cannon's multiple", () => {
  const [companion] = seat.table.others(seat);
  const { chair, prizes } = seatOf(companion!)!;
  const paid = gain(() => {
    const ids = send(4);
    fire(chair);
    net(ids, chair);
    fire(seat.chair, player.gunLevel + 1);
    net(ids);
    fire(seat.chair, 99);
    net(ids);
    // Puts a prize straight into the companion's seat. Neither the request for his chair nor the
    // one for the player's own may use it up, so one prize must remain.
    prizes.set(7, { id: 7, type: FISH_DAZHADAN, stake: STAKE });
    FishInfo.sendCatchSweepFishRequest(chair, 7, ids);
    FishInfo.sendCatchSweepFishRequest(seat.chair, 7, ids);
  });
  expect([paid, prizes.size]).toEqual([0, 1]);
});

test('a client can fire for its robots, and their skills are shown as cards', () => {
  // A robot whose `driver` is the player is steered by his client, which may therefore send its
  // shots.
  const robot = [...seat.table.seats.values()].find(({ driver }) => driver === player)!;
  TableInfo.sendRobotControlInfoListRequest();
  FishInfo.sendSkillStatusRequest(robot.chair, RAPIDLY_SKILL, 1);
  const { coins } = robot.player;
  fire(robot.chair, robot.player.gunLevel);
  wait(0.3);
  expect(TableInfo.robotControlInfoList.map(({ robotUserID }) => robotUserID)).toEqual([robot.player.userId]);
  expect(FishInfo.userSkillStatusInfo).toMatchObject({ chairID: robot.chair, skillType: GOODS_TYPE_WILD });
  expect(FishInfo.userFireInfo).toMatchObject({ chairID: robot.chair, bulletID: bullet });
  // The shot is paid from the robot's own coins.
  expect(robot.player.coins).toBe(coins - robot.player.gunLevel);
});

test('a bomb kills other targets once, and pays no more than its worth', () => {
  const ids = send(17, 6);
  const [bomb] = send(FISH_DAZHADAN);
  // The client that gets it reports at once which targets it reaches.
  const paid = gain(() => {
    fire();
    net([bomb!]);
  });
  // The shot costs one stake and the bomb brings 50 + 150, so 199 * 500 = 99,500 coins are left
  // over.
  expect(paid).toBe((-1 + 50 + 150) * STAKE);
  // The client has already reported its sweep by itself, so the same report sent again finds no
  // prize to use.
  expect(gain(() => FishInfo.sendCatchSweepFishRequest(seat.chair, bomb!, ids))).toBe(0);
});

test.each([
  {
    type: FISH_METEOR,
    start: () => FishInfo.sendMeteorStart(0, 0),
    hit: (ids: number[]) => FishInfo.sendMeteorCatchPlane(seat.chair, ids),
    score: () => FishInfo.MeteorFinish!.score,
  },
  {
    type: FISH_SUPPLYCRATE,
    start: () => FishInfo.sendFireSupplyStatus(),
    hit: (ids: number[]) => FishInfo.sendFireSupplyCatchPlane(seat.chair, ids),
    score: () => FishInfo.FireSupplyFinish!.score,
  },
  {
    type: FISH_MONEYTREE,
    start: () => {
      // Set here and not before the test, because the tree must first be caught, which needs the 0
      // from `beforeEach`.
      ports.random = () => 0.5;
      FishInfo.sendMoneyTreeStatus();
    },
    hit: () => FishInfo.sendMoneyTreeNotice(seat.chair, 10, 10, 999_999),
    score: () => FishInfo.MoneyTreeResult!.score,
  },
  {
    type: FISH_MONKEY,
    start: () => FishInfo.sendStartMonkeyGift(),
    hit: () => {
      FishInfo.sendDoMonkeyGift();
      FishInfo.sendEndMonkeyGift();
    },
    score: () => FishInfo.endMonkeyGift!.gold,
  },
])('the prize of a target of type $type is played once, and pays at its end', ({ type, start, hit, score }) => {
  // Sent before the prize is won, so that there is something in the sky for the weapon to hit.
  const targets = send(5, 3);
  win(type);
  const play = () => {
    start();
    wait(0.5);
    hit(targets);
  };
  const paid = gain(play, 15);
  // `score` is a function because the message with the result exists only once the game has ended,
  // within the 15 seconds of `gain`.
  expect(paid).toBe(score());
  expect(paid).toBeGreaterThan(0);
  // The first round has used up the prize, so the same requests must change nothing.
  expect(gain(play, 15)).toBe(0);
});

test('targets of fifteen stakes and more leave word cards, but only during their festival', () => {
  const { FISH_SHENXIANYU: fifteen, FISH_SHITOUYU: twelve } = FishType;
  const cards = () => [player.count(WORD_CARDS[0]!), GoodsInfoDataCache.getGoodsInfoByID(WORD_CARDS[0]!).goodsCount];
  const [before] = cards();
  // `map` goes in order: the target of twelve stakes leaves no card, the one of fifteen leaves
  // one. That makes the 0 and 1 at the start of the expected list.
  const words = [twelve, fifteen].map((type) => {
    win(type);
    return FishInfo.catchFish!.wordNum;
  });
  // Without `seesAll` the player is bound to the festival's dates, so even the target of fifteen
  // stakes leaves nothing. It is switched on again for the tests that follow.
  player.seesAll = false;
  win(fifteen);
  player.seesAll = true;
  expect([...words, FishInfo.catchFish!.wordNum]).toEqual([0, 1, 0]);
  // The server's count and the client's must both have risen by the one card.
  expect(cards()).toEqual([before! + 1, before! + 1]);
});

test('a weapon that hits nothing pays ten stakes', () => {
  win(FISH_METEOR);
  // The catch is paid before `gain` begins, and no hits are reported, so the 5000 coins are the
  // least that the weapon gives.
  expect(gain(() => FishInfo.sendMeteorStart(0, 0), 15)).toBe(10 * STAKE);
});

test('companions use their prizes', () => {
  const { chair, prizes } = seatOf(seat.table.others(seat)[0]!)!;
  const paid = new Set<string>();
  // `satisfies` makes the compiler ask for an entry here when a new type of game is added, while
  // the names stay literal for `bind`.
  const finishes = {
    [FISH_METEOR]: 'MeteorFinish',
    [FISH_SUPPLYCRATE]: 'FireSupplyFinish',
    [FISH_MONEYTREE]: 'MoneyTreeResult',
    [FISH_MONKEY]: 'endMonkeyGift',
  } as const satisfies Record<GameType, string>;
  const handles = Object.values(finishes).map((name) =>
    BindTool.bind(FishInfo, name, ({ value }) => {
      // The messages spell the chair in two ways. Results for other chairs are ignored, since a
      // property can also tell of another player's game.
      if (value && ('chairID' in value ? value.chairID : value.chairId) === chair) paid.add(name);
    }),
  );
  // The position in the filtered list serves as the prize's id, so the games get 0, 1, 2 and so on
  // and don't overwrite each other in the map.
  for (const [id, type] of Object.keys(SPECIALS).map(Number).filter(isGame).entries())
    prizes.set(id, { id, type, stake: STAKE });
  wait(60);
  // The handlers would otherwise go on listening during the later tests.
  for (const handle of handles) BindTool.unbind(handle);
  expect([...paid].sort()).toEqual(Object.values(finishes).sort());
});

test('fifty shots fill an envelope, which can then be doubled', () => {
  player.memberOrder = 1;
  const vouchers = () => player.count(GOODS_TYPE_GIFT);
  FishInfo.sendDoHongbaoInfo();
  wait(0.5);
  expect(FishInfo.backDoHongbaoInfo).toMatchObject({ code: 1, num: 0 });
  for (let shot = 0; shot < 50; shot++) fire();
  FishInfo.sendDoHongbaoInfo();
  wait(0.5);
  // This is the player's whole stock, and it equals the envelope's content because he has had no
  // vouchers until now.
  const num = vouchers();
  expect(FishInfo.backDoHongbaoInfo).toMatchObject({ code: 0, num, redNum: 1 });
  expect(new Set(FishInfo.backDoHongbaoInfo!.nums).size).toBe(4);
  expect(todaysCounts('envelopes', 'vouchers')).toEqual([1, num]);
  // 0 wins and 0.9 loses. The first round succeeds, the second takes everything, and the third
  // can't win because nothing is left to double. `win` hides the function of that name inside the
  // loop.
  for (const win of [true, false, false]) {
    ports.random = () => (win ? 0 : 0.9);
    HongBaoFanBeiInfo.sendHongBaoDoubleSelectRequest();
    wait(0.5);
    expect(HongBaoFanBeiInfo.hongBaoDoubleSelect).toMatchObject({ win, curNum: vouchers() });
  }
  expect(vouchers()).toBe(0);
});

test('the higher the room, the more vouchers an envelope contains for its shots', () => {
  const own = envelope(player);
  const { room } = seat.table;
  const shares = rooms.map((higher) => {
    // Changes the room of the running table in place, which spares a new seat for each room. The
    // old one is put back below.
    Object.assign(seat.table, { room: higher });
    own.shots = 2000;
    FishInfo.sendDoHongbaoInfo();
    wait(0.5);
    // Divides by the shots that were used up, since an envelope takes its shots from the stock: 20
    // vouchers for 50 shots give 0.4.
    return FishInfo.backDoHongbaoInfo!.nums[1]! / (2000 - own.shots);
  });
  Object.assign(seat.table, { room });
  expect(shares).toEqual([0.4, 0.48, 0.6, 0.6]);
});

test('the speed-up halves the shots for an envelope for good, but not its vouchers', () => {
  const own = envelope(player);
  const { date } = clock;
  const open = () => {
    own.shots = 2000;
    FishInfo.sendDoHongbaoInfo();
    wait(0.5);
    return [2000 - own.shots, FishInfo.backDoHongbaoInfo!.nums[1]];
  };
  // Both shifts start from the same original date, so the later one, of four days, lies two days
  // after the purchase.
  clock.date = () => date() + 2 * DAY * 1000;
  expect(open()).toEqual([50, 20]);
  purchase(player, SPEED_UP.id);
  // At 0.4 vouchers a shot, 40 vouchers would take 100 shots, so 50 is already the half.
  expect(open()).toEqual([50, 40]);
  clock.date = () => date() + 4 * DAY * 1000;
  // Two days later the first envelope of the day takes 25 shots in place of 50 and still contains
  // 20 vouchers.
  expect(open()).toEqual([25, 20]);
  clock.date = date;
});

test('the pot gets a share of what players lose, and pays only those who began with enough', () => {
  const pot = () => {
    HongBaoFanBeiInfo.sendHongBaoDoubleInitRequest();
    wait(0.5);
    return HongBaoFanBeiInfo.hongBaoDoubleInit!.curPot;
  };
  const doubleLast = (first: number, isWon: boolean) => {
    // Builds the state after seven won doublings, so that one more request is the last. A first
    // amount of 100 has grown to 128 * 100 = 12,800 vouchers by then, and the player must own them
    // as well.
    const stake = 2 ** 7 * first;
    player.goods.set(GOODS_TYPE_GIFT, stake);
    Object.assign(envelope(player), { stake, doublings: 7 });
    ports.random = () => (isWon ? 0 : 0.9);
    HongBaoFanBeiInfo.sendHongBaoDoubleSelectRequest();
    wait(0.5);
    return HongBaoFanBeiInfo.hongBaoDoubleSelect!.rewardPot;
  };
  player.memberOrder = 1;
  const before = pot();
  expect(doubleLast(100, false)).toBe(0);
  // The lost 12,800 vouchers add 640 to the pot, a twentieth.
  const full = before + 640;
  // The elements are evaluated from left to right. Having begun with 200, the player gets nothing
  // from the pot and leaves it as it is; with 201 he gets all of it.
  expect([pot(), doubleLast(200, true), doubleLast(201, true)]).toEqual([full, 0, full]);
});

test('a card is used up and runs for fifteen seconds', () => {
  // Companions use cards, too.
  const skills: unknown[] = [];
  const handle = BindTool.bind(FishInfo, 'userSkillStatusInfo', ({ value }) => {
    // Copies the values at each change, because the property itself keeps just the latest status.
    if (value?.chairID === seat.chair) skills.push([value.skillType, value.skillStutus, value.skillLeftOverTime]);
  });
  const cards = () => GoodsInfoDataCache.getGoodsInfoByID(GOODS_TYPE_WILD).goodsCount;
  const before = cards();
  // The second request comes while the first card is in use. It must neither cost another card nor
  // start the fifteen seconds again.
  for (let tap = 0; tap < 2; tap++) FishInfo.sendUserSkillRequest(1, GOODS_TYPE_WILD);
  wait(1);
  expect(cards()).toBe(before - 1);
  wait(15);
  BindTool.unbind(handle);
  expect(skills).toEqual([
    [GOODS_TYPE_WILD, 1, 15],
    [GOODS_TYPE_WILD, 0, 0],
  ]);
});

test('a seat is kept for half a minute after its connection is lost', () => {
  const away = (seconds: number) => {
    // Keeps the client from returning by itself, so that the absence lasts exactly as long as the
    // test wants. The real method is put back before it is called.
    const reConnect = vi.spyOn(GameConnection, 'reConnect').mockReturnValue();
    player.game!.close();
    wait(seconds);
    reConnect.mockRestore();
    GameConnection.reConnect();
    waitFor('way back', () => table.isPlaying);
  };
  away(29);
  expect(seatOf(player)).toBe(seat);
  away(31);
  // After 31 seconds the seat has been given up and the player gets a new one, whose chair the
  // client must have taken over.
  expect(seatOf(player)).not.toBe(seat);
  expect(DataManager.getMyChairID()).toBe(seatOf(player)!.chair);
});

test('a table belongs to the player who sat down first, and only he can lock it', () => {
  const lock = (isLock: number) => {
    TableInfo.sendChangeLockRoomStatusRequest(isLock);
    wait(0.5);
    return TableInfo.lockRoomStatus;
  };
  expect(TableInfo.lockRoomStatus).toEqual({ ownerChairID: seat.chair, isLock: 0 });
  expect([lock(1), seat.table.isLocked]).toEqual([{ ownerChairID: seat.chair, isLock: 1 }, true]);
  expect(lock(0)).toEqual({ ownerChairID: seat.chair, isLock: 0 });
  // Some servers send only the answer, without the new status.
  TableInfo.lockRoomStatus!.isLock = 1;
  // The answer has no status in it, so the client has to turn the lock over itself, here from 1 to
  // 0.
  arrive(CMD_GAME.LOCK_ROOM, { code: 0 });
  expect(TableInfo.lockRoomStatus!.isLock).toBe(0);
});

// The second room goes by the cannon: 900 is too low there even at level 9. The VIP room goes by
// the level: a cannon of 1,000,000 doesn't help at level 1.
test.each([
  ['初级场', { gunLevel: 900, memberOrder: 0 }, true],
  ['中级场', { gunLevel: 900, memberOrder: 9 }, false],
  ['VIP场', { gunLevel: 900, memberOrder: 2 }, true],
  ['VIP场', { gunLevel: 1_000_000, memberOrder: 1 }, false],
])('who may sit down in %s: %o', (name, is, isLetIn) => {
  const last = seatOf(player);
  // Frees the server's seat at once; otherwise it would be kept for a while and the player would
  // still be found at his last table.
  if (last) leaveTable(last);
  table.leave();
  Object.assign(player, is);
  table = new TablePlayer(1);
  table.enter(rooms.find((room) => room.name === name));
  wait(3);
  // A refused player has no seat, so the optional chain yields undefined.
  expect(seatOf(player)?.table.room.name).toBe(isLetIn ? name : undefined);
});
