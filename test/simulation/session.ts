import type { Player } from '#server/core/players';
import { stage, stagedNames, wearSkinFor } from '#server/game/staging';
import { type Seat, seatOf } from '#server/game/table';
import { closing } from '#server/hall/login';
import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { pick, random } from '~/common/tool/random';
import { settings } from '~/config/settings';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { bus } from '~/engine/events';
import { log } from '~/engine/log';
import { forgetPlayer } from '~/engine/observable';
import { touches } from '~/engine/touch';
import type { gameLayer } from '~/game/gameLayer';
import { THIS_BULLET_TAG } from '~/game/world/fishTypes';
import { find } from '../help/find';
import type { Network } from '../help/network';
import { clearAway, connect, play, playUntil, signIn } from '../help/visitor';
import { backInHall, enterRoom } from '../help/visitTable';

/** Seconds with a finger on the sky. */
const ROUND = 7;
/** With what it has to wait for. */
const LONGEST_GAME = 60;
/** Longer than messages take there and back. */
const QUIET = 3;
/** No list of goods is awaited any more that was lost on its way: the next one would be taken for it. */
const FORGOTTEN = 5;
/** The server keeps a seat for 30 seconds. */
const LONGEST_SLEEP = 40;
const LONGEST_REFUSAL = 12;
const REFUSAL = '服务器维护中';

/** For eleven days from this second on, all times are rounded alike. */
const LONG_AGO = 2 ** 20;
/** An hour without gifts of its own, far from midnight. */
const AFTERNOON = Date.UTC(2026, 0, 1, 14);

/** Whenever a seed is played, it is the same session, to the last bullet. */
function begin(seed: number) {
  clock.now = Math.max(clock.now, LONG_AGO);
  const network = connect(seed);
  const start = clock.now;
  clock.date = () => AFTERNOON + (clock.now - start) * 1000;
  return network;
}

const openHall = () => {
  closing.reason = '';
};

/** What befalls a player besides all that his network does by itself. */
const troubles = {
  none() {},
  sleep(network: Network) {
    network.sleep(LONGEST_SLEEP * random(), () => {
      for (const link of network.links) if (random() < 0.6) link.cut();
    });
  },
  refusal({ links }: Network) {
    closing.reason = REFUSAL;
    clock.after(LONGEST_REFUSAL * random(), openHall, true);
    for (const link of links) if (link.port === settings.ServerPort) link.cut();
  },
};
type Trouble = keyof typeof troubles;
const anyTrouble = () => pick(Object.keys(troubles) as Trouble[])!;

/** What has happened in a session, in short. */
type Story = string[];

interface Visit {
  network: Network;
  player: Player;
  story: Story;
}

/** Has the player win what a special target or a skin brings as soon as he can, on whichever seat he is by then. */
function prizeFor(player: Player, name: string) {
  let seat: Seat | undefined;
  let win: ((seat: Seat) => boolean) | undefined;
  return () => {
    const own = player.game && seatOf(player);
    if (!own) return;
    if (own !== seat) win = stage(own, name);
    seat = own;
    if (win?.(own)) win = undefined;
  };
}

/** The player may leave while his connection is lost; these players wait for it. */
const isExitOffered = () => Boolean(director.scene!.find('Canvas/forceExitGame'));

/** Holds a finger on the sky. */
async function fire(act = () => {}) {
  await playUntil('sky to touch', () => !touches.isPaused && !isExitOffered());
  touches.start(1, 540, 900);
  await play(ROUND, act);
  touches.end(1, 540, 900);
}

async function playRoughly({ network, player, story }: Visit, name: string) {
  const trouble = anyTrouble();
  story.push(name, trouble);
  const win = prizeFor(player, name);
  const moment = clock.now + ROUND * random();
  let isOver = false;
  await fire(() => {
    network.strike();
    win();
    if (isOver || clock.now < moment) return;
    isOver = true;
    troubles[trouble](network);
  });
}

const isSeeking = () => Boolean(director.scene!.getChild('prefabs_tips'));

async function playOut(room: gameLayer) {
  for (let seconds = 0; room.games.isPlaying(room.my!) || room.skills.isPaused; seconds++) {
    if (seconds > LONGEST_GAME) throw new Error('a game without an end');
    await play(1);
  }
}

/** Whatever has happened: the player is back, fires, and what he wins is counted right. Gives his shots. */
async function playCalmly({ player, story }: Visit, room: gameLayer, name: string) {
  await play(1);
  await playUntil('way back to the table', () => room.my && !isSeeking() && !isExitOffered());
  await playUntil('way back to the hall', () => AccountInfo.isIn);
  await play(FORGOTTEN);
  await playOut(room);
  // It mends what a lost shot has left. With the shots it comes by itself, but a game may leave time for few of them.
  GameGoodsInfo.sendGoodslistInfoRequest();
  const { GLOBAL_BULLET_ID: before } = room;
  await fire();
  const shots = room.GLOBAL_BULLET_ID - before;
  if (shots <= 0) throw new Error('no shot in the end');
  story.push(name);
  await fire(prizeFor(player, name));
  await playOut(room);
  // A bullet may bounce for seconds before it wins something.
  await playUntil('end of the last bullet', () => !room.bulletLayer.getChild(THIS_BULLET_TAG));
  await play(QUIET);
  compare(room.my!.score, player);
  return shots;
}

/** In a hall the player waits for his connection, or is led to the login with a word on why. */
async function stayInHall({ network, player, story }: Visit) {
  const trouble = anyTrouble();
  story.push('hall', trouble);
  await play(1);
  compare(AccountInfo.score, player);
  troubles[trouble](network);
  let isTold = false;
  const listen = () => {
    isTold ||= find(REFUSAL) !== null;
  };
  await play(1, listen);
  await playUntil('way back to the hall, or word on why not', () => {
    listen();
    return AccountInfo.isIn ? !isSeeking() : isTold && director.scene!.name === 'login';
  });
}

function compare(shown: number, { coins }: Player) {
  if (shown !== coins) throw new Error(`${shown} coins shown, ${coins} on the server`);
}

async function visit(seed: number, story: Story) {
  const network = begin(seed);
  const { player, handOver } = signIn();
  const [first, second, third] = [...stagedNames].sort(() => random() - 0.5) as [string, string, string];
  // A skin has to be worn from the beginning.
  wearSkinFor(player, first);
  const room = await enterRoom();
  handOver();
  const own = { network, player, story };
  network.isRough = true;
  await playRoughly(own, first);
  await playRoughly(own, second);
  network.isRough = false;
  const shots = await playCalmly(own, room, third);
  room.exitGame();
  await backInHall();
  await stayInHall(own);
  return { shots, lost: network.lost };
}

/**
 * One visit to a table, with the weapons and games that special targets bring, over a network that cuts, delays, loses and
 * damages, by a phone that may sleep and a hall that may let nobody in. Then all is calm, and the player must be back at his
 * table and in the hall, with the coins that the server has. Throws what is wrong.
 */
export async function playSession(seed: number) {
  const lasting = { timers: clock.size, listeners: bus.size };
  const errors: string[] = [];
  log.sink = { debug: () => {}, warn: () => {}, error: (...parts) => errors.push(parts.join(' ')) };
  const story: Story = [];
  const end = () => {
    touches.cancel(1);
    openHall();
    clearAway();
    forgetPlayer();
  };
  try {
    const result = await visit(seed, story);
    end();
    if (errors.length) throw new Error(errors.join('\n'));
    const left = { timers: clock.size, listeners: bus.size };
    if (left.timers > lasting.timers || left.listeners > lasting.listeners)
      throw new Error(`left behind: ${JSON.stringify({ lasting, left })}`);
    return result;
  } catch (error) {
    end();
    throw new Error(`${story.join(' ')}: ${error instanceof Error ? error.message : error}`);
  } finally {
    log.sink = console;
  }
}
