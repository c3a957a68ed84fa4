import { afterEach, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { admit } from '#server/core/accounts';
import type { Peer } from '#server/core/client';
import type { Player } from '#server/core/players';
import { game } from '#server/game';
import { userInfo } from '#server/game/table';
import { visitRoom } from '~/app/visit';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { ServerInfo } from '~/common/datamodel/hall/ServerInfo';
import { CMD_FISH } from '~/common/define/CMD_FISH';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { FRAME } from '~/common/define/frame';
import { hasSeat, NO_SEAT, US_FREE, US_OFFLINE, US_PLAYING, US_READY, US_SIT } from '~/common/define/seats';
import { encodeFromServer, type FromServer, type Given } from '~/common/net/commands';
import { GameConnection } from '~/common/net/connections';
import { NO_ANSWER } from '~/common/net/HttpHelper';
import { mappedBuffer, splitMessage } from '~/common/net/SocketData';
import { showTips } from '~/common/ui/screens';
import { session } from '~/config/state';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { bus } from '~/engine/events';
import { BindTool } from '~/engine/observable';
import { FishManager } from '~/game/world/FishManager';
import { RoomEntry } from '~/hall/rooms/RoomEntry';
import { clearAway, connect, play, playUntil, prepare, signIn } from './help/visitor';
import { cutGame, enterRoom } from './help/visitTable';

// The way to a seat, and back to it, with game servers that say as little as they may, and in any order.

beforeAll(prepare);
afterEach(() => {
  // Puts the real `game.accept` back. Otherwise the session tests at the end would still be
  // answered by the scripted server.
  vi.restoreAllMocks();
  clearAway();
});

/**
 * Compared by identity in `answer`, so a copy with the same fields would count as a seat. Tests
 * that take a seat away have to assign this very object.
 */
const NOWHERE = { tableID: NO_SEAT, chairID: NO_SEAT, userStatus: US_FREE };
const SEAT = { tableID: 3, chairID: 2, userStatus: US_SIT };

/** What a server can say. */
const WORDS = {
  tables: (server: SparseServer) => server.send(CMD_GAME.TABLE_STATUS_LIST, { list: [] }),
  table: (server: SparseServer) => server.send(CMD_GAME.TABLE_STATUS, TABLE),
  answer: (server: SparseServer) => server.send(CMD_GAME.USER_SITDOWN),
  // `server.own` is read when the word is said, so it reports the seat that the request has just
  // brought.
  status: (server: SparseServer) => server.send(CMD_GAME.USER_STATUS, server.own),
  'own record': (server: SparseServer) => server.send(CMD_GAME.USER_INFO, server.own),
  'first page': (server: SparseServer) => server.sendPage(1, { ...server.own, ...NOWHERE, userID: 77 }),
  'own page': (server: SparseServer) => server.sendPage(2, server.own),
  config: (server: SparseServer) => server.send(CMD_FISH.GAME_CONFIG, LIMITS),
};
type Word = keyof typeof WORDS;

/**
 * Has the table ID of `SEAT`, so the word `table` speaks of the table where the player was just
 * put.
 */
const TABLE = {
  ...{ tableID: 3, isLocked: false, isStarted: true, sitCount: 1, needVipLv: 0, multipleLv: 100 },
  ...{ tablePassword: '', tableType: 0 },
};
const LIMITS = {
  ...{ bulletMultipleMin: 100, bulletMultipleMax: 1000 },
  ...{ bombRangeWidth: FRAME.width, bombRangeHeight: FRAME.height },
};

/** A game server for one player. It knows nothing but his seat. */
class SparseServer {
  place = NOWHERE;
  onLogin: Word[] = ['tables'];
  onSitDown: Word[] = ['status'];
  onOption: Word[] = ['own record', 'config'];
  /**
   * Counts refused requests too. Tests set it to 0 before a break to count just those that follow.
   */
  sitDowns = 0;
  /** Seconds until it answers. */
  delay = 0;
  private peer?: Peer;

  /**
   * Has to run before the client connects to the game. A later instance takes over `game.accept`,
   * so tests can call `meet` in a loop.
   */
  constructor(private readonly player: Player) {
    vi.spyOn(game, 'accept').mockImplementation((peer) => {
      this.peer = peer;
      // Drops answers that fall due after a newer connection was accepted. Without this, a delayed
      // reply to an old login would go out on the new connection, because `send` uses the current
      // peer.
      const answer = (code: number) => peer === this.peer && this.answer(code);
      peer.onMessage = (bytes) => splitMessage(bytes, (code) => clock.after(this.delay, () => answer(code), true));
    });
  }

  /**
   * `place` is spread last, so it overrides the seat fields that `userInfo` took from the real
   * player.
   */
  get own() {
    return { ...userInfo(this.player), ...this.place };
  }

  private answer(code: number) {
    // Taken before the sit-down branch changes `place`. Inside this method the name hides the
    // imported `hasSeat` function.
    const hasSeat = this.place !== NOWHERE;
    if (code === CMD_GAME.LOGIN) {
      this.send(CMD_GAME.LOGIN, { code: 0 });
      this.say(this.onLogin);
    } else if (code === CMD_GAME.USER_SITDOWN) {
      this.sitDowns++;
      // Who sits already is refused with code 1 and keeps his seat.
      if (hasSeat) this.send(CMD_GAME.USER_SITDOWN, { code: 1 });
      else {
        // Set before speaking, because the words read the seat through `own`.
        this.place = SEAT;
        this.say(this.onSitDown);
      }
    } else if (code === CMD_GAME.GAME_OPTION && hasSeat) this.say(this.onOption);
  }

  private say(words: Word[]) {
    for (const word of words) WORDS[word](this);
  }

  /**
   * Needs an accepted connection, since `peer` is unset until then.
   */
  send<C extends keyof FromServer>(code: C, ...fields: Given<C>) {
    this.peer!.send(mappedBuffer(code, encodeFromServer(code, ...fields))!);
  }

  /**
   * The count is fixed at 2: page 1 carries a stranger without a seat, page 2 the player himself.
   * The words can be said in either order, so page 2 may come first.
   */
  sendPage(userInfoListIndex: number, user: SparseServer['own']) {
    this.send(CMD_GAME.USER_INFO_LIST, { list: [user], userInfoListIndex, userInfoListCount: 2 });
  }
}

/** Every choice of these words, in every order. */
const orders = (...words: Word[]): Word[][] => [
  [],
  ...words.flatMap((first) => orders(...words.filter((word) => word !== first)).map((rest) => [first, ...rest])),
];
/**
 * The 5 orders of the first pair include 3 with `tables`, the 16 orders of the triple include 11.
 * With `config` alone that makes 15 lists, in which `['tables']` appears twice.
 */
const LOGINS: Word[][] = [
  ['config'],
  ...[...orders('tables', 'own record'), ...orders('tables', 'first page', 'own page')].filter((words) =>
    words.includes('tables'),
  ),
];
const STATES = [US_SIT, US_READY, US_PLAYING, US_OFFLINE];

/** A new player, and his server with these properties. */
function meet(manner: Partial<SparseServer>) {
  const network = connect(1);
  const { player } = signIn();
  // Assigned after the constructor has set the defaults, so the given properties win.
  return { network, server: Object.assign(new SparseServer(player), manner) };
}

/** Whether the player sits at his table, and the connection stays. */
async function isSettled() {
  // Remembered before the seven seconds, so a reconnection within them counts as unsettled even if
  // it succeeds.
  const { attempts } = GameConnection;
  await play(7);
  const isWaiting = director.scene!.getChild('prefabs_tips');
  return Boolean(FishManager.gameLayer?.my && !isWaiting && GameConnection.attempts === attempts);
}

test('a player gets to his table whatever the server says when he sits down', async () => {
  // Four words have 65 orders, the empty one first. `slice(1)` drops it, since a server that says
  // nothing would leave the player waiting.
  for (const onSitDown of orders('status', 'table', 'answer', 'config').slice(1)) {
    const { server } = meet({ onSitDown });
    await enterRoom();
    // The list stands on both sides so that a failure shows which words caused it.
    expect([onSitDown, await isSettled(), server.sitDowns]).toEqual([onSitDown, true, 1]);
    clearAway();
  }
});

test('a player who has a seat gets back to it whatever the server says about it', async () => {
  for (const userStatus of STATES)
    for (const onLogin of LOGINS) {
      const place = { ...SEAT, userStatus };
      const { network, server } = meet({ onLogin, place });
      await enterRoom();
      const isIn = await isSettled();
      // Reset before the break: the expected 0 means that the player returned to his seat without
      // asking for one.
      server.sitDowns = 0;
      cutGame(network);
      await play(3);
      expect([place, onLogin, isIn, await isSettled(), server.sitDowns]).toEqual([place, onLogin, true, true, 0]);
      clearAway();
    }
});

test('a server may repeat its welcome to a player who sits at his table', async () => {
  const { server } = meet({});
  await enterRoom();
  await isSettled();
  // Nobody asked for this login answer; it must not disturb the table that is already open.
  server.send(CMD_GAME.LOGIN, { code: 0 });
  expect(await isSettled()).toBe(true);
});

test('a player whose seat is in another room stays in the hall', async () => {
  // The sit-down request is refused and the game option gets no reply, so nothing brings him to a
  // table.
  meet({ place: SEAT, onOption: [] });
  await playUntil('list of rooms', () => ServerInfo.nodeItemList.length);
  visitRoom(0);
  await play(7);
  expect(director.scene!.name).toBe('visit');
  expect(showTips).toHaveBeenLastCalledWith(NO_ANSWER);
});

test('a player whose seat was given away gets one other seat whatever the server says about it', async () => {
  for (const onLogin of LOGINS)
    for (const onSitDown of [['status'], ['table'], ['answer'], ['config']] satisfies Word[][]) {
      const { network, server } = meet({});
      await enterRoom();
      // The first visit used the default words. From here on the server has forgotten the seat,
      // and one new request is expected.
      Object.assign(server, { onLogin, onSitDown, place: NOWHERE, sitDowns: 0 });
      cutGame(network);
      await play(7);
      const outcome = [onLogin, onSitDown, await isSettled(), server.sitDowns];
      expect(outcome).toEqual([onLogin, onSitDown, true, 1]);
      clearAway();
    }
});

test('a player whose connection breaks while his table opens, or while he waits for a seat, gets back', async () => {
  const { network, server } = meet({});
  const cutting = BindTool.bind(DataManager, 'tabelInfoChange', () => {
    if (!hasSeat(DataManager.myUserInfo)) return;
    // Unbound before the cut, so that the table information of the next connection does not cut it
    // again.
    BindTool.unbind(cutting);
    cutGame(network);
  });
  await enterRoom();
  expect(await isSettled()).toBe(true);
  server.place = NOWHERE;
  cutGame(network);
  await play(4);
  // The second break comes four seconds after the first, when the seat is already gone and the
  // client has to ask for another.
  cutGame(network);
  await play(8);
  expect(await isSettled()).toBe(true);
});

test.each([
  ['a player', NOWHERE],
  ['a player who still has a seat', SEAT],
])(
  'a server that needs 3.5 seconds for each answer gets %s to his table, and back at the first attempt',
  async (_, place) => {
    const { network, server } = meet({ delay: 3.5, place });
    await enterRoom();
    expect(await isSettled()).toBe(true);
    server.place = NOWHERE;
    const { attempts } = GameConnection;
    cutGame(network);
    // Login, sit-down and game option take 3 × 3.5 = 10.5 seconds if they follow one another,
    // which fits into these 16.
    await play(16);
    expect([await isSettled(), GameConnection.attempts - attempts]).toEqual([true, 1]);
  },
);

test('a server that needs six seconds for each answer gets a player to his table at the second try', async () => {
  meet({ delay: 6 });
  await playUntil('list of rooms', () => ServerInfo.nodeItemList.length);
  visitRoom(0);
  const entry = director.scene!.getComponentsInChildren(RoomEntry)[0]!;
  // The second try starts after the entry has given up by itself, which shows in `m_isGameStart`.
  await playUntil('timeout', () => !entry.m_isGameStart);
  entry.enterRoomRequestfunction(0);
  await playUntil('table', () => director.scene!.name === 'gameLayer', 30);
});

test.each(['closes the connection', 'waits'])(
  'a room that no longer knows the session and %s gets a new one, at the gate and at the table',
  async (manner) => {
    const network = connect(2);
    const closing = bus.on('sessionExpired', () => manner !== 'waits' && cutGame(network));
    // Otherwise the listener would go on cutting this network during later tests.
    onTestFinished(() => bus.off(closing));
    const { player } = signIn();
    // This token is valid, so the client can exchange it for a new session although its session ID
    // is not known.
    const { token: loginSign } = admit(player, 'here');
    Object.assign(session.MyUserInfo, { pid: player.pid, loginSign });
    session.SessionId = 'expired';
    await enterRoom();
    // Spoiled a second time, because the first entry has replaced it. This time the table has to
    // notice.
    session.SessionId = 'expired';
    cutGame(network);
    await play(3);
    expect(await isSettled()).toBe(true);
    expect(showTips).not.toHaveBeenCalledWith('服务器连接失败，请检测网络！');
  },
);

test.each(['', 'expired'])('a player who gets no new session with the token "%s" has to sign in', async (loginSign) => {
  connect(3);
  const { player } = signIn();
  Object.assign(session.MyUserInfo, { pid: player.pid, loginSign });
  session.SessionId = 'expired';
  await playUntil('list of rooms', () => ServerInfo.nodeItemList.length);
  visitRoom(0);
  await playUntil('login', () => director.scene?.name === 'login');
});
