/*
 * Tries the ways into the rooms, the hall with its icons and red dots, and the recovery of lost
 * connections, with real screens and a server in the same process. `showTips` and `loadScene` are
 * replaced by recorders that write to `seen`; it is emptied before each test, while the one client
 * and its player go on with what earlier tests did to them. `show` puts a screen on the stage,
 * `shown` finds nodes there, `director.step` lets client time pass, and `until` waits for answers
 * of the server.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { GEMS, give } from '#server/core/players';
import { counted } from '#server/core/statistics';
import { seatOf } from '#server/game/table';
import { closing } from '#server/hall/login';
import { purchase } from '#server/hall/payments';
import { activities } from '~/activities/activities';
import { visitRoom } from '~/app/visit';
import { AudioManager } from '~/common/audio/AudioManager';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import { TableInfo } from '~/common/datamodel/game/TableInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { ServerInfo } from '~/common/datamodel/hall/ServerInfo';
import { SignInfo } from '~/common/datamodel/hall/SignInfo';
import { UIManager } from '~/common/datamodel/hall/UIManager';
import { SystemMessageInfo } from '~/common/datamodel/SystemMessageInfo';
import { GOODS_TYPE_COIN } from '~/common/define/goods';
import { SMT_CLOSE_ROOM } from '~/common/define/systemMessages';
import {
  GameConnection,
  HallConnection,
  STATUS_CLOSED,
  STATUS_CONNECT_FAILURE,
  STATUS_CONNECTED,
} from '~/common/net/connections';
import { NO_ANSWER } from '~/common/net/HttpHelper';
import '~/app/program';
import { buildPrefab, loadScene, type ScreenName, showRewardLayer, showTips } from '~/common/ui/screens';
import { seekNodeByName } from '~/common/widget/nodes';
import { game, online, POP_LAYER_ZORDER } from '~/config/state';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { bus } from '~/engine/events';
import { log } from '~/engine/log';
import { Node } from '~/engine/node';
import { ports } from '~/engine/ports';
import { touches } from '~/engine/touch';
import { Label } from '~/engine/widgets/label';
import { ConnectionWatch } from '~/hall/ConnectionWatch';
import { hongbaoLayer } from '~/hall/envelopes/hongbaoLayer';
import { RedDots } from '~/hall/lobby/RedDots';
import { enterOtherRoomLayer } from '~/hall/rooms/enterOtherRoomLayer';
import { RoomEntry } from '~/hall/rooms/RoomEntry';
import { ask, next, openClient } from './help/client';
import { until } from './help/practice';

/** The tips that were shown, and the scenes that were loaded. */
const seen = { tips: [] as string[], scenes: [] as string[] };

let client: Awaited<ReturnType<typeof openClient>>;
beforeAll(async () => {
  vi.mocked(showTips).mockImplementation((tip) => void seen.tips.push(tip));
  client = await openClient();
  await until(() => ServerInfo.nodeItemList.length);
});
afterAll(() => {
  GameConnection.closeConnect();
  client.close();
});
beforeEach(() => {
  // Set again before each test, as one of them resets the mock. `push` returns the new length, so
  // the comparison gives true for any name.
  vi.mocked(loadScene).mockImplementation((name) => seen.scenes.push(name) > 0);
  seen.tips = [];
  seen.scenes = [];
});
afterEach(() => {
  // Runs after a failed test, too, so a closed hall can't spoil the logins of the next ones.
  closing.reason = '';
});

/**
 * The type parameter keeps the type of the named screen, so tests reach members such as `foldOuts`
 * without a cast.
 */
function show<N extends ScreenName>(name: N) {
  const screen = buildPrefab(name)!;
  const scene = new Node(name);
  scene.addChild(Object.assign(screen.node, { name: 'Canvas' }));
  director.runScene(scene);
  return screen;
}
const shown = (name: string) => seekNodeByName(director.scene, name);

test('a room is loaded when the player has a seat, and a refused seat shows a tip', async () => {
  const { player } = client;
  visitRoom(1);
  await until(() => seen.tips.length);
  expect([seen.tips, seen.scenes, seatOf(player)]).toEqual([['坐下失败，请重新点击选座按钮！'], [], undefined]);

  // A change at the tables may free a seat, but a player in the shop is left there. One tip is enough.
  const requests = vi.spyOn(TableInfo, 'sendUserSitdownRequest');
  const shop = director.scene!.addChild(new Node('shop'), POP_LAYER_ZORDER);
  DataManager.setTabelStatuChange(true);
  expect(requests).not.toBeCalled();
  shop.destroy();
  await ask(TableInfo, 'userSitDownResultCode', () => DataManager.setTabelStatuChange(true));
  expect([requests.mock.calls.length, seen.tips.length]).toEqual([1, 1]);

  // With 1000 the seat is granted. The level stays for the whole file: the test of the
  // red-envelope hall expects it.
  player.gunLevel = 1000;
  visitRoom(1);
  await until(() => seen.scenes.length);
  expect([seen.scenes, game.enterGameType, seatOf(player)?.table.room.nodeID]).toEqual([['gameLayer'], 1, 1101]);
});

test("a room server that doesn't answer shows a tip, and the player can try again", () => {
  // Nothing ever connects, so the test itself plays the line's progress: connected, then logged
  // in.
  const attempts = vi.spyOn(GameConnection, 'connectServer').mockImplementation(() => {});
  visitRoom(1);
  // A slow line takes its time for each step.
  director.step(7);
  GameConnection.setSocketStatus(STATUS_CONNECTED);
  director.step(4);
  RoomInfo.setLoginResult(true);
  director.step(4);
  expect(seen.tips).toEqual([]);
  const close = vi.spyOn(GameConnection, 'closeConnect');
  // By now 15 seconds have passed, 4 of them since the login. One more brings the tip and closes
  // the connection.
  director.step(1);
  // Nothing takes the player to the table after that.
  expect([seen.tips, close.mock.calls.length]).toEqual([[NO_ANSWER], 1]);
  director.scene!.getComponent(RoomEntry)!.enterRoomRequestfunction(1);
  expect(attempts).toHaveBeenCalledTimes(2);
  for (const spy of [attempts, close]) spy.mockRestore();
});

test("the hall's music doesn't start when the player only passes through to the next table", () => {
  const play = vi.spyOn(AudioManager, 'playMusic');
  const attempts = vi.spyOn(GameConnection, 'connectServer').mockImplementation(() => {});
  AccountInfo.userInfoAccount!.multiple = 1000;
  // The flag makes the hall go on to a table at once, which shows in the single attempt to
  // connect.
  game.gameExitAgainEnter = true;
  show('hongbaoLayer');
  director.step(1);
  expect([attempts.mock.calls.length, play.mock.calls]).toEqual([1, []]);
  // Only now does the player stay in the hall, so the music starts along with the tip.
  GameConnection.setSocketStatus(STATUS_CONNECT_FAILURE);
  expect([seen.tips, play.mock.calls]).toEqual([['服务器连接失败，请检测网络！'], [['audio/bgm_home', true]]]);
  for (const spy of [play, attempts]) spy.mockRestore();
});

test('a player who leaves while a table is being found does not sit down there', async () => {
  // Two changes of the status are awaited: the first comes with the visit, the second is the
  // connection itself. The player then leaves before he has a seat.
  await ask(GameConnection, 'socketStatus', () => visitRoom(1));
  expect(await next(GameConnection, 'socketStatus')).toBe(STATUS_CONNECTED);
  director.runScene(new Node('elsewhere'));
  expect(GameConnection.isConnected()).toBe(false);
});

test('of two scenes loaded at once the last one opens, and the first leaves nothing behind', () => {
  vi.mocked(loadScene).mockReset();
  director.runScene(new Node('before'));
  // Counted before either scene is loaded; the same number afterwards shows that no listener was
  // left on the bus.
  const listeners = bus.size;
  loadScene('hongbaoLayer');
  loadScene('tip');
  director.step(0);
  expect([director.scene!.name, bus.size]).toEqual(['tip', listeners]);
});

test('the hall shows the data of the player and of his activities', async () => {
  const { player } = client;
  const hall = show('hallLayer');
  const texts = () => hall.node.getComponentsInChildren(Label).map(({ text }) => text);
  await until(() => texts().includes(String(player.coins)) && shown('festival') && shown('fund')?.active);
  expect(texts()).toContain(player.nickName);
  // He has bought nothing, so he can't claim anything of the fund.
  expect([shown('festival'), shown('fund')].map((icon) => icon!.getChild('redPoint')!.active)).toEqual([true, false]);
});

test('a new day lights its red dots while the hall is open', async () => {
  show('hallLayer');
  const isLit = () => UIManager.getTipsMark(UIManager.SIGN_TIP_MARK);
  await until(isLit);
  SignInfo.sendSignRequest();
  await until(() => !isLit());
  expect(counted(client.player, 'signIns').today).toBe(1);
  const { date } = clock;
  // Adds 86,400,000 milliseconds, one day, to the old clock rather than fixing a time, so the
  // clock goes on running.
  clock.date = () => date() + 86_400_000;
  director.step(1);
  await until(isLit);
  clock.date = date;
});

/** A hall whose icons the platform places by this answer. */
async function showPlaced(answer: () => Promise<{ status: number; text: string }>) {
  const { request } = ports;
  const platform = vi.spyOn(ports, 'request').mockImplementation((asked) => {
    // Only the address with `game_nav` gets the prepared answer; other requests pass to the
    // function saved before the spy took its place.
    return asked.url.includes('game_nav') ? answer() : request(asked);
  });
  const hall = show('hallLayer');
  // An icon has a parent once it is placed, so the answer has been dealt with and the spy can go.
  await until(() => shown('festival')?.parent);
  platform.mockRestore();
  return hall;
}

test('the platform can place the icons, each of them once', async () => {
  // Id 19 is listed twice. Both icons end in one column and 16 is listed only for type 2, so the
  // first entry for 19 wins over the one of type 3.
  const layout = [
    { id: '19', type: '2', sort: '9' },
    { id: '16', type: '2', sort: '10' },
    { id: '19', type: '3', sort: '8' },
  ];
  await showPlaced(async () => ({ status: 200, text: JSON.stringify(layout) }));
  expect(shown('festival')!.parent!.children.map(({ name }) => name)).toEqual(['plan', 'festival']);
  // An icon that the platform doesn't list isn't shown.
  expect(shown('wechat')).toBeUndefined();
});

test('icons end above the bar, however many the platform places in one column', async () => {
  const layout = activities.map(({ id }) => ({ id, type: 2, sort: id }));
  await showPlaced(async () => ({ status: 200, text: JSON.stringify(layout) }));
  const icons = shown('festival')!.parent!.children;
  expect(icons.length).toBe(activities.length);
  // Hidden icons are turned on, too, for the column to reach its full length.
  for (const icon of icons) icon.active = true;
  director.step(0.1);
  const shop = director.scene!.getComponentsInChildren(Label).find(({ text }) => text === '商城')!.node.parent!;
  const roof = shop.getChild('icon')!.worldBox();
  // `y` is the lower edge of a box, so the lowest icon must begin above the top of the shop's
  // icon.
  expect(Math.min(...icons.map((icon) => icon.worldBox().y))).toBeGreaterThan(roof.y + roof.height);
});

test('without an answer of the platform the icons keep their places, in panels that close by a tap elsewhere', async () => {
  vi.spyOn(log.sink, 'warn').mockImplementationOnce(() => {});
  const { foldOuts } = await showPlaced(() => Promise.reject(new Error('no network')));
  const [panel] = foldOuts;
  panel!.toggle();
  director.step(1);
  expect(panel!.isOpen).toBe(true);
  // A tap on the panel itself must leave it open, so the point is taken from its background and
  // turned into world coordinates.
  const inside = panel!.bkg.node.toWorld({ x: 20, y: -20 });
  touches.start(1, inside.x, inside.y);
  touches.end(1, inside.x, inside.y);
  director.step(1);
  expect(panel!.isOpen).toBe(true);
  touches.start(1, 540, 100);
  // Even a touch that is cancelled closes the panel.
  touches.cancel(1);
  director.step(1);
  expect(panel!.isOpen).toBe(false);
});

test('a red dot is on as long as something new waits there', async () => {
  const { node, foldOuts } = show('hallLayer');
  const { taskRedPoint, m_noticeTipsMarkIcon, m_signTipsIcon } = node.getComponentsInChildren(RedDots)[0]!;
  await until(() => shown('plan')?.parent);
  // Three kinds of tasks share one dot: it stays on while any of them can be claimed.
  UIManager.setTipsMark(UIManager.DAY_TASK, true);
  // Written last, these must not turn off the dot that the first mark lit.
  for (const other of [UIManager.TIME_TASK, UIManager.ACHIEVMENT_TASK]) UIManager.setTipsMark(other, false);
  expect(taskRedPoint.active).toBe(true);
  const dots: [mark: number, dot: Node][] = [
    [UIManager.DAY_TASK, taskRedPoint],
    [UIManager.MAIL_TIP_MARK, m_noticeTipsMarkIcon],
    [UIManager.SIGN_TIP_MARK, m_signTipsIcon],
    // An icon's dot also lights the dot of its panel.
    [UIManager.INVEST_PLAN, foldOuts[1]!.redPoint],
  ];
  for (const [mark, dot] of dots) {
    // Sets the mark and clears it again, and reads the dot directly after each change, without a
    // step in between.
    const seen = [true, false].map((isWaiting) => {
      UIManager.setTipsMark(mark, isWaiting);
      return dot.active;
    });
    expect([mark, ...seen]).toEqual([mark, true, false]);
  }
});

test("before the player's data has arrived no red dot is on", () => {
  const account = AccountInfo.userInfoAccount;
  AccountInfo.userInfoAccount = null;
  const { headRedPoint, realNameRedPoint } = show('hallLayer').node.getComponentsInChildren(RedDots)[0]!;
  const lit = () => [headRedPoint.active, realNameRedPoint.active];
  expect(lit()).toEqual([false, false]);
  // Puts the same account back with the setter, and both dots must react at once.
  AccountInfo.setUserInfoAccount(account);
  expect(lit()).toEqual([true, true]);
});

test('the fire level opens the rooms of the red-envelope hall, and closes the first one', async () => {
  const hall = show('hongbaoLayer').getComponent(hongbaoLayer)!;
  // Nothing is sent here; the level arrives because of the screen that was just shown.
  const level = await ask(AccountInfo, 'gunLeavel', () => {});
  expect(level).toBe(1000);
  hall.btnClickRoom(2);
  expect(seen.tips).toEqual(['火力值小于10000不允许进入此房间']);
  // The first room opens a dialog instead, and its button leads to the same room 1101 that
  // `visitRoom(1)` enters.
  hall.btnClickRoom(0);
  shown('enterOtherRoomLayer')!.getComponent(enterOtherRoomLayer)!.onClickEnter();
  await until(() => seen.scenes.length);
  expect([seen.scenes, seatOf(client.player)?.table.room.nodeID]).toEqual([['gameLayer'], 1101]);
});

/** A scene that only watches over the connection. */
const watch = () => {
  director.runScene(new Node('hall'));
  director.scene!.addComponent(new ConnectionWatch());
};

test('any number of short losses leaves the player in the hall', async () => {
  watch();
  for (let loss = 0; loss < 4; loss++) {
    // Remembered before the loss, since `isIn` may still be true from the old connection; a higher
    // count is needed to prove a new login.
    const { attempts } = HallConnection;
    client.player.hall!.close();
    // A tip ends the wait as well, so a failure shows in the comparison below rather than as a
    // timeout.
    await until(() => (HallConnection.isIn && HallConnection.attempts > attempts) || seen.tips.length);
    director.step(5);
  }
  expect(seen).toEqual({ tips: [], scenes: [] });
});

test('a lost connection comes back by itself, and a refused login leads to the login scene', async () => {
  watch();
  const { player } = client;
  const first = player.hall!;
  first.close();
  // Given while the connection is closed, so the gems can reach the client only after it has come
  // back.
  give(player, GEMS, 5);
  // He pays in another app, so his connection is asleep.
  purchase(player, 131);
  await until(() => player.hall && player.hall !== first);
  await until(() => PayInfo.paymentNofity?.some(({ payID }) => payID === 131));
  await until(() => GoodsInfoDataCache.getGoodsInfoByID(GEMS).goodsCount === player.count(GEMS));
  const shown = () => vi.mocked(showRewardLayer).mock.calls.flatMap(([list]) => list);
  await until(() => shown().some(({ goodsID, goodsCount }) => goodsID === GOODS_TYPE_COIN && goodsCount === 1_000_000));
  expect(seen).toEqual({ tips: [], scenes: [] });

  // From here the login is refused, so instead of returning to the hall the player gets the reason
  // as a tip and, within 3 seconds, the login scene.
  closing.reason = '维护中';
  client.player.hall!.close();
  await until(() => seen.tips.length);
  director.step(3);
  expect(seen).toEqual({ tips: ['维护中'], scenes: ['login'] });
});

test('when the service stops, the player reads it, listeners outside hear it, and the login scene opens', () => {
  show('hallLayer');
  // The listener and `loadScene` write to the same list, so it also shows that the event comes
  // before the change of scene.
  const heard = bus.on('stopServer', () => seen.scenes.push('still in the hall'));
  SystemMessageInfo.setMsgRresh(SMT_CLOSE_ROOM);
  director.step(2.9);
  expect([seen.tips, seen.scenes, online.isStopService]).toEqual([['游戏即将停服维护，请稍后登录游戏！'], [], true]);
  director.step(0.2);
  expect(seen.scenes).toEqual(['still in the hall', 'login']);
  bus.off(heard);
  online.isStopService = false;
});

test('a hall that stays unreachable is tried for more than half a minute, then the login scene opens', () => {
  watch();
  const chance = vi.spyOn(ports, 'random').mockReturnValue(0.5);
  // Each attempt fails at once, so only the pauses take time.
  const attempts = vi
    .spyOn(HallConnection, 'reConnect')
    .mockImplementation(() => HallConnection.onSocketStatus(STATUS_CLOSED));
  HallConnection.lose();
  // Moves on in tenths of a second, as one long step could skip over several pauses, and returns
  // everything since the start, not only this call's part.
  const pass = (seconds: number) => {
    for (let step = 0; step < 10 * seconds; step++) director.step(0.1);
    return [attempts.mock.calls.length, ...seen.tips, ...seen.scenes];
  };
  // Half of each pause's random part is added to its 3 seconds: 0.5 after the first attempt, then 2.
  expect(pass(0.1)).toEqual([1]);
  expect(pass(3.3)).toEqual([1]);
  expect(pass(0.2)).toEqual([2]);
  // Attempts fall at about 0, 3.5, 8.5 and so on up to 33.5 seconds: eight by 35.6. After another
  // pause of 5 seconds the tip comes at 38.5, and the login scene follows by 41.1.
  expect(pass(32)).toEqual([8]);
  expect(pass(3.5)).toEqual([8, '网络连接失败,请重新登录游戏']);
  expect(pass(2)).toEqual([8, '网络连接失败,请重新登录游戏', 'login']);
  chance.mockRestore();
});
