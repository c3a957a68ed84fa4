/*
 * Leads new players through the tutorial and checks that the client's guide and the server's count
 * of finished steps stay together. Each test connects a network, signs a player in, mostly at a
 * chosen step, and signs him out at its end. Many then disturb the course: they cut or silence the
 * line, set the server's state back, or delay an answer. The guide must show each step at the
 * right moment, wait behind rewards, games and envelopes, and point again at what wasn't done.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { VOUCHERS } from '#server/core/players';
import { addTime, HOUR } from '#server/core/timed';
import { ALL_STEPS, tutorial } from '#server/core/tutorial';
import { envelope, pushEnvelopeShots } from '#server/game/envelopes';
import { countPlane } from '#server/game/fifthPlane';
import { seatOf } from '#server/game/table';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GuideInfo } from '~/common/datamodel/hall/GuideInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { GOODS_TYPE_AUTO } from '~/common/define/goods';
import { GuideManager } from '~/common/guide/GuideManager';
import { guideLayer } from '~/common/guide/guideLayer';
import { PATIENCE } from '~/common/ui/ask';
import { canvas, loadScene, showRewardLayer } from '~/common/ui/screens';
import { online, session } from '~/config/state';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { storage } from '~/engine/storage';
import { touches } from '~/engine/touch';
import { FishManager } from '~/game/world/FishManager';
import { arrive } from './help/arrive';
import { find } from './help/find';
import { connect, play, playUntil, prepare, read, signIn, tap } from './help/visitor';
import { cutGame, enterRoom } from './help/visitTable';

beforeAll(prepare);

const press = (x: number, y: number) => {
  touches.start(1, x, y);
  touches.end(1, x, y);
};
/** Presses everywhere but in the middle, where the hand points. */
function pressAround() {
  // Nineteen rows of four presses. No column lies between x = 250 and x = 850, which leaves the
  // middle free.
  for (let y = 20; y < 1920; y += 100) for (const x of [30, 250, 850, 1050]) press(x, y);
}

test('the tutorial leads a new player from the launch gift to his first exchange, whatever else he touches', async () => {
  connect(1);
  const { player, signOut } = signIn(0);
  const own = tutorial(player);
  online.exchange = true;
  loadScene('hallLayer');
  await read('m_gift');
  const hall = canvas();
  const open = hall!.children.length;
  pressAround();
  await play(0.5);
  // Still the same scene with as many children as before, so none of the presses has changed the
  // scene or opened a popup, and no step is counted.
  expect([canvas() === hall, hall!.children.length, own.steps]).toEqual([true, open, 0]);

  const { coins } = player;
  await tap('m_gift', '去赢红包');
  expect([own.steps, player.coins]).toEqual([1, coins + 10_000]);
  await tap('红包战区', '新手基地');
  await playUntil('seat', () => FishManager.gameLayer?.my);
  expect(own.steps).toBe(2);

  // The touch that ends the step also moves the plane and fires.
  await read('长按拖动飞机发炮');
  touches.start(1, 540, 900);
  touches.move(1, 640, 900);
  await play(1);
  const { my } = FishManager.gameLayer!;
  expect([own.steps, my!.cannon.x, seatOf(player)!.bullets.size > 0]).toEqual([3, 640, true]);
  touches.end(1, 640, 900);

  // Counts the planes directly on the server, which spares the test from shooting them down.
  for (let plane = 0; plane < 7; plane++) countPlane(player);
  await tap('我知道了');
  expect(own.steps).toBe(4);
  await tap('feiji/game/skill/auto');
  await playUntil('auto-fire', () => FishManager.gameLayer!.autoFire.isAutoFire);
  await play(0.5);
  expect(own.steps).toBe(5);

  // The bar and the first of the four envelopes have the same text.
  await read('红包能量已满，\n点击领取吧');
  await tap('hongbao_bg');
  await play(1);
  await tap('fishing/hongbao/closed1');
  await read('恭喜获得红包券');
  // The 30 vouchers are just what the exchange for 0.3元 below needs.
  expect([own.steps, player.count(VOUCHERS)]).toEqual([6, 30]);
  await tap('close', '兑换');
  await read('点击可兑换红包至\n微信/支付宝\n如有其他疑问\n请联系在线客服');
  await tap('0.3元');
  await play(1);
  expect([own.steps, session.isNewPlayer]).toEqual([ALL_STEPS, false]);
  signOut();
});

test('a new player who returns at the end of his free hour of auto-fire can still switch it on', async () => {
  connect(8);
  const { player, signOut } = signIn(4);
  GuideInfo.sendGuideInfo();
  // A negative time takes away all but five seconds of the hour, and the five seconds played below
  // use up the rest.
  addTime(player, GOODS_TYPE_AUTO, 5 - HOUR);
  const { autoFire } = await enterRoom();
  await read('开启自动发炮\n赢红包吧');
  await play(5);
  // The hall may hear of the finished step before the table is asked.
  tutorial(player).steps = 5;
  await tap('feiji/game/skill/auto');
  await playUntil('auto-fire', () => autoFire.isAutoFire);
  signOut();
});

/**
 * The guide's layers that are on the stage now; an empty list means that nothing is being pointed
 * at.
 */
const stepsShown = () => director.stage.getComponentsInChildren(guideLayer).map(({ step }) => step.point);

/** A new player at a table, about to open his first envelope. */
async function visitWithEnvelope(seed: number) {
  const network = connect(seed);
  const { player, signOut } = signIn(5);
  GuideInfo.sendGuideInfo();
  const room = await enterRoom();
  // Fills the envelope without fifty real shots. The client learns of it through the push.
  envelope(player).shots = 50;
  pushEnvelopeShots(player);
  await tap('hongbao_bg');
  await read('红包能量已满，\n点击领取吧');
  return { network, player, room, signOut };
}

test('a step is shown once, even if the server repeats the reward of an earlier one after a lost connection', async () => {
  const { network, player, signOut } = await visitWithEnvelope(5);
  // The hall has missed the last steps.
  Object.assign(tutorial(player), { steps: 3, planes: 5 });
  cutGame(network);
  await play(5);
  expect(stepsShown()).toEqual([6]);
  await tap('fishing/hongbao/closed1');
  await read('恭喜获得红包券');
  // A late report of an earlier step must not move the guide back: after step 6 the next one is 7.
  GuideInfo.sendGuidePointComplete(4);
  expect(GuideManager.next?.point).toBe(7);
  signOut();
});

test('a reward whose message was lost comes before the next step when the player returns', async () => {
  connect(11);
  const { player, signOut } = signIn(3);
  // Earned on the server before the client asks for the guide's state, as if the message about it
  // had not arrived.
  tutorial(player).planes = 5;
  GuideInfo.sendGuideInfo();
  await enterRoom();
  await read('我知道了');
  // While the reward is open the next step has to wait.
  expect(stepsShown()).toEqual([]);
  await tap('我知道了');
  await read('开启自动发炮\n赢红包吧');
  signOut();
});

test('a step whose target is missing is skipped, and the last step ends the tutorial', () => {
  connect(2);
  const { player, signOut } = signIn(ALL_STEPS - 2);
  GuideInfo.sendGuideInfo();
  // With one argument `Object.assign` returns the component itself, but typed as `any`, so that
  // `node` can be read.
  const { node } = Object.assign(canvas()!.components[0]!);
  expect([session.isNewPlayer, AccountInfo.userId]).toEqual([true, player.userId]);
  // The target is undefined, so the guide goes on to the last step without showing this one.
  GuideManager.showGuideLayer('clickExchangeBtn', node, undefined);
  expect([session.isNewPlayer, GuideManager.next?.point]).toEqual([true, ALL_STEPS]);
  GuideManager.showGuideLayer('clickExchange0dian3', node, undefined);
  expect([session.isNewPlayer, GuideManager.next]).toEqual([false, undefined]);
  signOut();
});

test('a step that is done without a connection is reported after the next login', async () => {
  const network = connect(4);
  const { player, signOut } = signIn(4);
  GuideInfo.sendGuideInfo();
  for (const link of network.links) link.cut();
  await play(0.1);
  GuideInfo.sendGuidePointComplete(5);
  // Gives the client time to connect and log in again. The test doesn't repeat its report, so the
  // client must have kept it.
  await play(2);
  expect([tutorial(player).steps, AccountInfo.userInfoAccount!.noviceStep]).toEqual([5, 5]);
  signOut();
});

test('a launch gift that the player has to claim again is shown once', async () => {
  connect(3);
  const { player, signOut } = signIn(0);
  // The hall answered neither the claim nor the end of the step.
  storage.set(`firstGift${player.userId}`, '1');
  loadScene('hallLayer');
  await tap('m_gift', '去赢红包');
  // The gift has its own popup, so the general one for rewards must not show the same goods again.
  expect(showRewardLayer).not.toBeCalled();
  signOut();
});

test('a launch gift that the hall confirms without a list is shown when its goods arrive', async () => {
  connect(12);
  const { signOut } = signIn(0);
  // Answers in place of the server, once, with success but no goods. As none arrive, the tutorial
  // has to go on without the gift's popup.
  vi.spyOn(GuideInfo, 'sendRecvFirstGift').mockImplementationOnce(() => arrive(CMD_HALL.FIRST_GIFT_INFO, { code: 0 }));
  loadScene('hallLayer');
  await tap('m_gift');
  await read('红包战区');
  expect(find('去赢红包')).toBeNull();
  signOut();
});

test('a game that was won behind the open envelope comes before the next step', async () => {
  const { room, signOut } = await visitWithEnvelope(6);
  await tap('fishing/hongbao/closed1');
  // Opens the game directly, while the popup of the envelope still covers the table.
  room.games.open('monkeyGiftLayer', room.my!.seat);
  // The envelope closes by itself.
  await playUntil('game', () => find('monkeyGiftLayer'));
  await play(1);
  // The finished envelope has made the next step due, but it must wait until the game is over.
  expect(stepsShown()).toEqual([]);
  await read('点击立即兑换红包');
  expect(find('monkeyGiftLayer')).toBeNull();
  signOut();
});

test('an envelope that the line keeps closed congratulates on nothing, and the tutorial points at it again', async () => {
  const { network, signOut } = await visitWithEnvelope(7);
  network.isSilent = true;
  await tap('fishing/hongbao/closed1');
  let isPraised = false;
  await play(PATIENCE + 1, () => {
    // Looks at every frame and keeps a hit, so that praise which appears just for a moment is
    // noticed too.
    isPraised ||= find('恭喜获得红包券') !== null;
  });
  // Once the client's patience is over, the popup is closed and step 6 is still the next one.
  expect([isPraised, find('拆红包'), GuideManager.next?.point]).toEqual([false, null, 6]);
  network.isSilent = false;
  await read('红包能量已满，\n点击领取吧');
  signOut();
});

test('an envelope that fills while its popup is open ends its step, however late the answer comes', async () => {
  connect(9);
  const { player, signOut } = signIn(5);
  GuideInfo.sendGuideInfo();
  await enterRoom();
  await tap('fishing/hongbao/bar/full');
  await read('拆红包');
  envelope(player).shots = 50;
  pushEnvelopeShots(player);
  await read('红包能量已满，\n点击领取吧');
  // Taken before the spy replaces it, so that the delayed call reaches the real method.
  const open = FishInfo.sendDoHongbaoInfo;
  vi.spyOn(FishInfo, 'sendDoHongbaoInfo').mockImplementationOnce(() => {
    // Sends the real request one second after the client has stopped waiting for an answer.
    clock.after(PATIENCE + 1, open);
  });
  await tap('fishing/hongbao/closed1');
  await play(PATIENCE + 0.5);
  // Half a second after the patience has ended, the popup is gone and the step still open. The
  // late answer then finishes it, and the text of the following step appears.
  expect([find('拆红包'), GuideManager.next?.point]).toEqual([null, 6]);
  await read('点击立即兑换红包');
  signOut();
});

test('a player whose envelope is refused can play on', async () => {
  const { player, room, signOut } = await visitWithEnvelope(10);
  // Lowers the count on the server alone: the client still shows a full envelope, and its request
  // is refused.
  envelope(player).shots = 20;
  await tap('fishing/hongbao/closed1');
  await play(2);
  // Nothing may stay behind that blocks the game: no popup, no step and no paused skills.
  expect([find('拆红包'), stepsShown(), room.skills.isPaused]).toEqual([null, [], false]);
  room.my!.fire(null);
  await play(1);
  // Once the envelope is full again, the step that was refused is shown anew.
  envelope(player).shots = 50;
  pushEnvelopeShots(player);
  await read('红包能量已满，\n点击领取吧');
  signOut();
});
