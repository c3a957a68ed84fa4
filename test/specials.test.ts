/*
 * Lets special targets be won at a table and disturbs what follows: by a cut or silent connection,
 * a reloaded page, or a player who joins or leaves. `stage` prepares a win and returns a function
 * that `playUntil` calls until it reports success. Then game time passes, and what the client
 * shows is compared with the state of the server, which runs in the same process. Fixed random
 * numbers make guesses and hits certain where a test needs them.
 */
import { afterEach, beforeAll, expect, test } from 'vitest';
import { runsOf } from '#server/game/runs';
import { stage, stagedNames } from '#server/game/staging';
import { seatOf } from '#server/game/table';
import { crate } from '#server/game/weapons';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { MessageInfo } from '~/common/datamodel/hall/MessageInfo';
import { GOODS_TYPE_GIFT } from '~/common/define/goods';
import { GameConnection } from '~/common/net/connections';
import { openPrefab } from '~/common/ui/screens';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { ports } from '~/engine/ports';
import { find } from './help/find';
import { clearAway, play, playUntil, prepare, read, tap } from './help/visitor';
import { backInHall, cutGame, enterRoom, visitTable } from './help/visitTable';

/** The popups that show a win. */
const PROMPTS = ['RewardPrompt', 'SupplyRewardPrompt', 'monkeyRewardLayer'];

beforeAll(prepare);
// Some tests end while the player is still at the table, and a failed one doesn't reach its
// `leave`, so clearing can't be left to the tests.
afterEach(clearAway);

// Each special target with a weapon or game, and the second at which a cut connection loses its messages.
test.each([
  ['laser', 4],
  ['blackHole', 10],
  ['fireBall', 15.5],
  ['envelopeBomb', 2.6],
  ['moneyTree', 0.95],
  ['moneyTree', 5],
  ['monkey', 0.02],
  ['monkey', 2],
  ['meteor', 5],
  ['phoenix', 5],
  ['wingmen', 5],
])(
  'a connection cut during a %s, after %f seconds, costs the player neither the prize nor coins',
  async (name, middle) => {
    const { network, player, room, leave } = await visitTable(1);
    const seat = seatOf(player)!;
    const win = stage(seat, name);
    await playUntil(name, () => win(seat));
    await play(middle);
    cutGame(network);
    // The server must first have dropped the player from his game. Otherwise the next wait would
    // be met at once by the old game, before any return.
    await playUntil('way back', () => !player.game);
    await playUntil('way back', () => player.game);
    await play(0.5);
    const shown = new Set<string>();
    // Called during the game as well as at the end: it also collects the names of what is on the
    // layers, so that a popup which has closed again is still counted.
    const isOver = () => {
      for (const { name } of [...room.superLayer.children, ...room.fishLayer.children]) shown.add(name);
      return !room.games.isPlaying(room.my!) && !room.skills.isPaused;
    };
    await play(30, isOver);
    expect([...shown].filter((prompt) => PROMPTS.includes(prompt))).toHaveLength(1);
    // The last call of `isOver` tells whether the game has ended and the skills run again. Coins
    // and gifts must both agree with the server.
    expect([isOver(), room.my!.score, room.my!.gift]).toEqual([true, player.coins, player.count(GOODS_TYPE_GIFT)]);
    room.firing.isFiring = true;
    // Bullets are numbered upwards, so a higher number a second later proves that the player can
    // fire again.
    const shots = room.GLOBAL_BULLET_ID;
    await play(1);
    expect(room.GLOBAL_BULLET_ID).toBeGreaterThan(shots);
    await leave();
  },
);

test.each([
  ['monkey', '选左边'],
  ['laser', '选择发射位置 (3S)'],
])(
  'a line that is silent for six seconds just as the player needs an answer does not end his %s',
  async (name, target) => {
    const { network, player, room } = await visitTable(1);
    const seat = seatOf(player)!;
    const win = stage(seat, name);
    await playUntil(name, () => win(seat));
    await read(target);
    const end = clock.now + 6;
    // Everything sent during the silence arrives at its end: a message sent after 2 seconds is
    // held for 4, one sent after 5 for 1. From then on the usual 0.05 seconds apply.
    network.delay = () => Math.max(0.05, end - clock.now);
    await tap(target);
    // Half a second more than the silence, so that the late answer has arrived before the game is
    // checked.
    await play(6.5);
    expect(room.games.isPlaying(room.my!)).toBe(true);
  },
);

test.each(['laser', 'moneyTree', 'meteor'])("a player who joins during another's %s sees it", async (name) => {
  const { network, player, room, leave } = await visitTable(1);
  const own = seatOf(player)!;
  const other = seatOf(own.table.others(own)[0]!)!;
  const win = stage(own, name);
  // The win was staged from the player's own seat, but goes to the seat given here, that of
  // another player at his table.
  await playUntil(name, () => win(other));
  const isSeen = () => room.games.isPlaying(room.players[other.chair]!);
  await play(6);
  expect(isSeen()).toBe(true);
  // A player who returns sees it again, just like a new one.
  cutGame(network);
  // The order of these waits matters: the display ends with the cut, comes back with the return
  // and then ends for good. Without the first wait, the old display would pass for the new one.
  await playUntil('end', () => !isSeen());
  await playUntil(name, isSeen);
  await playUntil('end', () => !isSeen());
  await leave();
});

test.each(['monkey', 'moneyTree', 'laser', 'meteor'])(
  'a player who reloads the page during a %s gets it back',
  async (name) => {
    const { player } = await visitTable(1);
    const seat = seatOf(player)!;
    const win = stage(seat, name);
    await playUntil(name, () => win(seat));
    await play(7);
    GameConnection.closeConnect();
    // Imitates a reload: with the connection closed and an empty scene in place of the table,
    // `enterRoom` has to build a new room. The old room must not be used after this.
    director.runScene(new Node('page'));
    const room = await enterRoom();
    await play(1);
    const { my, games } = room;
    expect(games.isPlaying(my!)).toBe(true);
    await play(30);
    expect([games.isPlaying(my!), my!.score]).toEqual([false, player.coins]);
  },
);

test('six right guesses pay, even if the page was reloaded after the second one', async () => {
  const { player } = await visitTable(1);
  const seat = seatOf(player)!;
  const win = stage(seat, 'monkey');
  await playUntil('monkey', () => win(seat));
  // Read after the win but before the first guess, so that the difference at the end is what the
  // guesses paid.
  const { coins } = player;
  // Every guess is right.
  ports.random = () => 0;
  const guess = async () => {
    await tap('选左边');
    await play(2);
  };
  for (let round = 1; round <= 2; round++) await guess();
  GameConnection.closeConnect();
  director.runScene(new Node('page'));
  const { my, games } = await enterRoom();
  await play(1);
  expect(find('(3/6轮)')).not.toBeNull();
  for (let round = 3; round <= 6; round++) await guess();
  // The whole gain is 640 times the gun level; at level 10 that would be 6400 coins.
  expect([games.isPlaying(my!), my!.score, player.coins]).toEqual([false, player.coins, coins + 640 * player.gunLevel]);
});

// Lists of goods, which correct the count, are requested with shots only. Nobody fires here.
test.each(stagedNames)('the coins of a %s are counted right without a list of goods', async (name) => {
  const { player, room, leave } = await visitTable(1);
  const seat = seatOf(player)!;
  const { coins } = player;
  const win = stage(seat, name);
  await playUntil(name, () => win(seat));
  await play(35);
  // Without a gain, the equal counts below would prove nothing.
  expect(player.coins).toBeGreaterThan(coins);
  expect([room.my!.score, room.my!.gift]).toEqual([player.coins, player.count(GOODS_TYPE_GIFT)]);
  await leave();
});

test('a player who leaves during a laser gets a mail about its coins', async () => {
  const { player, room, leave } = await visitTable(3);
  const seat = seatOf(player)!;
  const win = stage(seat, 'laser');
  await playUntil('laser', () => win(seat));
  await play(8);
  // From now on every hit is a catch.
  ports.random = () => 0;
  // Waits until the laser has caught something on the server, so that there are coins to lose when
  // the player leaves.
  await playUntil('catch', () => runsOf(seat, crate)[0]!.score);
  // What the client shows at the table. The mail must name exactly the coins that the player has
  // beyond this.
  const before = room.my!.score;
  room.exitGame();
  await backInHall();
  await play(1);
  expect(player.coins).toBeGreaterThan(before);
  expect(AccountInfo.score).toBe(player.coins);
  expect(MessageInfo.userLogonMsg.at(-1)!.content).toContain(`${player.coins - before}金币`);
  await leave();
});

test('a player who leaves before his game has begun gets a mail with its average', async () => {
  const { player, room, leave } = await visitTable(1);
  const seat = seatOf(player)!;
  // The game waits until this closes.
  openPrefab('exitGameTip', room.node, { before: (tip) => tip.init(room) });
  const win = stage(seat, 'moneyTree');
  await playUntil('moneyTree', () => win(seat));
  await play(1);
  // Read after the target was hit but before the player leaves, so the difference is only what
  // leaving pays: 60 times the gun level, for example 600 at level 10.
  const before = player.coins;
  await leave();
  expect(player.coins - before).toBe(60 * player.gunLevel);
  expect(MessageInfo.userLogonMsg.at(-1)!.content).toContain(`${player.coins - before}金币`);
});
