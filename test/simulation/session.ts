import { give, type Player } from '#server/core/players';
import { stage, stagedNames, wearSkinFor } from '#server/game/staging';
import { type Seat, seatOf } from '#server/game/table';
import { closing } from '#server/hall/login';
import { purchase } from '#server/hall/payments';
import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import { GameHeartBeatInfo, HallHeartBeatInfo, HeartBeatModel } from '~/common/datamodel/HeartBeatInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { GOODS_TYPE_WILD } from '~/common/define/goods';
import { getRewardLayer } from '~/common/goods/getRewardLayer';
import { GameConnection, HallConnection } from '~/common/net/connections';
import { NO_ANSWER } from '~/common/net/HttpHelper';
import { pick, random } from '~/common/tool/random';
import { openPrefab } from '~/common/ui/screens';
import { settings } from '~/config/settings';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { bus } from '~/engine/events';
import { log } from '~/engine/log';
import { forgetPlayer } from '~/engine/observable';
import { touches } from '~/engine/touch';
import { Label } from '~/engine/widgets/label';
import type { gameLayer } from '~/game/gameLayer';
import { THIS_BULLET_TAG } from '~/game/world/fishTypes';
import { find } from '../help/find';
import type { Network } from '../help/network';
import { clearAway, connect, play, playUntil, signIn, tap } from '../help/visitor';
import { backInHall, enterRoom } from '../help/visitTable';
import { mannersOf } from './manners';

/** Seconds for which a finger fires. */
const ROUND = 7;
/** The longest game in seconds, including the wait before it starts. */
const LONGEST_GAME = 60;
/** Seconds; longer than messages take there and back. */
const QUIET = 3;
/** Seconds until the client has noticed that its connection is lost: after a sleep it first waits for an answer. */
const NOTICED = 3;
/** Seconds until the client gives up on a lost list of goods. Before that, it would mistake the next list for it. */
const FORGOTTEN = 5;
/** Seconds; longer than the 30 for which the server keeps a seat. */
const LONGEST_SLEEP = 40;
const LONGEST_REFUSAL = 12;
/**
 * Seconds until the player is in the hall again: after several refusals, the next login may take 12 more, and 12 again if
 * the hall still knows the last one.
 */
const LONGEST_RETURN = LONGEST_REFUSAL + 25;
/** Seconds that a claim takes, and until everything that was won has been shown. */
const CLAIM = 3;
const SHOWN = 12;
const FIRST_DIAMONDS = 111;
const REFUSAL = '服务器维护中';

/**
 * Starting here, floating-point times keep the same precision for eleven days, so that a seed gives the same session.
 */
const LONG_AGO = 2 ** 20;
/** No gifts begin at this hour, and midnight is far away. */
const AFTERNOON = new Date(2026, 0, 1, 14).getTime();

/** The same seed always gives exactly the same session. */
function startSession(seed: number) {
  clock.now = Math.max(clock.now, LONG_AGO);
  const network = connect(seed);
  const start = clock.now;
  clock.date = () => AFTERNOON + (clock.now - start) * 1000;
  return network;
}

const openHall = () => {
  closing.reason = '';
};

/** Problems besides those of the network. */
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

/** What happened in a session, in short. */
type Story = string[];

interface Visit {
  network: Network;
  player: Player;
  story: Story;
}

/** Returns a function that wins this prize for the player as soon as possible, even if his seat changes. */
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

/** While the connection is lost the player may leave. Here he waits. */
const isExitOffered = () => Boolean(director.scene!.find('Canvas/forceExitGame'));

/** Fires with a finger for `ROUND` seconds. */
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
    network.cutSometimes();
    win();
    if (isOver || clock.now < moment) return;
    isOver = true;
    troubles[trouble](network);
  });
}

const isReconnecting = () => Boolean(director.scene!.getChild('prefabs_tips'));

async function playOut(room: gameLayer) {
  for (let seconds = 0; room.games.isPlaying(room.my!) || room.skills.isPaused; seconds++) {
    if (seconds > LONGEST_GAME) throw new Error('a game without an end');
    await play(1);
  }
}

async function useCard({ skills }: gameLayer) {
  await play(1);
  const { x, y } = skills.cards.find(({ goodsID }) => goodsID === GOODS_TYPE_WILD)!.node.toWorld();
  touches.start(2, x, y);
  await play(0.1);
  touches.end(2, x, y);
}

/** After all problems: the player is back, fires and wins, and his coins are right. Returns his shots. */
async function playCalmly({ network, player, story }: Visit, room: gameLayer, name: string) {
  await play(NOTICED);
  await playUntil('way back to the table', () => room.my && !isReconnecting() && !isExitOffered());
  await playUntil('way back to the hall', () => HallConnection.isIn, LONGEST_RETURN);
  await play(FORGOTTEN);
  const checkConnections = keeping(network);
  await playOut(room);
  give(player, GOODS_TYPE_WILD, 1);
  // Corrects the count after lost shots. It is usually sent with shots, but a game may leave little time for them.
  GameGoodsInfo.sendGoodslistInfoRequest();
  const { GLOBAL_BULLET_ID: before } = room;
  await useCard(room);
  await fire();
  if (find(NO_ANSWER)) throw new Error('a card that runs counts as unanswered');
  const shots = room.GLOBAL_BULLET_ID - before;
  if (shots <= 0) throw new Error('no shot in the end');
  story.push(name);
  await fire(prizeFor(player, name));
  await playOut(room);
  // A bullet bounces until it hits. While a formation passes, that may take long.
  const isLanded = () => !room.bulletLayer.getChild(THIS_BULLET_TAG);
  await playUntil('end of the last bullet', isLanded, LONGEST_GAME);
  await play(QUIET);
  checkConnections();
  compare(room.my!.score, player);
  return shots;
}

/** A problem in the hall: the player's connection comes back, or the login opens with a reason. */
async function stayInHall({ network, player, story }: Visit) {
  const trouble = anyTrouble();
  story.push('hall', trouble);
  await play(1);
  compare(AccountInfo.score, player);
  troubles[trouble](network);
  let isReasonShown = false;
  const look = () => {
    isReasonShown ||= find(REFUSAL) !== null;
  };
  await play(1, look);
  await playUntil('way back to the hall, or the reason of the refusal', () => {
    look();
    return HallConnection.isIn ? !isReconnecting() : isReasonShown && director.scene!.name === 'login';
  });
}

/** Claims a mail's goods, and buys diamonds. Each win must be shown once, in whatever messages it comes. */
async function winInHall({ network, player }: Visit) {
  const checkConnections = keeping(network);
  const popups = new Set<getRewardLayer>();
  const look = () => {
    for (const popup of director.scene!.getComponentsInChildren(getRewardLayer)) popups.add(popup);
  };
  openPrefab('noticeLayer');
  await tap('新人补给', '领取');
  await play(CLAIM, look);
  purchase(player, FIRST_DIAMONDS);
  await play(SHOWN, look);
  checkConnections();
  const textOf = ({ m_well }: getRewardLayer) => m_well.getComponentsInChildren(Label).map(({ text }) => text);
  const shown = [...popups].map((popup) => textOf(popup).sort().join(' ')).join(', ');
  if (shown !== '狂暴卡x5 金币x50000, 钻石x120') throw new Error(`these wins were shown: ${shown}`);
}

/** Returns a check that the client has kept its connections: on a good network it has no reason to open others. */
function keeping({ links }: Network) {
  const kept = [...links];
  return () => {
    if (kept.some((link) => !links.has(link))) throw new Error('a good connection was given up');
  };
}

function compare(shown: number, { coins }: Player) {
  if (shown !== coins) throw new Error(`${shown} coins shown, ${coins} on the server`);
}

async function visit(seed: number, story: Story) {
  const network = startSession(seed);
  const { names, serve } = mannersOf(seed);
  network.serve = serve;
  // The client must not know yet which heartbeats they answer.
  Object.assign(HallHeartBeatInfo, new HeartBeatModel('', HallConnection, CMD_HALL.HEART_BEAT));
  Object.assign(GameHeartBeatInfo, new HeartBeatModel('', GameConnection, CMD_GAME.HEART_BEAT));
  if (names.length) story.push(`(${names.join(', ')})`);
  const { player, handOver } = signIn();
  const [first, second, third] = [...stagedNames].sort(() => random() - 0.5) as [string, string, string];
  // A skin must be worn before the player sits down.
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
  await winInHall(own);
  await stayInHall(own);
  return { shots, lost: network.lost };
}

/**
 * One visit to a table, with the weapons and games of special targets. The network cuts, delays, loses and damages; the
 * phone may sleep; the hall may refuse logins. After that all problems end, and the player must be back at his table
 * and in the hall, with the coins of the server. Throws an error otherwise.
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
