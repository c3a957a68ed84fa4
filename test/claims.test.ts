/*
 * Checks that what a player claims or has paid for is shown to him exactly once, whatever happens
 * to the screen or the order of messages. Each test signs a player in on a simulated network,
 * changes his goods directly on the server and then counts the calls of showRewardLayer.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { give, type Player, VOUCHERS } from '#server/core/players';
import { purchase } from '#server/hall/payments';
import { loginGift } from '~/activities/festival/loginGift';
import { EXCHANGE_FOR_COINS, EXCHANGE_FOR_MONEY, HallExternInfo } from '~/common/datamodel/hall/HallExternInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection } from '~/common/net/connections';
import type { Screens } from '~/common/ui/screenNames';
import { loadScene, openPrefab, type ScreenName, showRewardLayer } from '~/common/ui/screens';
import { clock } from '~/engine/clock';
import { clearAway, connect, play, playUntil, prepare, signIn } from './help/visitor';

beforeAll(prepare);

/** How a claim is made on a screen, what it waits for before, and what it brings. */
interface Claim<N extends ScreenName> {
  name: N;
  prepare?(player: Player): void;
  isReady(): unknown;
  claim(screen: Screens[N]): void;
  brings: string;
}
/**
 * Checks each entry against the type of its own screen, then casts it to a common type, so that
 * claims on different screens fit into one table.
 */
const claimOn = <N extends ScreenName>(claim: Claim<N>) => claim as unknown as Claim<'section'>;
/**
 * Searches the offers the hall has sent, so it works only after `isReady`. The test gives 1000
 * vouchers, and the limit of 200 stays well below that.
 */
const offerFor = (kind: number) =>
  HallExternInfo.BackQueryExchangeItem.find(({ goodType, price }) => goodType === kind && price <= 200)!;

test.each([
  claimOn({
    name: 'section',
    isReady: () => TaskSystemInfo.LoginItem,
    claim: (hub) => hub.node.getComponentsInChildren(loginGift)[0]!.onClickGetGift(),
    brings: '1001',
  }),
  claimOn({
    name: 'vipNewLayer',
    prepare: (player) => purchase(player, 102),
    isReady: () => PayInfo.vipPrivilegeInfoList,
    claim(screen) {
      screen.onClickDir(-1);
      screen.onClickTakeReward();
    },
    brings: '1201',
  }),
  claimOn({
    name: 'exchangeLayerNew',
    isReady: () => HallExternInfo.BackQueryExchangeItem.length,
    claim: () => HallExternInfo.sendExChangeGoods(offerFor(EXCHANGE_FOR_COINS).id),
    brings: '1001',
  }),
  claimOn({
    name: 'exchangeLayerNew',
    isReady: () => HallExternInfo.BackQueryExchangeItem.length,
    claim: () => HallExternInfo.sendTestPresentToMoney(offerFor(EXCHANGE_FOR_MONEY).id, '', 1),
    brings: '已到账',
  }),
])('a claim on $name that brings $brings is shown once, even if the screen closes at once', async (one) => {
  connect(5);
  const { player, signOut } = signIn();
  give(player, VOUCHERS, 1000);
  loadScene('hallLayer');
  one.prepare?.(player);
  await play(8);
  const screen = openPrefab(one.name)!;
  await playUntil('data', one.isReady);
  await play(0.5);
  // Signing in or the purchase in `prepare` may have shown rewards already, and only the claim's
  // own may count.
  vi.mocked(showRewardLayer).mockClear();
  one.claim(screen);
  // The screen goes before the answer can arrive, so the reward must not depend on it.
  screen.node.destroy();
  await play(3);
  const shown = vi.mocked(showRewardLayer).mock.calls.map(([list]) => JSON.stringify(list));
  // One expected entry means one call: a missing reward fails as well as a doubled one.
  expect(shown).toEqual([expect.stringContaining(one.brings)]);
  signOut();
});

test('a skin pack paid for while the player was away is shown with its skin, even if the hall lists it late', async () => {
  clearAway();
  const network = connect(5);
  const { player, signOut } = signIn();
  // With the links cut, the purchase happens on the server while the client cannot hear of it.
  for (const link of network.links) link.cut();
  purchase(player, 401);
  await play(5);
  // Bound before the spy replaces the method. Otherwise the spy would end up calling itself.
  const receive = HallConnection.onNetworkSocketReceiveData.bind(HallConnection);
  // Holds back only the answer to this query by half a second, so the other messages overtake it.
  const late = vi.spyOn(HallConnection, 'onNetworkSocketReceiveData').mockImplementation((code, data) => {
    if (code === CMD_HALL.SEVEN_NIGHT_QUERY) clock.after(0.5, () => receive(code, data));
    else receive(code, data);
  });
  vi.mocked(showRewardLayer).mockClear();
  loadScene('hallLayer');
  await play(5);
  // A single call is expected, and the last item in its list must carry the skin's duration.
  expect(vi.mocked(showRewardLayer).mock.calls.map(([list]) => list.at(-1)!.desp)).toEqual(['永久']);
  late.mockRestore();
  signOut();
});
