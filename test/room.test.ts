/*
 * Plays visits to a table with client and server in one process, so a test can hold the room the
 * player sees and the server's record of him side by side. A test gets a room from enterRoom or
 * visitTable, then takes turns between acting (touches, cut connections, server functions,
 * messages delivered by arrive) and letting the clock run with play or playUntil. Comparisons come
 * after such a wait, since answers need time to arrive. Clock, ports, speaker and director are
 * shared by all tests here, so a test's last steps take the player out of the room again.
 */
import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { beforeAll, expect, test, vi } from 'vitest';
import { push } from '#server/core/answers';
import { COINS, give } from '#server/core/players';
import { leaveTable } from '#server/game/seating';
import { seatOf } from '#server/game/table';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { ServerInfo } from '~/common/datamodel/hall/ServerInfo';
import { CMD_FISH } from '~/common/define/CMD_FISH';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { GOODS_TYPE_GEM, GOODS_TYPE_LOCK, GOODS_TYPE_STRONG } from '~/common/define/goods';
import { FishType, kindOf, WeaponKind } from '~/common/define/targets';
import { HallConnection } from '~/common/net/connections';
import { settings } from '~/config/settings';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { bus } from '~/engine/events';
import type { Node } from '~/engine/node';
import { ports } from '~/engine/ports';
import { presence } from '~/engine/presence';
import { SilentPlayer, speaker } from '~/engine/sound';
import { touches } from '~/engine/touch';
import { forceExitGame } from '~/game/popup/forceExitGame';
import { arrive } from './help/arrive';
import { connect, play, playUntil, prepare, signIn } from './help/visitor';
import { backInHall, clearSky, cutGame, enterRoom, visitTable } from './help/visitTable';

/**
 * Kept in a constant because the memory test below compares which sounds are still playing after a
 * visit.
 */
const sounds = new SilentPlayer();

beforeAll(() => {
  speaker.player = sounds;
  prepare();
});

/** A route straight across the screen. */
const ACROSS = 1004;

/**
 * The sum starts at 1 for the node itself, so a node with two childless children counts as 3.
 */
const countNodes = (node: Node): number => node.children.reduce((sum, child) => sum + countNodes(child), 1);

test('fifty visits to a table leave nothing in memory', async () => {
  setFlagsFromString('--expose-gc');
  // The flag is set while the process runs, and the existing global object doesn't get a gc
  // function from it. A context created afterwards has one.
  const collectGarbage = runInNewContext('gc') as () => void;
  const network = connect(1);
  const { signOut } = signIn();
  // Weak references, so that this list doesn't itself keep the rooms in memory.
  const rooms: WeakRef<object>[] = [];
  const visit = async () => {
    const room = await enterRoom();
    rooms.push(new WeakRef(room.node));
    touches.start(1, 540, 900);
    await play(2);
    touches.end(1, 540, 900);
    room.exitGame();
    await backInHall();
    await play(1);
    // A message on its way has a timer, too.
    await playUntil('quiet line', () => !network.isCarrying);
    // Counted in the hall with no message under way, so that visits can be compared. One listener
    // left behind by each visit would make the last count 49 higher than the first.
    return {
      listeners: bus.size,
      timers: clock.size,
      nodes: countNodes(director.stage),
      sounds: [...sounds.playing.values()],
    };
  };
  // The baseline is taken after a complete visit, so what the first visit sets up once and keeps
  // doesn't count against the later ones.
  const first = await visit();
  let last = first;
  for (let visits = 1; visits < 50; visits++) last = await visit();
  expect(last).toEqual(first);
  signOut();
  // The spies keep references to the rooms.
  vi.clearAllMocks();
  collectGarbage();
  // Tolerates one room that something still refers to, but not one for each visit.
  expect(rooms.filter((room) => room.deref()).length).toBeLessThan(2);
});

test('after a thousand shots and five lost connections the seat shows the coins of the server', async () => {
  const network = connect(2);
  const { player, signOut } = signIn();
  const room = await enterRoom();
  let shots = 0;
  // The first five rounds end with a cut connection. The sixth goes on until the total is above
  // 1000 shots.
  for (let round = 0; round < 6; round++) {
    touches.start(1, 540, 900);
    // The counter starts again from a lower number after each return to the table, so a round
    // counts from its own start. With 180 earlier shots, a start at 3 and a counter at 183,
    // fired() gives 360.
    const before = room.GLOBAL_BULLET_ID;
    await play(36);
    // Games that were won take some of that time.
    const fired = () => shots + room.GLOBAL_BULLET_ID - before;
    while (round === 5 && fired() <= 1000) await play(1);
    shots = fired();
    if (round === 5) break;
    cutGame(network);
    await play(0.5);
    // A counter below this value is the sign that the room has been set up again after the cut.
    const last = room.GLOBAL_BULLET_ID;
    expect([room.firing.isFiring, director.scene!.getChild('prefabs_tips')]).toEqual([false, expect.anything()]);
    await playUntil('way back to the table', () => room.GLOBAL_BULLET_ID < last);
    touches.end(1, 540, 900);
  }
  touches.end(1, 540, 900);
  // Shots in the air and answers on their way need this time. Before that, the two counts may
  // differ.
  await play(4);
  expect(shots).toBeGreaterThan(1000);
  expect(room.my!.score).toBe(player.coins);
  room.exitGame();
  await play(3);
  signOut();
});

test('at rest, the seat takes over the counts of the server, which may have refused shots without a word', async () => {
  const { player, room, leave } = await visitTable(9);
  await clearSky(player, room);
  touches.start(1, 540, 900);
  await play(1);
  touches.end(1, 540, 900);
  // The coins are added on the server's side after the last shot, so the seat can match only if it
  // gets the server's count.
  give(player, COINS, 700);
  await play(9);
  expect(room.my!.score).toBe(player.coins);
  await leave();
});

test('if the server stays unreachable the player can only leave', async () => {
  const { network, room } = await visitTable(3);
  const { openSocket } = ports;
  const tries: number[] = [];
  ports.openSocket = (url) => {
    if (Number(new URL(url).port) === settings.ServerPort) return openSocket(url);
    // start is declared further down. That works because this function can't run before cutGame is
    // called, and by then the constant has its value.
    tries.push(Math.round(clock.now - start));
    const socket = openSocket(url);
    // Closing waits for the next turn of the clock, so that the caller has the socket in hand
    // before it closes.
    clock.after(0, () => socket.close());
    return socket;
  };
  const start = clock.now;
  // Chance would make the later pauses longer.
  ports.random = () => 0;
  cutGame(network);
  await play(10);
  // Tries 1, 3 and 7 seconds after the cut mean pauses of 1, 2 and 4 seconds. No other try falls
  // within the ten seconds played.
  expect(tries).toEqual([1, 3, 7]);
  const popup = room.node.getChild('forceExitGame')!;
  // Put back before the player leaves, so that later connections get through again.
  ports.openSocket = openSocket;
  popup.getComponent(forceExitGame)!.onClickOk();
  await backInHall();
});

test('after a lost connection the other seats are still there, but not their cards, which may have ended', async () => {
  const { network, player, room, leave } = await visitTable(5);
  const others = room.players.filter((seat) => seat && seat !== room.my);
  // Set directly on the client's cannons, not by a message. The flag has to be gone after the
  // return.
  for (const seat of others) seat!.cannon.setSkill(GOODS_TYPE_LOCK, true);
  cutGame(network);
  await playUntil('lost connection', () => !player.game);
  await playUntil('way back', () => player.game);
  await play(1);
  // Without other players, the comparison below would hold for two empty lists.
  expect(others.length).toBeGreaterThan(0);
  // Compares identity: the same seat object must still be in its place, not a new one for the same
  // chair.
  expect(others.map((seat) => [room.players[seat!.seat] === seat, seat!.cannon.isBoosted])).toEqual(
    others.map(() => [true, false]),
  );
  await leave();
});

test('a player whose seat was given away gets another one', async () => {
  const { network, player, room, leave } = await visitTable(4);
  const before = seatOf(player);
  cutGame(network);
  leaveTable(before!);
  // Waits until both sides agree. The server may have assigned a chair before the client has moved
  // to it.
  await playUntil('new seat', () => seatOf(player) && room.my?.seat === seatOf(player)!.chair);
  expect(seatOf(player)).not.toBe(before);
  await play(2);
  expect(room.my!.score).toBe(player.coins);
  await leave();
});

test('a hall that comes back while the player leaves his table signs him in again', async () => {
  connect(8);
  const { player, signOut } = signIn();
  const room = await enterRoom();
  signOut();
  await playUntil('sign-out', () => !player.hall);
  // Nothing is awaited between leaving and reconnecting, so the hall comes back in the middle of
  // the way out.
  room.exitGame();
  HallConnection.reConnect();
  await playUntil('sign-in', () => player.hall);
  await backInHall();
  HallConnection.closeConnect();
});

test('a card that ended with the connection can be used again at once', async () => {
  const { network, player, room, leave } = await visitTable(11);
  room.skills.unlock();
  const card = room.skills.cards.find(({ goodsID }) => goodsID === GOODS_TYPE_LOCK)!;
  card.use();
  await playUntil('card', () => card.isRunning);
  // The answer to the request follows. Without it, the client would wait five seconds before it sends another.
  await play(0.5);
  cutGame(network);
  // Both sides must have noticed the cut. If the server still held the old game connection, the
  // wait for the way back would be over at once.
  await playUntil('end', () => !card.isRunning && !player.game);
  await playUntil('way back', () => player.game);
  await play(1);
  card.use();
  await playUntil('card', () => card.isRunning);
  await leave();
});

test('a player who loses his seat while connected gets another one, unless he was sent away', async () => {
  const { player, room } = await visitTable(10);
  const { autoFire, skills } = room;
  skills.cards[0]!.switchAuto(true);
  autoFire.setIsAutoFire(true);
  await play(3);
  // The server ignores this request, since the player has no seat when it arrives.
  autoFire.setIsAutoFire(false);
  // The connection stays up this time, so the new seat has to come without a reconnection.
  leaveTable(seatOf(player)!);
  await playUntil('seat', () => seatOf(player));
  await playUntil('target', () => room.fishData.length);
  room.firing.isFiring = true;
  await play(2);
  expect([seatOf(player)!.chair, player.coins]).toEqual([room.my!.seat, room.my!.score]);
  expect([skills.isPlayerSkilling, autoFire.isAutoFire]).toEqual([false, false]);
  // The same loss as above, but followed by the notice that sends the player away. He must end up
  // in the hall without a seat.
  leaveTable(seatOf(player)!);
  push(player, CMD_GAME.KICK_USER_NOTIFY, { msg: '' });
  await backInHall();
  expect(seatOf(player)).toBeUndefined();
});

test('if the hall was unreachable when the room opened, its offers appear as soon as it is back', async () => {
  connect(9);
  const { signOut } = signIn();
  await playUntil('list of rooms', () => ServerInfo.nodeItemList.length);
  signOut();
  // Emptied so that the wait for the gift can be met only by an offer that arrives later.
  PayInfo.setLimitGift(null);
  const room = await enterRoom();
  await playUntil('gift', () => PayInfo.limitGift);
  room.exitGame();
  await backInHall();
  HallConnection.closeConnect();
});

test('targets come in groups and formations, never during a freeze, and a screen bomb names its targets', async () => {
  const { player, room, leave } = await visitTable(5);
  await clearSky(player, room);
  let lastID = 0;
  const spawn = (...kinds: number[]) => {
    const list = kinds.map((fishKind) => ({ fishKind, fishID: ++lastID, pathID: ACROSS, speed: 200, multiple: 5 }));
    arrive(CMD_FISH.FISH_SPAWN, { list });
  };
  // _fishType is one higher than the fishKind of the message, so 1 is taken off to compare with
  // what was spawned.
  const kinds = () => room.fishData.map(({ _fishType }) => _fishType - 1);
  spawn(3, 3, 77, 5);
  // Kind 77 yields no target but uses up id 3. The targets that are there have the ids 1, 2 and 4.
  expect(kinds()).toEqual([3, 3, 5]);

  const [freeze, bomb] = [FishType.FISH_FROZEN, FishType.FISH_DAZHADAN].map(kindOf) as [number, number];
  const swept = vi.spyOn(FishInfo, 'sendCatchSweepFishRequest');
  const caught = (fishID: number, fishKind: number, chairID = room.my!.seat) =>
    arrive(CMD_FISH.CATCH_FISH, {
      chairID,
      fishID,
      fishKind,
      fishScore: 500,
      fishMulti: 5,
      baojiNum: false,
    });
  // These get the ids 5, 6 and 7.
  spawn(freeze, bomb, bomb);
  await play(6);
  // 5 minus a whole number is never that number, so this is another chair. A bomb caught there
  // must not make this client send the request.
  caught(6, bomb, 5 - room.my!.seat);
  expect(swept).not.toHaveBeenCalled();
  caught(7, bomb);
  // The freeze target, id 5, is still there but isn't named.
  expect(swept).toHaveBeenCalledWith(room.my!.seat, 7, [1, 2, 4]);

  caught(5, freeze);
  // Dropped because of the freeze: the list checked after the sleep has a single target of kind 1,
  // from the second spawn.
  spawn(1);
  const places = room.fishData.map(({ y }) => y);
  await play(6);
  expect(room.fishData.map(({ y }) => y)).toEqual(places);
  presence.sleep(5);
  spawn(1);
  expect(kinds()).toEqual([3, 3, 5, 1]);

  const fishList = Array.from({ length: 8 }, (_, index) => ({ fishKind: 2, fishID: 100 + index, multiple: 5 }));
  for (const sceneKind of [100, 102, 101]) arrive(CMD_FISH.SWITCH_SCENE, { sceneKind, fishList });
  // The switch empties the screen at once, while the eight targets of the formation are still to
  // come.
  expect([kinds(), room.isCreateMatrix]).toEqual([[], true]);
  // Another player sees the formation a moment earlier.
  caught(103, 2);
  // A new target may have the id of one that has just been caught.
  for (let times = 0; times < 2; times++) {
    // Both rounds spawn id 91. The first target is caught and the second stays, which gives the
    // single 3 below.
    lastID = 90;
    spawn(3);
    if (!times) caught(91, 3);
  }
  await play(3.1);
  // Three switches bring one formation, and 103 is missing from its eight because it was caught
  // before it appeared.
  expect(kinds()).toEqual([3, ...Array(7).fill(2)]);
  await play(45);
  expect([kinds(), room.isCreateMatrix]).toEqual([[], false]);
  await leave();
});

test('a catch pays its seat, even if its target is gone', async () => {
  const { player, room, leave } = await visitTable(6);
  await clearSky(player, room);
  const my = room.my!;
  const phoenix = vi.fn();
  const handle = bus.on('PHONEIX_KILLED', phoenix);
  const target = { fishID: 1, pathID: ACROSS, speed: 200, multiple: 5 };
  const gains = (fishKind: number, goodsID: number, goodsCount: number, isThere: boolean) => {
    // The spawned target is of kind 3 whatever kind the catch names, so it has to be found by its
    // id.
    if (isThere) arrive(CMD_FISH.FISH_SPAWN, { list: [{ ...target, fishKind: 3 }] });
    // No time passes between the calls, so icons of earlier catches may still be there and have to
    // be subtracted.
    const before = { score: my.score, gift: my.gift, icons: room.coinLayer.children.length };
    arrive(CMD_FISH.CATCH_FISH, {
      chairID: my.seat,
      fishID: 1,
      fishKind,
      fishScore: 500,
      fishMulti: 0,
      baojiNum: false,
      catchFishGoodsItem: [{ goodsID, goodsCount }],
    });
    // A multiple of 5 shows 4 coins.
    const icons = room.coinLayer.children.length - before.icons - 4;
    return [my.score - before.score, my.gift - before.gift, icons, room.fishData.length];
  };
  expect(gains(3, GOODS_TYPE_STRONG, 70, true)).toEqual([500, 0, 3, 0]);
  expect(gains(34, GOODS_TYPE_LOCK, 1, true)).toEqual([500, 0, 0, 0]);
  expect(gains(24, GOODS_TYPE_GEM, 5, false)).toEqual([500, 0, 0, 0]);
  expect(phoenix).not.toHaveBeenCalled();
  // The phoenix leaves the score alone for now, despite a fishScore of 500, and raises its event
  // instead.
  expect(gains(WeaponKind.phoenix, GOODS_TYPE_LOCK, 1, true)).toEqual([0, 0, 1, 0]);
  expect(phoenix).toHaveBeenCalledOnce();
  bus.off(handle);
  await leave();
});
