/*
 * Drives the tutorial and the cannon's levels at an opened table. Server messages are imitated
 * through the setters of the data models or through arrive, time moves on with stepFor, and
 * results are read from the scene, from spies and from GuideManager.next. The models, session and
 * game are shared by the tests, so beginAt sets the tutorial's progress and the hook after each
 * test resets part of that state.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import '~/app/program';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import { roomUsers } from '~/common/datamodel/game/roomUsers';
import { GuideInfo } from '~/common/datamodel/hall/GuideInfo';
import { HallExternInfo } from '~/common/datamodel/hall/HallExternInfo';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { CMD_FISH } from '~/common/define/CMD_FISH';
import { getRewardLayer } from '~/common/goods/getRewardLayer';
import { GuideManager } from '~/common/guide/GuideManager';
import { showTips } from '~/common/ui/screens';
import { game, online, session } from '~/config/state';
import { director } from '~/engine/director';
import { forgetPlayer } from '~/engine/observable';
import { arrive } from '../../../test/help/arrive';
import { find } from '../../../test/help/find';
import { OWN_CHAIR, openTable } from '../../../test/help/openTable';
import { stepFor } from '../../../test/help/stepFor';
import { prepare } from '../../../test/help/visitor';
import { guideToZhongjichangLayer } from './guideToZhongjichangLayer';
import { LevelUp } from './LevelUp';

beforeAll(prepare);
// These values live in modules and outlast a test, so what one case leaves behind would otherwise
// reach the next.
afterEach(() => {
  forgetPlayer();
  session.isNewPlayer = false;
  online.exchange = undefined;
  game.gameExitAgainEnter = false;
});

/** A player who has completed this many steps of the tutorial. */
function beginAt(completeGuidePoint: number) {
  GuideInfo.sendGuideInfo();
  GuideInfo.setGuideInfo({ ...GuideInfo.guideInfo, completeGuidePoint });
}

// The room decides how a level becomes a multiple: in room 2 the level 6000 fires at 900 while
// 5000 stays 5000, and room 1 takes 6000 as it is. The stored level is the same as the one set in
// all three cases.
test.each([
  [1, 6000, 6000],
  [2, 6000, 900],
  [2, 5000, 5000],
])('in room %i the level %i makes the multiple %i', (roomIndex, level, multiple) => {
  const { my } = openTable({ roomIndex, gunLevel: 900 });
  FishInfo.setPaoLv(level);
  expect([my.cur_zi_dan_cost, my.userInfo.gunLevel]).toEqual([multiple, level]);
});

test('a new player sees once in each room what a higher level unlocks', () => {
  beginAt(5);
  const { room } = openTable({ gunLevel: 100 });
  const hints = room.node.getComponent(LevelUp)!;
  // The levels follow each other at one table, and the flags are read before the four seconds
  // pass. At 300 both are false, so the hint from 200 must be gone by then.
  const seen = [200, 300, 500, 600].map((level) => {
    FishInfo.setPaoLv(level);
    const shown = [hints.huoliskillTipSp.active, hints.skillTipSp.active];
    stepFor(4);
    return shown;
  });
  expect(seen).toEqual([
    [true, false],
    [false, false],
    [false, true],
    [false, false],
  ]);
});

test('the next room is announced after the tutorial and all popups, and one tap leads there', () => {
  beginAt(7);
  const { room } = openTable();
  // Replaced so that the tap does not really close the room; only the call is counted.
  const exit = vi.spyOn(room, 'exitGame').mockImplementation(() => {});
  FishInfo.setUpGunLevelTo1K({ msg: '', items: '1003:1' });
  // The message arrives before step 8 is complete. It is not sent a second time below, so the
  // announcement has to be kept until it may be shown.
  stepFor(0.2);
  expect(find('立即前往')).toBeNull();
  roomUsers.mine.gunLevel = 1000;
  GuideInfo.sendGuidePointComplete(8);
  stepFor(5);
  // The exchange that the tutorial opened is still open.
  expect(find('立即前往')).toBeNull();
  room.node.getChild('exchangeLayerNew')!.destroy();
  stepFor(0.1);
  expect(find('立即前往')).not.toBeNull();
  room.node.getComponentsInChildren(guideToZhongjichangLayer)[0]!.onClickGo();
  expect([exit.mock.calls.length, game.gameExitAgainEnter]).toEqual([1, true]);
});

test.each([
  [true, 5],
  [false, undefined],
])('the fifth plane pays once; with an exchange (%s) step %s is next', (exchange, next) => {
  beginAt(3);
  online.exchange = exchange;
  openTable();
  // The same 500 is reported twice, here and in the goods message that follows. Only the first may
  // lead to a popup, so no getRewardLayer is expected at the end.
  FishInfo.setKill5Plane({ msg: '', items: '1001:500|1201:2' });
  GameGoodsInfo.setOffsetGoodsInfo({
    tp: 0,
    userId: OWN_CHAIR,
    gold: 500,
    gift: 0,
    present: 0,
    goodsInfoList: [],
  });
  stepFor(2);
  expect([find('我知道了') !== null, GuideManager.next?.point]).toEqual([true, next]);
  expect(director.scene!.getComponentsInChildren(getRewardLayer)).toEqual([]);
});

// In the second case setKill5Plane is not called at all: Array.from runs catchPlane ten times, and
// these catches alone must bring the tutorial to step 5.
test.each([
  ['its message names no goods', () => FishInfo.setKill5Plane({ msg: '', items: '' })],
  ['its message was lost', (catchPlane: () => void) => Array.from({ length: 10 }, catchPlane)],
])('the tutorial goes on after the fifth plane if %s', (_, happen) => {
  beginAt(3);
  const { win } = openTable();
  happen(() => win(3));
  stepFor(2);
  expect([GuideManager.next?.point, find('开启自动发炮\n赢红包吧') !== null]).toEqual([5, true]);
});

test.each([
  ['0.7 s', 0.7, [true, false]],
  ['3 s', 3, [false, true]],
])('goods that the hall grants %s before the fifth plane is announced are shown once', (_, seconds, shown) => {
  // After 0.7 s the goods are still unshown, so the plane's popup presents them. After 3 s the
  // ordinary reward popup is already open and the plane's popup stays away. Step 5 follows either
  // way.
  beginAt(3);
  openTable();
  const goodsInfoList = [{ goodsID: 1201, goodsCount: 2, overTime: 0, useTime: 0 }];
  HallGoodsInfo.setOffsetGoodsInfo({ tp: 0, userId: OWN_CHAIR, gold: 500, gift: 0, present: 0, goodsInfoList });
  stepFor(seconds);
  FishInfo.setKill5Plane({ msg: '', items: '1001:500|1201:2' });
  stepFor(2);
  expect([find('我知道了') !== null, find('收下奖励') !== null, GuideManager.next?.point]).toEqual([...shown, 5]);
});

// The last column is the number of QueryGunLevel messages expected once sixty seconds have passed:
// two for a payment, one for the others.
test.each([
  ['an upgrade', () => FishInfo.setPaoLv(2000), 1],
  ['an envelope', () => arrive(CMD_FISH.OPEN_HONGBAO, { num: 30 }), 1],
  ['a payment', () => PayInfo.setPaymentNofity([]), 2],
])('after %s the room asks what the next level and the next envelope take', (_, happen, questions) => {
  const { sentMessages } = openTable();
  happen();
  stepFor(60);
  expect(sentMessages('QueryGunLevel')).toHaveLength(questions);
});

test('a new level and the way to the next room are celebrated once, also if the server reports them again', () => {
  const { room } = openTable({ gunLevel: 900 });
  const open = vi.spyOn(room.banners, 'show');
  // Calls recorded earlier would otherwise be counted in the expectation below.
  vi.mocked(showTips).mockClear();
  // The level with which he has sat down is nothing new.
  arrive(CMD_FISH.UP_GUN_LEVEL, { level: 900 });
  stepFor(5);
  for (let time = 0; time < 2; time++) {
    arrive(CMD_FISH.UP_GUN_LEVEL, { level: 1000 });
    arrive(CMD_FISH.UPGUNLEVELTO1K);
    stepFor(5);
  }
  // An older message that comes again.
  arrive(CMD_FISH.UP_GUN_LEVEL, { level: 900 });
  stepFor(5);
  expect([vi.mocked(showTips).mock.calls, open.mock.calls.length]).toEqual([[['恭喜您，升级1000火力等级']], 1]);
  // The late 900 must not lower the level that was reached.
  expect(roomUsers.mine.gunLevel).toBe(1000);
});

test('an exchange without offers ends the tutorial, which would keep the envelopes closed', () => {
  beginAt(7);
  const { my } = openTable();
  my.openExchange();
  stepFor(0.1);
  // An empty list is the answer to the exchange opened above, so there is nothing the player could
  // pick to finish the step.
  HallExternInfo.setBackQueryExchangeItem([]);
  stepFor(1);
  expect(session.isNewPlayer).toBe(false);
});
