/*
 * Plays visits to the hall and to a table against server code that runs in the same process, and
 * disturbs them: lines are cut, fall silent or answer late, sessions are forgotten, phones sleep
 * and pages are hidden. The helpers sign a visitor in and seat him, play and playUntil let game
 * time pass, and the checks then compare the room and both connections with the server's own
 * objects. Client state such as session, online and settings is shared by the tests, so changes to
 * it and to the network are taken back before a visit ends or in the hook after each test. The
 * order of fault, wait and check matters, because many checks are about the moment at which a loss
 * is noticed.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { accountOf, admit } from '#server/core/accounts';
import { COINS, give, world } from '#server/core/players';
import { freeSeat, seatOf } from '#server/game/table';
import { closing } from '#server/hall/login';
import { purchase } from '#server/hall/payments';
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import { AccountInfo, RC_ALREADY_LOGIN, SIGN_IN_AGAIN } from '~/common/datamodel/hall/AccountInfo';
import { HallExternInfo } from '~/common/datamodel/hall/HallExternInfo';
import { CMD_FISH } from '~/common/define/CMD_FISH';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { GOODS_TYPE_AUTO } from '~/common/define/goods';
import { GameConnection, HallConnection } from '~/common/net/connections';
import { mappedBuffer } from '~/common/net/SocketData';
import { loadScene } from '~/common/ui/screens';
import { popNormalWindow } from '~/common/ui/tips/popNormalWindow';
import { settings } from '~/config/settings';
import { game, online, session } from '~/config/state';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { bus } from '~/engine/events';
import { Node } from '~/engine/node';
import { BindTool } from '~/engine/observable';
import { ports } from '~/engine/ports';
import { presence } from '~/engine/presence';
import { touches } from '~/engine/touch';
import type { gameLayer } from '~/game/gameLayer';
import { HallReturn } from '~/game/room/HallReturn';
import { UpgradePanel } from '~/game/room/UpgradePanel';
import { ConnectionWatch } from '~/hall/ConnectionWatch';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { arrive } from './help/arrive';
import { find } from './help/find';
import { logins } from './help/practice';
import { clearAway, connect, play, playUntil, prepare, read, signIn } from './help/visitor';
import { backInHall, clearSky, cutGame, enterRoom, visitTable } from './help/visitTable';

beforeAll(prepare);
// The reason for closing and the spies live in modules that outlast a test. They are reset here
// and not at the end of the tests, so that one that fails halfway doesn't pass its fault on to the
// next.
afterEach(() => {
  closing.reason = '';
  vi.restoreAllMocks();
  clearAway();
});

/**
 * Takes a prefabs_tips node directly under the running scene as the sign of a reconnect. It needs
 * a scene: without one the lookup throws.
 */
const isReconnecting = () => Boolean(director.scene!.getChild('prefabs_tips'));
const isExitOffered = (room: gameLayer) => Boolean(room.node.getChild('forceExitGame'));
/**
 * Counts shots by the growth of the room's bullet number while time runs: from 120 to 127 makes 7.
 * Zero means that the cannon stood still for the whole time.
 */
const shotsIn = async (room: gameLayer, seconds: number) => {
  const before = room.GLOBAL_BULLET_ID;
  await play(seconds);
  return room.GLOBAL_BULLET_ID - before;
};

test('a connection that silently dies is noticed, and a held finger goes on firing afterwards', async () => {
  const { network, player, room, leave } = await visitTable(21);
  touches.start(1, 540, 900);
  await play(4);
  network.isSilent = true;
  // Five seconds of silence must still be tolerated, while after nine the loss must have been
  // noticed. The limit may lie anywhere between the two checks.
  await play(5);
  expect(isReconnecting()).toBe(false);
  await play(4);
  // The elements are evaluated from left to right, so the reconnect is looked up before the extra
  // second is played. The zero shows that the finger, which is still down, fires nothing while the
  // line is gone.
  expect([isReconnecting(), await shotsIn(room, 1)]).toEqual([true, 0]);
  network.isSilent = false;
  await playUntil('way back to the table', () => !isReconnecting());
  expect(await shotsIn(room, 2)).toBeGreaterThan(5);
  touches.end(1, 540, 900);
  // Shots under way need a moment to be settled. Before that the score in the room and the coins
  // on the server may differ without any mistake.
  await play(4);
  expect(room.my!.score).toBe(player.coins);
  await leave();
});

test.each([
  ['never answers', 31],
  ['drops each login', 32],
])('a game server that %s opens the exit, which closes when the server is back', async (kind, seed) => {
  const { network, room, leave } = await visitTable(seed);
  if (kind === 'never answers') network.isSilent = true;
  // In the second case a login result cuts the line again, so the room gets its answer but can't
  // stay. In the first case the callback stops at the comparison and cuts nothing.
  const drop = BindTool.bind(RoomInfo, 'loginResult', () => kind !== 'never answers' && cutGame(network));
  cutGame(network);
  await playUntil('way out', () => isExitOffered(room));
  // The offer of the exit takes the place of the waiting tip; both at once would be wrong.
  expect(isReconnecting()).toBe(false);
  // Both faults end here, whichever was in use. Nothing is pressed afterwards, so the wait below
  // shows that the room keeps trying by itself while it offers the exit.
  network.isSilent = false;
  BindTool.unbind(drop);
  await playUntil('way back to the table', () => !isExitOffered(room));
  expect(RoomInfo.loginResult).toBe(true);
  await leave();
});

test('if connections take ten seconds to open, the player still gets back to the table and to the hall', async () => {
  const { network, room, leave } = await visitTable(33);
  // The two functions are kept so that the visit can end at the usual speed.
  const { delay, opening } = network;
  Object.assign(network, { delay: () => 0.9, opening: () => 10 });
  for (const link of network.links) link.cut();
  // Opening takes 10 s, and a login at 0.9 s each way adds 1.8 s, so one attempt needs about 11.8
  // s. After 19 s the room may still be busy, but it must not have given up; after 19 + 21 = 40 s
  // everything must be back.
  await play(19);
  expect(isExitOffered(room)).toBe(false);
  await play(21);
  expect([isReconnecting(), isExitOffered(room), HallConnection.isIn]).toEqual([false, false, true]);
  Object.assign(network, { delay, opening });
  await leave();
});

test('a player whom the game server no longer knows gets a message, and returns to the hall', async () => {
  const { network, leave } = await visitTable(35);
  // With this answer the server finds no player for the session, which is a refusal and not a bad
  // line.
  const known = vi.spyOn(world, 'playerOf').mockReturnValue(undefined);
  const attempts = vi.spyOn(GameConnection, 'reConnect');
  cutGame(network);
  await backInHall();
  // One attempt is enough: a refusal must not be repeated like a lost connection, or the player
  // would wait for a table that he can't get back to.
  expect(attempts).toHaveBeenCalledOnce();
  known.mockRestore();
  await leave();
});

test('after a lost connection the seats are the same as on the server', async () => {
  const { network, player, room, leave } = await visitTable(41);
  const { table } = seatOf(player)!;
  // Both sides must agree on three players first. Otherwise there might be no other seat to free
  // below, or the room might still be learning who is there.
  await playUntil('company', () => table.seats.size === 3 && room.players.filter(Boolean).length === 3);
  // The first login gets lost: the room must notice that and connect again.
  vi.spyOn(RoomInfo, 'sendLoginRequest').mockImplementationOnce(() => {});
  cutGame(network);
  const [other] = [...table.seats.values()].filter((seat) => seat.player !== player);
  // The seat is freed after the cut, so the news of it can't reach the room over the old line. The
  // room has to find out from what the server tells it after the next login.
  freeSeat(other!);
  await playUntil('loss', isReconnecting);
  await playUntil('way back to the table', () => !isReconnecting());
  // Gives messages that follow the login time to arrive before the seats are compared.
  await play(0.5);
  const seated = [...table.seats.values()].map((seat) => [seat.chair, seat.player.userId]);
  // The room's list is in the order of its places, the server's map in the order of arrival.
  // Sorting compares the pairs as text, so '0,1005' comes before '2,1001', which is the order of
  // chairs as long as their numbers have one digit.
  expect(room.players.flatMap((seat) => (seat ? [[seat.seat, seat.userInfo.userID]] : []))).toEqual(seated.sort());
  await leave();
});

test('the envelope shows its missing shots, also if the connection was lost before the server could tell them', async () => {
  // The spy lets the calls through and must exist before the visit, since the first messages of
  // the login matter. The search below finds the first code that is either GAME_OPTION or has 2
  // above its lower 16 bits, as 0x20001 >> 16 does, and expects it to be GAME_OPTION.
  const sent = vi.spyOn(GameConnection, 'send');
  const { network, leave } = await visitTable(42);
  // A server may ignore all that it is asked about the game before this.
  expect(sent.mock.calls.find(([code]) => code === CMD_GAME.GAME_OPTION || code >> 16 === 2)?.[0]).toBe(
    CMD_GAME.GAME_OPTION,
  );
  // Starting from zero, a number above it can only have come in after this point, so an old value
  // can't satisfy the wait.
  game.PaoCount = 0;
  cutGame(network);
  await playUntil('number of shots', () => game.PaoCount > 0);
  await leave();
});

test('a wrong count of coins is corrected while the seat fires', async () => {
  const { network, player, room, leave } = await visitTable(51);
  // With this delay some shots are always on their way.
  network.delay = () => 0.3;
  await clearSky(player, room);
  // The coins change on the server while the room still counts with its old score. The difference
  // of 777 is what the room has to catch up with.
  give(player, COINS, 777);
  // Coins plus stakes of all shots, since a shot may be fired in the frame that corrects the count.
  const count = () => room.my!.score + room.my!.cur_zi_dan_cost * room.GLOBAL_BULLET_ID;
  // A shot lowers the score by its stake and raises the bullet number by one, so the sum stays put
  // while firing: 1000 + 10 × 0 and 970 + 10 × 3 are both 1000. This holds as long as the stake
  // doesn't change.
  let last = count();
  const rises: number[] = [];
  touches.start(1, 540, 900);
  // The callback runs during play and notes each change of the sum. A correction that also gave
  // back two stakes of 10 under way would show up as 797, and one made in two parts as two
  // entries.
  await play(8, () => {
    if (count() !== last) rises.push(count() - last);
    last = count();
  });
  touches.end(1, 540, 900);
  // The stakes of shots on their way are not given back.
  expect(rises).toEqual([777]);
  // With no new shots and none left on their way, the two counts can be compared directly.
  await play(4);
  expect(room.my!.score).toBe(player.coins);
  await leave();
});

test('a player who signs in elsewhere is signed out here, and the login shows why', async () => {
  const network = connect(61);
  const { player, signOut } = signIn();
  await enterRoom();
  // The other device is a bare socket that logs in with a new session of the same player. It
  // doesn't touch the client's own connections.
  const other = network.openSocket(`ws://localhost:${settings.ServerPort}`);
  other.onopen = () => other.send(mappedBuffer(CMD_HALL.LOGIN, logins.hall(world.openSession(player)))!);
  await playUntil('login', () => director.scene?.name === 'login');
  // A client that took the sign-out for a lost line would connect again within this time and throw
  // the other device out in its turn.
  await play(3);
  const [word] = director.scene!.getComponentsInChildren(popNormalWindow);
  expect(word!.m_label.text).toContain('其他设备登录');
  expect([HallConnection, GameConnection].map((connection) => connection.isConnected())).toEqual([false, false]);
  // The link that remains belongs to the other device; both lines of this client are gone.
  expect([...network.links].length).toBe(1);
  other.close();
  signOut();
});

test('a hall that needs nine seconds for each login is reached', async () => {
  const { network, room, leave } = await visitTable(82);
  // The table is left first, so that the slow network is met by the hall's login alone.
  room.exitGame();
  await backInHall();
  const { delay } = network;
  // The delay counts for each direction, so question and answer take 2 × 4.5 = 9 s.
  network.delay = () => 4.5;
  // Copies the number, so that the difference at the end counts the attempts since the cut.
  const { attempts } = HallConnection;
  for (const link of network.links) link.cut();
  await playUntil('loss', isReconnecting);
  await playUntil('way back to the hall', () => !isReconnecting(), 40);
  // Late answers to an earlier attempt may still come in after the player is back. They must
  // neither throw him out nor start a third attempt.
  await play(20);
  expect([HallConnection.isIn, HallConnection.attempts - attempts]).toEqual([true, 2]);
  network.delay = delay;
  await leave();
});

test('if the hall has forgotten its sessions, players wait for the web platform, unless that refuses them', async () => {
  const network = connect(83);
  const { player, signOut } = signIn();
  signOut();
  // A fresh token of the platform is put into the session, so that the client has something to
  // renew its session with once the hall refuses the old one.
  const { token } = admit(player, 'here');
  Object.assign(session.MyUserInfo, { pid: player.pid, loginSign: token });
  // The scene is a bare node with nothing but the watch added to it, so the reconnects and the
  // change to the login come from that component.
  director.runScene(new Node('hall'));
  const { request } = ports;
  // A rejected request means that the platform can't be reached. That says nothing about the
  // token, so the player has to stay and wait.
  ports.request = () => Promise.reject(new Error('no network'));
  session.SessionId = 'forgotten';
  director.scene!.addComponent(new ConnectionWatch());
  await play(12);
  expect([isReconnecting(), director.scene!.name]).toEqual([true, 'hall']);
  ports.request = request;
  await playUntil('way back to the hall', () => HallConnection.isIn && !isReconnecting());

  // Now the token is bad as well. The platform answers and refuses, and waiting would lead
  // nowhere, so the login has to open.
  session.SessionId = 'forgotten';
  session.MyUserInfo.loginSign = 'expired';
  for (const link of network.links) link.cut();
  await playUntil('login', () => director.scene!.name === 'login');
});

test.each(['hongbaoLayer', 'gameLayer'])(
  'a hall that still keeps the last connection lets the player in later, without a message in the %s',
  async (place) => {
    const network = connect(85);
    const { handOver } = signIn();
    const room = await enterRoom();
    if (place !== 'gameLayer') {
      room.exitGame();
      await backInHall();
    }
    handOver();
    // The original method is taken before the spy replaces it, and is later called with
    // AccountInfo as its this.
    const { sendLoginRequest } = AccountInfo;
    const logins = vi.spyOn(AccountInfo, 'sendLoginRequest').mockImplementation((name) => {
      // The current call is already in the list when this runs: calls 1 to 3 are refused after 0.1
      // s, and call 4 goes to the hall.
      if (logins.mock.calls.length > 3) sendLoginRequest.call(AccountInfo, name);
      else clock.after(0.1, () => arrive(CMD_HALL.LOGIN, { code: 8, msg: '账号已登录' }));
    });
    for (const link of network.links) link.cut();
    await playUntil('loss', () => !HallConnection.isIn);
    // The check stands inside the condition, so it runs at each look and also catches a message
    // that is shown for a moment only.
    await playUntil('way back to the hall', () => {
      expect(find('账号已登录')).toBeNull();
      return HallConnection.isIn;
    });
    await play(5);
    expect([director.scene!.name, isReconnecting()]).toEqual([place, false]);
  },
);

test('a hall that forgets its sessions and closes each line that it refuses ends no visit to a table', async () => {
  const network = connect(86);
  const { player, handOver } = signIn();
  await enterRoom();
  handOver();
  Object.assign(session.MyUserInfo, { pid: player.pid, loginSign: admit(player, 'here').token });
  // Tells the links apart by port, so the line to the table stays up and the visit can go on.
  const cutHall = () => {
    for (const link of network.links) if (link.port === settings.ServerPort) link.cut();
  };
  // When the hall refuses the session, its line is cut as well. The client then has to renew its
  // session without a connection to the hall.
  const handle = bus.on(SIGN_IN_AGAIN, () => {
    cutHall();
    // The table goes on asking the hall meanwhile.
    clock.after(1, () => AccountInfo.sendGetGunLeave());
  });
  const { request } = ports;
  // The platform answers after three seconds, so the question that the table sends after one
  // second falls into the middle of the renewal.
  ports.request = async (asked) => {
    await clock.wait(3);
    return request(asked);
  };
  session.SessionId = 'forgotten';
  cutHall();
  await playUntil('loss', () => !HallConnection.isIn);
  await playUntil('way back to the hall', () => HallConnection.isIn);
  await play(5);
  expect([director.scene!.name, HallConnection.isIn]).toEqual(['gameLayer', true]);
  // The bus is shared, so this handler would go on cutting lines in later tests.
  bus.off(handle);
});

test('hall and table share a new session if the platform accepts each token only once', async () => {
  const network = connect(88);
  const { player, handOver } = signIn();
  await enterRoom();
  handOver();
  Object.assign(session.MyUserInfo, { pid: player.pid, loginSign: admit(player, 'here').token });
  const { request } = ports;
  // After a request the account keeps just its last token: of three, splice(0, 2) removes the
  // first two. The answer is then held back for three seconds, and a second request that still
  // used the old token would be refused meanwhile. Hall and table therefore have to wait for the
  // same renewal.
  ports.request = async (asked) => {
    const answer = await request(asked);
    accountOf(player).tokens.splice(0, accountOf(player).tokens.length - 1);
    await clock.wait(3);
    return answer;
  };
  session.SessionId = 'forgotten';
  for (const link of network.links) link.cut();
  await playUntil('loss', () => !HallConnection.isIn);
  await playUntil('way back', () => HallConnection.isIn && GameConnection.isIn);
  await play(5);
  expect([director.scene!.name, HallConnection.isIn, GameConnection.isIn]).toEqual(['gameLayer', true, true]);
});

test('two devices with one account end their struggle, even if the hall never reports the other one', async () => {
  const network = connect(89);
  const { player, signOut } = signIn();
  signOut();
  Object.assign(session.MyUserInfo, { pid: player.pid, loginSign: admit(player, 'here').token });
  // This hall knows only the newest session of a player.
  let newest = session.SessionId;
  const { openSession } = world;
  // Remembers the session that was opened last. Together with the lookup below it makes each older
  // session unknown, as if a newer sign-in had pushed it out.
  vi.spyOn(world, 'openSession').mockImplementation((player) => {
    newest = openSession.call(world, player);
    return newest;
  });
  vi.spyOn(world, 'playerOf').mockImplementation((id) => (id === newest ? player : undefined));
  const cut = () => {
    for (const link of network.links) link.cut();
  };
  let isOtherOn = false;
  // The hall's account data shows that a login has succeeded. One second later the line is cut,
  // and once the other device is on, the client's session is outdated too, so each return is
  // undone again.
  const handle = BindTool.bind(AccountInfo, 'userInfoAccount', () =>
    clock.after(1, () => {
      if (isOtherOn) newest = 'elsewhere';
      cut();
    }),
  );
  director.runScene(new Node('table'));
  director.scene!.addComponent(new HallReturn());
  // A bad line is no other device.
  await play(60);
  expect(director.scene!.name).toBe('table');
  isOtherOn = true;
  // From now on each login is followed by a loss and a refused session. The client has to conclude
  // by itself that somebody else is signed in, since the hall never says so.
  await playUntil('login', () => director.scene!.name === 'login', 90);
  await read('您的账号已在其他设备登录，请重新登录！');
  BindTool.unbind(handle);
});

test('a player who often looks at his phone for a moment stays signed in, even if the hall forgets him each time', async () => {
  const network = connect(83);
  const { player, handOver } = signIn();
  Object.assign(session.MyUserInfo, { pid: player.pid, loginSign: admit(player, 'here').token });
  loadScene('hallLayer');
  await play(1);
  handOver();
  // Six forgotten sessions in a row resemble the struggle of two devices in the test above. Here
  // each follows a sleep, so they must not add up to a sign-out.
  for (let looks = 0; looks < 6; looks++) {
    network.sleep(60, () => {
      for (const link of network.links) link.cut();
    });
    session.SessionId = 'forgotten';
    await playUntil('way back', () => HallConnection.isIn);
    await play(2);
  }
  expect(director.scene!.name).toBe('hallLayer');
});

test.each(['with the network for a moment', 'while the page is hidden', 'and the hall still keeps it'])(
  'after a room has closed, a player whose line to the hall is lost %s comes back',
  async (how) => {
    const network = connect(84);
    const { handOver } = signIn();
    loadScene('hallLayer');
    await play(1);
    handOver();
    online.isStopService = true;
    if (how.includes('network'))
      vi.spyOn(ports, 'openSocket').mockImplementationOnce((url) => {
        // The first new socket is a working one whose close handler is called after 0.01 s, so the
        // client sees its first attempt fail. Later calls are not replaced.
        const socket = network.openSocket(url);
        clock.after(0.01, () => socket.onclose?.());
        return socket;
      });
    if (how.includes('hidden')) presence.hide();
    if (how.includes('keeps'))
      vi.spyOn(AccountInfo, 'sendLoginRequest').mockImplementationOnce(() => {
        // The first login gets the answer that the account is still signed in. The next one goes
        // to the hall as usual.
        clock.after(0.1, () => arrive(CMD_HALL.LOGIN, { code: RC_ALREADY_LOGIN, msg: '' }));
      });
    for (const link of network.links) link.cut();
    // Two seconds pass with the fault in place before the page is shown; the ten after that are
    // for the way back.
    await play(2);
    presence.show();
    await play(10);
    // Reset before the check, so that a failure there doesn't leave the flag set for the tests
    // that follow.
    online.isStopService = undefined;
    expect([director.scene!.name, HallConnection.isIn]).toEqual(['hallLayer', true]);
  },
);

test.each([
  [false, '维护中'],
  [true, '服务器正在维护，请稍后再试'],
])(
  'who leaves his table during a maintenance soon reads why he has to go; announced: %s',
  async (isAnnounced, word) => {
    const { network, player, room } = await visitTable(90);
    closing.reason = '维护中';
    // The reason has to be set before the hall closes the line, since it is what the player is to
    // read.
    player.hall!.close();
    await read(closing.reason);
    await play(10);
    // The first message must be gone by now. Otherwise the search below could find the old one
    // instead of the one shown on leaving.
    expect(find(closing.reason)).toBeNull();
    online.isStopService = isAnnounced;
    // In the announced case the server says nothing more, so the text has to come from what the
    // client already knows.
    network.isSilent = isAnnounced;
    room.exitGame();
    await playUntil(word, () => find(word), 5);
    await playUntil('login', () => director.scene!.name === 'login', 5);
    online.isStopService = undefined;
  },
);

test('a player whose login is refused reads why, also if the hall then closes the line', async () => {
  const network = connect(87);
  loadScene('login');
  await play(0.1);
  closing.reason = '账号已冻结';
  // Cuts the line as soon as the login result is there. The loss that follows must not put a
  // message about the network in place of the reason.
  const handle = BindTool.bind(AccountInfo, 'loginResult', () => {
    for (const link of network.links) link.cut();
  });
  WebHttpHelper.requestVisitorLogin();
  await read('账号已冻结');
  await play(1);
  expect(find('服务器连接失败，请检测网络！')).toBeNull();
  BindTool.unbind(handle);
});

test('after a hall has dropped each login for half a minute the login scene opens', async () => {
  const network = connect(81);
  const { signOut } = signIn();
  signOut();
  director.runScene(new Node('hall'));
  const attempts: number[] = [];
  // The callback uses start, which is declared further down. That works because no login happens
  // before the watch is added, and by then start has its value.
  const drop = BindTool.bind(AccountInfo, 'userInfoAccount', () => {
    attempts.push(clock.now - start);
    for (const link of network.links) link.cut();
  });
  const start = clock.now;
  director.scene!.addComponent(new ConnectionWatch());
  await playUntil('login', () => director.scene?.name === 'login', 50);
  BindTool.unbind(drop);
  // Turns times into distances: attempts at 1, 5 and 10 s give pauses of 4 and 5 s. They have to
  // stay between 2.5 and 8 s, and the last attempt must come later than 28 s.
  const pauses = attempts.slice(1).map((time, index) => time - attempts[index]!);
  expect([Math.min(...pauses) > 2.5, Math.max(...pauses) < 8, attempts.at(-1)! > 28]).toEqual([true, true, true]);
});

test('a phone that slept, at the table or in the hall, reconnects each time', async () => {
  const { network, player, room, leave } = await visitTable(73);
  const cutAll = () => {
    for (const link of network.links) link.cut();
  };
  // The finger stays down through all four sleeps, so firing has to stop and start again without a
  // new touch.
  touches.start(1, 540, 900);
  // The last sleep is longer than the server keeps a seat.
  for (const seconds of [4, 11, 25, 600]) {
    network.sleep(seconds, cutAll);
    await playUntil('way back to the table', () => !isReconnecting() && GameConnection.isConnected());
    await playUntil('way back to the hall', () => HallConnection.isIn);
    // Even after 600 s the room must find its way back without offering the exit.
    expect(isExitOffered(room)).toBe(false);
    await play(6);
  }
  touches.end(1, 540, 900);
  await play(4);
  expect(room.my!.score).toBe(player.coins);
  room.exitGame();
  await backInHall();
  for (const seconds of [11, 25, 3600]) {
    network.sleep(seconds, cutAll);
    await playUntil('way back to the hall', () => HallConnection.isIn && !isReconnecting());
    await play(6);
    expect(director.scene!.name).toBe('hongbaoLayer');
  }
  await leave();
});

test('a connection that died during a sleep is noticed two seconds after waking up', async () => {
  const { network, leave } = await visitTable(74);
  await play(3);
  network.sleep(20, () => {
    network.isSilent = true;
  });
  // Together the two waits make 1.8 + 0.4 = 2.2 s, so the loss has to be noticed between 1.8 and
  // 2.2 s after waking. In normal play a silent line is given more than five seconds.
  await play(1.8);
  expect(isReconnecting()).toBe(false);
  await play(0.4);
  expect(isReconnecting()).toBe(true);
  network.isSilent = false;
  await playUntil('way back to the table', () => !isReconnecting());
  await leave();
});

test('a payout that another app allows while the connection dies is sent once, after the next login', async () => {
  const { network, leave } = await visitTable(77);
  const { attempts } = HallConnection;
  const sent: number[] = [];
  const { send } = HallConnection;
  // Notes the number of connection attempts at each payout and passes the call on. An entry above
  // the number from the start shows that the payout waited for a new connection.
  vi.spyOn(HallConnection, 'send').mockImplementation((code, ...fields) => {
    if ((code as number) === CMD_HALL.PRESENT_TO_MONEY) sent.push(HallConnection.attempts);
    send.call(HallConnection, code, ...fields);
  });
  await play(3);
  network.sleep(20, () => {
    network.isSilent = true;
  });
  // The line is already dead here, but the client hasn't noticed it. A payout sent at once would
  // be lost, and one both sent and kept could be paid twice.
  HallExternInfo.sendPresentToMoney(1, 'account', 1);
  await playUntil('loss', () => !HallConnection.isIn);
  network.isSilent = false;
  await play(12);
  expect([sent.length, sent[0]! > attempts]).toEqual([1, true]);
  await leave();
});

test('after a sleep that the connection survives, only targets that still live are in the sky', async () => {
  const { network, player, room, leave } = await visitTable(75);
  const { sky } = seatOf(player)!.table;
  await play(15);
  // The server sends a formation after 180 s.
  network.sleep(200);
  await play(5);
  const ids = room.fishData.map(({ _fishID }) => _fishID);
  // Without this check an empty sky would pass the next one, which looks for targets that the
  // server doesn't know.
  expect(ids.length).toBeGreaterThan(0);
  expect(ids.filter((id) => !sky.get(id))).toEqual([]);
  await leave();
});

test('a hidden page spends nothing, counts its time once, and never replays what was missed', async () => {
  const { player, room, leave } = await visitTable(71);
  give(player, GOODS_TYPE_AUTO, 1);
  await play(1);
  room.autoFire.setIsAutoFire(true);
  await playUntil('automatic fire', () => room.firing.isAutomatic);
  expect(await shotsIn(room, 2)).toBeGreaterThan(5);
  // Starts the online time at 10 s. With 100 hidden seconds and one after the return it should be
  // about 111; time counted twice would give more than 200.
  RoomInfo.setFreeGift({ nowTime: 0, onlineTime: 10, recvStep: 1 });

  presence.hide();
  const before = { bullets: room.GLOBAL_BULLET_ID, links: HallConnection.isConnected() };
  // A hidden page gets one step a second.
  for (let second = 0; second < 100; second++) {
    director.step(1);
    await play(0);
  }
  // The spy is set after the hidden time, so it sees just what the return itself causes.
  const requests = vi.spyOn(HallConnection, 'sendCmd');
  presence.show();
  expect({ bullets: room.GLOBAL_BULLET_ID, links: HallConnection.isConnected() }).toEqual(before);
  // The page ran on, so nothing is requested again.
  expect(requests).not.toHaveBeenCalled();
  await play(1);
  // He has missed hundreds of bullets.
  expect(room.bulletLayer.children.length).toBeLessThan(60);
  expect([110, 111, 112]).toContain(RoomInfo.FreeGift!.onlineTime);
  expect(await shotsIn(room, 2)).toBeGreaterThan(5);
  await leave();
});

test('a phone in a pocket leaves the hall and the table to its player, who has signed in elsewhere', async () => {
  const network = connect(100);
  const { player, handOver } = signIn();
  const room = await enterRoom();
  handOver();
  presence.hide();
  const silent = { onopen: null, onmessage: null, onerror: null, onclose: null, send() {}, close() {} };
  // The client's own attempts get a socket that never opens, fails or closes. The other device
  // below opens its sockets on the network directly and isn't affected.
  const noNetwork = vi.spyOn(ports, 'openSocket').mockReturnValue(silent);
  for (const link of network.links) link.cut();
  await play(5);
  const { ServerPort } = settings;
  const session = world.openSession(player);
  for (const [port, frame] of [
    [ServerPort, mappedBuffer(CMD_HALL.LOGIN, logins.hall(session))],
    [GameConnection._lastServerPort, mappedBuffer(CMD_GAME.LOGIN, logins.game(session))],
  ] as const) {
    const socket = network.openSocket(`ws://localhost:${port}`);
    socket.onopen = () => socket.send(frame!);
  }
  await playUntil('other device', () => player.hall && player.game);
  // Keeps the two links of the other device, so that they can be compared by identity after a
  // minute.
  const { hall, game } = player;
  // The client could connect again from here on. It must not do so while the page is hidden, or it
  // would take the seat from the device in use.
  noNetwork.mockRestore();
  await play(60);
  expect([player.hall === hall, player.game === game, isExitOffered(room)]).toEqual([true, true, false]);
  presence.show();
  await playUntil(
    'way back to the table',
    () => HallConnection.isIn && GameConnection.isConnected() && !isReconnecting(),
  );
  // Once the page is shown the player is here again, and this client's line replaces that of the
  // other device.
  expect(player.hall === hall).toBe(false);
});

test('a player who is refused while his page is hidden reads the reason when he returns', async () => {
  const { room, player } = await visitTable(98);
  room.exitGame();
  await backInHall();
  presence.hide();
  closing.reason = '维护中';
  player.hall!.close();
  await playUntil('login', () => director.scene?.name === 'login');
  // The reason is cleared before the page is shown, so the text read at the end must have been
  // kept by the client, unspent during the ten hidden seconds.
  closing.reason = '';
  await play(10);
  presence.show();
  await read('维护中');
});

test('a payment at a table while the phone sleeps is shown once', async () => {
  const { network, player, leave } = await visitTable(97);
  network.sleep(20, () => purchase(player, 101));
  // A set counts a node once, however many frames it is visible in. A second reward would add
  // another node, even if the first had gone by then.
  const rewards = new Set<Node>();
  await play(10, () => {
    for (const node of director.scene!.children) if (node.name === 'reward') rewards.add(node);
  });
  expect(rewards.size).toBe(1);
  await leave();
});

test('a page that was hidden while the hall was unreachable is in the hall when the player returns', async () => {
  const { network, room, leave } = await visitTable(99);
  room.exitGame();
  await backInHall();
  presence.hide();
  network.isSilent = true;
  for (const link of network.links) link.cut();
  // The page gets one step a second while it is hidden, here for a minute in which no attempt can
  // succeed.
  for (let second = 0; second < 60; second++) director.step(1);
  presence.show();
  // The hall is still silent for a second after the return, so the client has to keep trying and
  // not depend on its first attempt.
  await play(1);
  network.isSilent = false;
  await playUntil('way back to the hall', () => HallConnection.isIn && !isReconnecting());
  expect(director.scene!.name).toBe('hongbaoLayer');
  await leave();
});

test.each([
  [[], 540],
  [[540], 320],
  [[320, 540], 760],
])('next to planes at %j the own plane lands at %i', async (places, landing) => {
  const { player, room, leave } = await visitTable(91);
  seatOf(player)!.table.sky.close();
  const others = room.players.flatMap((seat) => (seat && seat !== room.my ? [seat.seat] : []));
  // Repeated in each frame, since the companions' planes would fly away.
  await play(3, () => {
    // The place in the list picks the companion: for [320, 540] the first goes to 320 and the
    // second to 540, which leaves 760 for the own plane. This needs two companions at the table.
    for (const [at, x] of places.entries()) arrive(CMD_FISH.MOVE_BULLET, { chairId: others[at], x, y: 450 });
  });
  expect(room.my!.cannon.x).toBe(landing);
  await leave();
});

test('a tap beside the panel about the next cannon closes it', async () => {
  const { room, leave } = await visitTable(95);
  const upgrade = room.node.getComponent(UpgradePanel)!;
  const fields = { nextMultiple: 1000, needStrong: 10, strongNum: 0, isMaxLevel: 0, nextRewardMul: 1000 };
  arrive(CMD_FISH.QUERY_GUN_LEVE, { ...fields, needBulletNum: 50, cdTime: 0 });
  upgrade.btnClickUpgradeLevel();
  await play(0.5);
  // Reports whether the panel is still open after the touch. The finger is cancelled, so the next
  // tap can use the same number again.
  const tap = ({ x, y }: { x: number; y: number }) => {
    touches.start(1, x, y);
    touches.cancel(1);
    return upgrade.upgradeMoreInfo.active;
  };
  const { nextGunText } = upgrade;
  // The order counts: the first tap hits a text of the panel and leaves it open, the second lands
  // beside it and closes it.
  expect([tap(nextGunText.node.toWorld()), tap({ x: 300, y: 1000 })]).toEqual([true, false]);
  // So does a finger that comes down right after a popup and stays, to fire.
  upgrade.btnClickUpgradeLevel();
  touches.pause();
  touches.start(1, 300, 1000);
  await play(0.5);
  // Checked while the finger is still down, so the panel must not wait for its release.
  expect(upgrade.upgradeMoreInfo.active).toBe(false);
  touches.cancel(1);
  await leave();
});
