/*
 * Plays skill cards and auto-fire at a table with simulated touches, server messages and time, and
 * checks what the client sends, shows and fires. Except for the check of the written time, each
 * test opens its own table through `openWithCards`, whose helpers press a card and play the
 * server's part. No real time passes: `stepFor` moves the game on. Reading `sentMessages` or
 * `tips` also empties them, so a check sees only what came since the last reading, and a bare call
 * throws old entries away.
 */
import { expect, test, vi } from 'vitest';
import { DaoJuLiBaoManager } from '~/activities/propPack/DaoJuLiBaoManager';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { GOODS_TYPE_LOCK, GOODS_TYPE_WILD } from '~/common/define/goods';
import { GameConnection, STATUS_CONNECT_FAILURE } from '~/common/net/connections';
import { NO_ANSWER } from '~/common/net/HttpHelper';
import { serverTime } from '~/common/tool/serverTime';
import { openPrefab, showTips } from '~/common/ui/screens';
import { game } from '~/config/state';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { ports } from '~/engine/ports';
import { touches } from '~/engine/touch';
import { BlockInput } from '~/engine/widgets/blockInput';
import { OWN_CHAIR, openTable } from '../../../test/help/openTable';
import { stepFor } from '../../../test/help/stepFor';
import { formatLeft } from './AutoFire';

function openWithCards(count = 5) {
  // Both cards get the same count, so that a test can press either. Clearing the mock next keeps
  // the tips of an earlier test out of the first reading.
  for (const id of [GOODS_TYPE_LOCK, GOODS_TYPE_WILD]) GoodsInfoDataCache.setGoodsInfoByID(id, count, false);
  vi.mocked(showTips).mockClear();
  const table = openTable();
  const cardOf = (id: number) => table.room.skills.cards.find(({ goodsID }) => goodsID === id)!;
  // Code 0 is a success and shows no tip; any other code shows the message. With an empty id the
  // answer names no card, and a waiting card then takes it as its own.
  const answer = (code: number, id: number | '' = GOODS_TYPE_WILD) =>
    FishInfo.setUserSkillResult({ code, msg: code ? '道具数量不足' : '', clientStr: String(id), lastTime: 10 });
  return {
    ...table,
    card: cardOf(GOODS_TYPE_WILD),
    answer,
    /** Presses a card for some seconds; by default, it is the berserk card. */
    press(seconds = 0.1, id = GOODS_TYPE_WILD) {
      // Automatic use needs the finger to stay for 0.5 seconds. The default 0.1 is therefore a
      // tap, and 0.6 a long press, whose effect comes before the finger is lifted.
      const { x, y } = cardOf(id).node.toWorld();
      touches.start(2, x, y);
      stepFor(seconds);
      touches.end(2, x, y);
    },
    /** The server starts a card, or ends it. Some send no other answer. */
    sendStatus(skillStutus: 0 | 1, chairID = OWN_CHAIR, skillLeftOverTime = 10) {
      FishInfo.setUserSkillStatusInfo({ chairID, skillType: GOODS_TYPE_WILD, skillStutus, skillLeftOverTime });
    },
    tips: () =>
      vi
        .mocked(showTips)
        .mock.calls.splice(0)
        .map(([text]) => text),
  };
}

test('a tap requests a card once; it starts when the server says so, and ends with its countdown', () => {
  const { my, press, sendStatus, sentMessages, tips } = openWithCards();
  press();
  // This press sends nothing, because the card is still waiting for the answer to the first one.
  press();
  expect(sentMessages('UseSkill')).toEqual([{ tp: 1, skillId: GOODS_TYPE_WILD, clientStr: `${GOODS_TYPE_WILD}` }]);
  // Six seconds outlast the wait for an answer, so the tip appears and the card can be requested
  // again.
  stepFor(6);
  expect(tips()).toEqual([NO_ANSWER]);
  press();
  expect(sentMessages('UseSkill')).toHaveLength(1);
  expect(my.cannon.isBoosted).toBe(false);
  sendStatus(1);
  expect(my.cannon.runs(GOODS_TYPE_WILD)).toBe(true);
  press();
  expect(tips()).toEqual(['狂暴卡正在使用']);
  stepFor(5);
  // A server may report a running card again: it doesn't begin anew.
  sendStatus(1);
  // Two requests have gone out, so the repeated start adds time as a second card would: 10 seconds
  // minus the 4.9 left. The end that follows at once removes this extension, and the card stops
  // after its first 10 seconds: 0.1 + 5 + 4 leaves 0.9, and one more second ends it.
  sendStatus(0);
  stepFor(4);
  expect(my.cannon.isBoosted).toBe(true);
  stepFor(1);
  expect(my.cannon.isBoosted).toBe(false);
  expect(sentMessages('UseSkill')).toEqual([]);
  // The start of the card also ended the wait for an answer; otherwise the tip would have come
  // during these ten seconds.
  expect(tips()).not.toContain(NO_ANSWER);
});

test.each([[false], [true]])(
  'a second card, requested because the first got no answer, runs as long as the server says, also after a pause: %j',
  (isPaused) => {
    const { room, my, press, sendStatus } = openWithCards();
    press();
    stepFor(6);
    press();
    sendStatus(1);
    stepFor(6);
    // The countdown has 4 seconds left and the server reports 10, so the extension is 6. Together
    // that makes 10 more seconds: the card still runs after 9.5 and has ended after 10.5.
    sendStatus(1);
    if (isPaused) {
      room.skills.pauseAllSkillUse(my);
      stepFor(10);
      // The server doesn't know of the pause and ends the card during it. A paused countdown keeps
      // its extension, so the same 10 seconds are left after the pause.
      sendStatus(0);
      room.skills.resumeAllSkillUse(my);
    }
    stepFor(9.5);
    expect(my.cannon.isBoosted).toBe(true);
    stepFor(1);
    expect(my.cannon.isBoosted).toBe(false);
  },
);

test('a card that was requested just before all fire stopped does not start; the next one does', () => {
  const { room, my, press, sendStatus } = openWithCards();
  // In the first round, all fire stops while the request is pending, which marks the card as
  // cancelled. A start message doesn't remove that mark, so the repeated one is ignored too. Only
  // the next request clears it, and the second round runs.
  const started = [true, false].map((stops) => {
    press();
    if (stops) room.skills.stopAllSkillUse();
    // A server may say it twice.
    for (let times = 0; times < 2; times++) sendStatus(1);
    return my.cannon.runs(GOODS_TYPE_WILD);
  });
  expect(started).toEqual([false, true]);
});

test.each([[GOODS_TYPE_WILD], ['']] as const)(
  'a refusal that names the card %j is shown, and the card can be requested again at once',
  (name) => {
    const { press, sentMessages, tips, answer } = openWithCards();
    press();
    answer(1, name);
    press();
    // Nothing was read before, so the 2 counts the refused request and the new one.
    expect([tips(), sentMessages('UseSkill').length]).toEqual([['道具数量不足'], 2]);
  },
);

test('each card waits for its own answer', () => {
  const { press, sentMessages, tips, answer } = openWithCards();
  press();
  press(0.1, GOODS_TYPE_LOCK);
  answer(0, GOODS_TYPE_LOCK);
  // The answer for the lock card must not end the wait of the other card. If it did, this press
  // would send a third request.
  press();
  expect(sentMessages('UseSkill')).toHaveLength(2);
  answer(1);
  expect(tips()).toEqual(['道具数量不足']);
});

test('a long press switches automatic use on, and a short one switches it off', () => {
  const { press, sendStatus, sentMessages, tips } = openWithCards();
  press(0.6);
  expect(tips()).toEqual(['已开启狂暴卡自动使用']);
  // The next card is requested only when both the countdown and the server have ended the last
  // one. In the first round the server is earlier, so the countdown's end sends the request; in
  // the second the server is later, and its message does. Each request is counted at the top of
  // the next round, or after the loop.
  for (const isLate of [false, true]) {
    expect(sentMessages('UseSkill')).toHaveLength(1);
    sendStatus(1);
    if (!isLate) sendStatus(0);
    stepFor(10.1);
    if (isLate) sendStatus(0);
  }
  expect(sentMessages('UseSkill')).toHaveLength(1);
  press();
  expect(tips().at(-1)).toBe('已关闭狂暴卡自动使用');
});

test('automatic use begins with the long press, wherever the finger is lifted, but not if it has slipped off before', () => {
  const { card, sentMessages, tips } = openWithCards();
  const { x, y } = card.node.toWorld();
  const slipOff = (seconds: number) => {
    touches.start(2, x, y);
    stepFor(seconds);
    touches.move(2, x - 300, y);
    // This second gives a timer that was not cancelled the time to fire: after 0.3 seconds on the
    // card, it would reach 0.5 here.
    stepFor(1);
    touches.end(2, x - 300, y);
    return [tips(), sentMessages('UseSkill').length];
  };
  expect([0.3, 0.8].map(slipOff)).toEqual([
    [[], 0],
    [['已开启狂暴卡自动使用'], 1],
  ]);
});

test('without cards there is no automatic use', () => {
  const { card, press, sentMessages, tips } = openWithCards(0);
  press(0.6);
  press();
  // The first tip comes from the long press, which then doesn't switch automatic use on; the
  // second comes from the tap.
  expect(tips()).toEqual(['您的狂暴卡数量不足', '您的狂暴卡数量不足']);
  expect(card.isAuto).toBe(false);
  expect(sentMessages('UseSkill')).toEqual([]);
});

test('after his last card, the player is offered a pack for money, or one for diamonds if he has seen that too often', () => {
  const offer = vi.spyOn(DaoJuLiBaoManager, 'checkPopup').mockReturnValue(true);
  const { room, press, sendStatus, tips } = openWithCards(1);
  const runOut = () => {
    sendStatus(1);
    // The last card is used up while it runs, so there is no next one when the countdown ends.
    GoodsInfoDataCache.setGoodsInfoByID(GOODS_TYPE_WILD, 0, false);
    sendStatus(0);
    stepFor(10.1);
    // Taking the calls out leaves the spy empty for the next round and for the check at the end of
    // the test.
    return offer.mock.calls.splice(0);
  };
  const offered = [[room.node, GOODS_TYPE_WILD]];
  expect(runOut()).toEqual(offered);
  expect(tips()).not.toContain('您的狂暴卡数量不足');
  const buy = vi.spyOn(PayInfo, 'sendPayOrderItemsRequest');
  // With automatic use on, the end of the card tries to use another and finds none. If the pack
  // for money is shown, that is all. If not, the client looks for the pack for diamonds, and as
  // its list has none here, it requests the list: `buy` is called once.
  for (const isOffered of [true, false]) {
    GoodsInfoDataCache.setGoodsInfoByID(GOODS_TYPE_WILD, 1, false);
    press(0.6);
    offer.mockReturnValue(isOffered);
    expect(runOut()).toEqual(offered);
    expect(tips().at(-1)).toBe('您的狂暴卡数量不足');
    expect(buy).toHaveBeenCalledTimes(isOffered ? 0 : 1);
  }
  // After a tap, no pack for money is offered.
  press();
  expect(offer).not.toHaveBeenCalled();
});

test('fire and countdown are paused until each holder has resumed them or is destroyed', () => {
  const { room, my, sendStatus, sentMessages, press } = openWithCards();
  press();
  sendStatus(1);
  stepFor(1);
  // This reading also removes the shots fired before the pause, so that the later check sees only
  // those fired during it.
  expect(sentMessages('UserFire').length).toBeGreaterThan(0);
  // Within this test, `game` is the second holder and hides the imported state of that name.
  const [weapon, game] = [0, 1].map(() => room.superLayer.addChild(new Node('holder')).addComponent(new BlockInput()));
  for (const holder of [weapon!, game!]) room.skills.pauseAllSkillUse(holder);
  stepFor(10);
  // Destroying a holder releases its pause without a call to resume. The other holder still keeps
  // everything stopped, even for a new touch on the play field.
  game!.node.destroy();
  stepFor(10);
  touches.start(1, 540, 1000);
  expect(sentMessages('UserFire')).toEqual([]);
  touches.cancelAll();
  room.skills.resumeAllSkillUse(weapon!);
  // One second had run before the pause, so 9 are left: after 8.5 the card still runs, and after
  // 9.5 it has ended.
  stepFor(8.5);
  expect(my.cannon.isBoosted).toBe(true);
  stepFor(1);
  expect(my.cannon.isBoosted).toBe(false);
});

test('auto-fire follows the server, and can be switched on again after a lost connection', () => {
  const { room, sentMessages } = openWithCards();
  const answer = (change: number, remainingTime = 3600) => FishInfo.setAutoFireChange({ change, remainingTime });
  const click = () => {
    // A click sends change 2, and the answer 2 makes the client send 1. Auto-fire is on only when
    // the server then answers 1.
    room.autoFire.onClick();
    answer(2);
    return sentMessages('AutoFireChange').map(({ change }) => change);
  };
  expect(click()).toEqual([2, 1]);
  expect(room.autoFire.isAutoFire).toBe(false);
  answer(1);
  stepFor(0.5);
  expect(sentMessages('UserFire').length).toBeGreaterThan(0);

  // The answer to this click is lost.
  room.autoFire.onClick();
  vi.mocked(GameConnection.isConnected).mockReturnValue(false);
  GameConnection.setSocketStatus(STATUS_CONNECT_FAILURE);
  sentMessages('UserFire');
  stepFor(0.5);
  expect([room.autoFire.isAutoFire, sentMessages('UserFire')]).toEqual([false, []]);
  vi.mocked(GameConnection.isConnected).mockReturnValue(true);
  sentMessages('AutoFireChange');
  // This answer comes after the connection was lost, which has ended the click. It must not send a
  // request that the player no longer waits for.
  answer(2);
  expect(sentMessages('AutoFireChange')).toEqual([]);
  expect(click()).toEqual([2, 1]);
  // After a refusal, the player can try again.
  answer(0);
  expect(click()).toEqual([2, 1]);

  answer(1, 1);
  stepFor(3);
  expect(sentMessages('AutoFireChange')).toEqual([{ change: 0 }]);

  // Otherwise it could not be switched on at the next table.
  answer(0);
  click();
  answer(1);
  // The reading in `click` has removed its own two messages, so the only one left is the 0 sent on
  // leaving the table.
  director.runScene(new Node('hall'));
  expect(sentMessages('AutoFireChange')).toEqual([{ change: 0 }]);
});

test('auto-fire can be switched off once more if the server has ignored the first request', () => {
  const { room, sentMessages } = openWithCards();
  const answer = (change: number) => FishInfo.setAutoFireChange({ change, remainingTime: 3600 });
  // The first click switches auto-fire on. For the others, the server answers 1, so the client
  // sends 0, but the second answer is 1 again, as if that had been ignored. Each further click
  // must then send 2 and 0 once more.
  for (const change of [2, 1, 1, 1]) {
    room.autoFire.onClick();
    answer(change);
    answer(1);
  }
  expect(sentMessages('AutoFireChange').map(({ change }) => change)).toEqual([2, 1, 2, 0, 2, 0, 2, 0]);
});

test('auto-fire that the server has kept on from an earlier visit is switched off', () => {
  const { room, sentMessages } = openWithCards();
  // The page was reloaded.
  game.bautoFirechange = undefined;
  // Nobody has clicked, so a report that auto-fire is on makes the client switch it off. The
  // repeated report must not send a second request.
  for (let times = 0; times < 2; times++) FishInfo.setAutoFireChange({ change: 1, remainingTime: 3600 });
  stepFor(0.5);
  expect([sentMessages('AutoFireChange'), sentMessages('UserFire')]).toEqual([[{ change: 0 }], []]);
  // A server may answer a click with its state.
  room.autoFire.onClick();
  for (const change of [0, 1]) FishInfo.setAutoFireChange({ change, remainingTime: 3600 });
  expect([sentMessages('AutoFireChange'), room.autoFire.isAutoFire]).toEqual([[{ change: 2 }, { change: 1 }], true]);
});

test('a player who stops the fire of his last card can switch auto-fire on when the card has ended', () => {
  const { room, press, sendStatus, sentMessages } = openWithCards(1);
  press(0.6);
  sendStatus(1);
  GoodsInfoDataCache.setGoodsInfoByID(GOODS_TYPE_WILD, 0, false);
  sendStatus(0);
  const click = () => {
    room.autoFire.onClick();
    FishInfo.setAutoFireChange({ change: 2, remainingTime: 3600 });
    // Shots fired before the click are thrown away, so only those of the next half second count.
    sentMessages('UserFire');
    stepFor(0.5);
    return sentMessages('UserFire').length > 0;
  };
  // The card's countdown still runs here, so this click stops its fire. After ten more seconds the
  // card has ended, and the same click requests auto-fire.
  expect(click()).toBe(false);
  stepFor(10);
  sentMessages('AutoFireChange');
  click();
  expect(sentMessages('AutoFireChange').at(-1)).toEqual({ change: 1 });
});

test('when the time is used up, more is offered only once, even if the server is slow', () => {
  const { room, sentMessages } = openWithCards();
  room.autoFire.setIsAutoFire(true);
  sentMessages('AutoFireChange');
  FishInfo.setAutoFireChange({ change: 1, remainingTime: 1 });
  vi.mocked(openPrefab).mockClear();
  stepFor(5);
  // The server never answers the 0, so auto-fire stays on with no time left. The further seconds
  // must bring neither a second request nor a second offer.
  expect([sentMessages('AutoFireChange'), room.autoFire.isAutoFire]).toEqual([[{ change: 0 }], true]);
  expect(vi.mocked(openPrefab).mock.calls.filter(([name]) => name === 'weekCardLayer')).toHaveLength(1);
});

test.each([
  [3 * 86400 + 2 * 3600 + 5 * 60 + 9, '剩余3天2小时5分'],
  [59, '剩余0小时0分'],
  [-1, '永久时长'],
])('%i seconds of auto-fire are written as "%s"', (seconds, text) => expect(formatLeft(seconds)).toBe(text));

test('the hint about long presses comes back the next day, even if the device was a year ahead', () => {
  // Values stored by presses in earlier tests could keep the hint away from the first check.
  for (const key of ['Time', 'Count']) ports.store.removeItem(`${OWN_CHAIR}propClick${key}`);
  const { press, room } = openWithCards();
  const { prop_click_tips: hint } = room.skills;
  const start = clock.date();
  const comesOn = (day: number, dayOfDevice = day) => {
    // The device's clock counts in milliseconds, and the server's time is given in seconds. The
    // two can lie on different days.
    vi.spyOn(clock, 'date').mockReturnValue(start + dayOfDevice * 86_400_000);
    serverTime.learn(start / 1000 + day * 86_400);
    hint.active = false;
    press();
    return hint.active;
  };
  // The first two presses fall on the server's day 0 while the device shows day 365, and only the
  // first brings the hint. On day 1 it must return, although the device's date has gone back by
  // 364 days.
  expect([comesOn(0, 365), comesOn(0, 365), comesOn(1)]).toEqual([true, false, true]);
  vi.mocked(clock.date).mockRestore();
  // `serverTime` last learned a time one day ahead, so it has to learn the present again once the
  // clock is restored.
  serverTime.learn(clock.date() / 1000);
});
