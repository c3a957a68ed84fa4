/*
 * Checks that a change of player in a running client carries nothing over. The first test takes a
 * text snapshot of the services' fields, lets a player visit a table and sign out, and compares a
 * second snapshot with it. The second leaves several requests and payments open and goes to the
 * login while they are pending. The third lets two logins overlap and looks at the saved accounts.
 * The tests share the same service objects, so what one of them leaves there is still present in
 * the next.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { admit } from '#server/core/accounts';
import { world } from '#server/core/players';
import { UserInfoDataManager } from '~/account/UserInfoDataManager';
import { services } from '~/app/services';
import { roomUsers } from '~/common/datamodel/game/roomUsers';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { ch_Alipay } from '~/common/define/payChannels';
import { SDKMgr } from '~/common/native/SDKMgr';
import { loadScene, showRewardLayer } from '~/common/ui/screens';
import { settings } from '~/config/settings';
import { game, session } from '~/config/state';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { ports } from '~/engine/ports';
import { touches } from '~/engine/touch';
import { AppPurcharse } from '~/platform/payment/AppPurchaseRelate';
import { adapters } from '~/platform/sdk/adapters';
import { checkName } from '~/platform/web/nameCheck';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { WebPlatform } from '~/platform/web/WebPlatform';
import { arrive } from './help/arrive';
import { simulateApp } from './help/phoneApp';
import { connect, play, playUntil, prepare, signIn, tap } from './help/visitor';
import { visitTable } from './help/visitTable';

beforeAll(prepare);

/** What may stay: settings, saved accounts, data that is the same for everybody, and how the services are connected. */
const LASTING = [
  /^session\.(imei|APP_\w+|appJsVersion|PARENT_ID|SHARE_CHANNEL|isFastLogin|popViewFromLogin)$/,
  /^(UserInfoDataManager|HallHeartBeatInfo|GameHeartBeatInfo)\./,
  /^SystemMessageInfo\.messages$/,
  /^\w+\.(subscriptions|bindings|registered|GameServerInfo|knownOn|nextRequest|\d+)$/,
];

/** All fields of all services, as texts. */
function members() {
  const found: Record<string, string> = {};
  // The three extra objects join under their own names, which gives keys such as session.imei for
  // the patterns in LASTING to match.
  for (const [name, service] of Object.entries({ ...services, roomUsers, game, session }))
    for (const [member, value] of Object.entries(service)) {
      if (typeof value === 'function' || LASTING.some((one) => one.test(`${name}.${member}`))) continue;
      // JSON.stringify turns a Set or a Map into {}, which would hide whatever is left in it.
      const plain = value instanceof Set || value instanceof Map ? [...value] : value;
      // Timers become one fixed word, as their inner state differs from run to run. String() turns
      // an undefined result into the text 'undefined'; toEqual would otherwise ignore a field that
      // went from missing to undefined.
      found[`${name}.${member}`] = String(
        JSON.stringify(plain, (_, inner) => (inner?.cancel || inner?.live !== undefined ? 'timer' : inner)),
      );
    }
  return found;
}

test('no data of a player is left after he has signed out', async () => {
  const before = members();
  const { leave } = await visitTable(7);
  // The finger stays down during play(8), so the visit also fills the state that belongs to a held
  // touch.
  touches.start(1, 540, 900);
  await play(8);
  touches.end(1, 540, 900);
  await leave();
  loadScene('hallLayer');
  await play(5);
  // Proves that the visit left traces in the hall. Without this, the last comparison would also
  // pass if the visit had changed nothing.
  expect(members()).not.toEqual(before);
  loadScene('login');
  await playUntil('login', () => director.scene?.name === 'login');
  expect(members()).toEqual(before);
});

test('nothing that a player has begun goes on after he has signed out', async () => {
  connect(8);
  const calls = simulateApp('android');
  const fail = vi.fn();
  // The mock is shared, and calls from an earlier test would spoil the counts below.
  vi.mocked(showRewardLayer).mockClear();
  SDKMgr.init(adapters);
  settings.IS_DEBUG_SHOP = false;
  const { handOver } = signIn();
  handOver();
  PayInfo.sendPayOrderItemsRequest();
  await play(0.5);
  // Kept before the replacement, as the new function must call the old one and not itself.
  const { request } = ports;
  ports.request = async (asked) => {
    // Longer than the play(0.5) below, so what is asked from here on is still waiting when the
    // login opens, and gets its answer during play(5).
    await clock.wait(1);
    return request(asked);
  };
  AppPurcharse({ channel: ch_Alipay, packageID: 101, productPrice: 6, productDes: '' });
  // One mock takes both outcomes, so either answer to the name check counts as a failure.
  checkName('payment', { prove: fail, goOn: fail });
  WebHttpHelper.requestVisitorLogin();
  // Two payments in one message: the first is shown at once, and the second must still be waiting
  // when the player leaves.
  const paymentNotifyItem = [101, 102].map((payID) => {
    return { payID, orderID: `order ${payID}`, price: 600, readResult: 0, itemList: '1001:5' };
  });
  arrive(CMD_HALL.PAYMENT_NOTIFY, { paymentNotifyItem });
  await play(0.5);
  expect(showRewardLayer).toHaveBeenCalledOnce();
  // No time passes between this message and the change of scene, so its goods must not appear over
  // the login either.
  arrive(CMD_HALL.HALL_OFFSET_GOODS, { tp: 1, userId: AccountInfo.userId, gold: 7, gift: 0, present: 0 });
  loadScene('login');
  await play(5);
  // A pid of 0 shows that the late answer to the visitor login has signed nobody in.
  expect([director.scene!.name, session.MyUserInfo.pid]).toEqual(['login', 0]);
  expect(fail).not.toHaveBeenCalled();
  // Still the one call from before: neither the second payment nor the goods have been shown.
  expect(showRewardLayer).toHaveBeenCalledOnce();
  expect(director.scene!.getChild('reward')).toBeFalsy();
  expect(calls.filter(([method]) => method === 'aliPay')).toEqual([]);
});

test("a sign-in that overtakes another one's login leaves his saved account as it was", async () => {
  const network = connect(9);
  const player = world.createPlayer();
  const { userId: userID, pid } = player;
  const { token: loginSign } = admit(player, 'here');
  UserInfoDataManager.refreshUserInfo({ userID, pid, loginSign });
  loadScene('login');
  // The spy lets the real request through and only tells when it has been sent.
  const login = vi.spyOn(AccountInfo, 'sendSimulatorLoginRequest');
  // Keeps the first login unanswered long enough for the second to start.
  network.delay = () => 1;
  await tap('快速开始');
  await playUntil('login', () => login.mock.calls.length);
  WebPlatform.requestQIanTangLogin('another player');
  await playUntil('hall', () => AccountInfo.userInfoAccount);
  const accounts = UserInfoDataManager.getUserInfoList();
  // Had the other login's userID been stored under this pid, the list would hold a wrong or a
  // second entry.
  expect(accounts.filter((account) => account.pid === pid).map((account) => account.userID)).toEqual([userID]);
  // Makes sure that the second login won; otherwise the check above would pass without any
  // overtaking.
  expect(AccountInfo.userId).not.toBe(userID);
});
