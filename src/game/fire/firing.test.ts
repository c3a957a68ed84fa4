/*
 * Plays the firing rules of a table through simulated touches, server records and stepped time,
 * then checks the messages sent, the coins and the bullets on the layer. Reading `sentMessages`
 * also empties the list of that type, so a check sees just what was sent since the previous read,
 * and a bare call throws earlier messages away. Time passes by `stepFor`, so what happens between
 * two steps belongs to one moment.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { GOODS_TYPE_LOCK, GOODS_TYPE_SCATTER, GOODS_TYPE_WILD, LENT_CANNONS } from '~/common/define/goods';
import { showTips } from '~/common/ui/screens';
import { touches } from '~/engine/touch';
import { BESIDE, view } from '~/engine/view';
import { OWN_CHAIR, openTable } from '../../../test/help/openTable';
import { stepFor } from '../../../test/help/stepFor';
import { VipExperienceFortManager } from './VipExperienceFortManager';

// Several tests end with the finger still down, and one expects a tip exactly once. Leftover
// touches or recorded calls would spill into the next test.
afterEach(() => {
  vi.clearAllMocks();
  touches.cancelAll();
});

test('a touch fires at once, and a held finger as often as the plane can', () => {
  const { my, sentMessages, press, release } = openTable();
  press();
  expect(sentMessages('UserFire')).toEqual([
    {
      bulletKind: 1,
      bulletID: 1,
      angle: 0.001,
      bulletMultiple: 1000,
      userGoodsInfo: [
        { goodsID: 1001, goodsCount: 99_000 },
        { goodsID: 5555, goodsCount: 0 },
      ],
      lockFishID: -1,
      chairID: OWN_CHAIR,
    },
  ]);
  // The first shot was already read above. The 0.2 second pause then gives five more in a second,
  // and the berserk card's 0.1 second gives ten.
  stepFor(1);
  expect(sentMessages('UserFire')).toHaveLength(5);
  my.cannon.setSkill(GOODS_TYPE_WILD, true);
  stepFor(1);
  expect(sentMessages('UserFire')).toHaveLength(10);
  my.cannon.setSkill(GOODS_TYPE_WILD, false);
  // Lifting a second finger doesn't end the fire.
  touches.start(2, 300, 900);
  touches.end(2, 300, 900);
  // Drops the shots fired so far, so that the next check proves fire after the second finger was
  // lifted.
  sentMessages('UserFire');
  stepFor(1);
  expect(sentMessages('UserFire')).not.toEqual([]);
  release();
  stepFor(1);
  expect(sentMessages('UserFire')).toEqual([]);
});

test('the plane moves as far as the finger, but not off the screen, and follows a mouse that comes back', () => {
  const { my, sentMessages, press } = openTable();
  touches.move(1, 600, 1000);
  press(540, 1000);
  sentMessages('MoveBullet');
  const drag = (x: number, y: number) => {
    touches.move(1, x, y);
    return [my.cannon.x, my.cannon.y];
  };
  expect(drag(550, 1020)).toEqual([550, 170]);
  expect(sentMessages('MoveBullet')).toEqual([{ chairId: OWN_CHAIR, x: 550, y: 170 }]);
  expect(drag(-5000, 1020)).toEqual([60, 170]);
  // The finger's way back counts from `BESIDE` pixels left of the screen, not from -5000. The
  // plane at 60 therefore moves right by `BESIDE` + 550.
  expect(drag(550, 1020)).toEqual([60 + BESIDE + 550, 170]);
  expect(drag(5000, 9000)).toEqual([1020, 1640]);
  expect(drag(5000, -9000)).toEqual([1020, 0]);
});

test('a hit flashes, opens the net, and reports one target to the server', () => {
  const { my, sentMessages, press, release, target } = openTable();
  const [hit, above] = [target(3, 540, 900), target(3, 540, 1000, 4)];
  const flashes = [hit, above].map((one) => vi.spyOn(one, 'setInAttack'));
  press();
  release();
  stepFor(0.4);
  expect(flashes.map(({ mock }) => mock.calls.length)).toEqual([1, 0]);
  expect(sentMessages('BigNetCatchFish')).toEqual([{ chairID: OWN_CHAIR, bulletID: 1, catchFishIDList: [3] }]);
  // The single bullet is used up by its hit: no second report follows, and the layer is empty
  // again.
  stepFor(0.6);
  expect(sentMessages('BigNetCatchFish')).toEqual([]);
  expect(my.cannon.parent!.parent!.getChild('bulletLayer')!.children).toEqual([]);
});

test('with the lock card, shots pass all other targets on their way to the highest, then to the next one', () => {
  const { my, sentMessages, press, target } = openTable();
  target(3, 540, 700);
  // Both stand at the same height on the screen, so "highest" can't mean their position: 14 is
  // preferred to 12.
  const [high, highest] = [target(12, 300, 1500), target(14, 800, 1500)];
  // The own bar covers this one.
  target(15, 500, 80);
  my.cannon.setSkill(GOODS_TYPE_LOCK, true);
  press();
  stepFor(1.2);
  expect(my.lockFish).toBe(highest);
  // Several bullets may report the same target, hence the set. Number 3 must be missing from it,
  // because a bullet with a valid target can't hit others.
  expect(new Set(sentMessages('BigNetCatchFish').flatMap(({ catchFishIDList }) => catchFishIDList))).toEqual(
    new Set([14]),
  );
  highest.killFish(true, OWN_CHAIR);
  stepFor(0.1);
  expect(my.lockFish).toBe(high);
  // A tap on another target locks that one, or the topmost of several.
  touches.cancelAll();
  press(540, 700);
  expect(my.lockFish?._fishID).toBe(3);
  // Created before 16 at the same place, yet the tap must pick 17, so the order of creation
  // doesn't decide which is topmost.
  const top = target(17, 540, 700);
  target(16, 540, 700);
  touches.cancelAll();
  press(540, 700);
  expect(my.lockFish).toBe(top);
});

test('the scatter card fires three bullets at once, for three times the price', () => {
  const { my, sentMessages, press } = openTable({ coins: 7000 });
  my.cannon.setSkill(GOODS_TYPE_SCATTER, true);
  press();
  // Shorter than the 0.2 second pause, so just one fan is out: 7000 - 3 × 1000 = 4000.
  stepFor(0.1);
  const fans = sentMessages('UserFire');
  expect(fans.map(({ bulletID, angle, bulletMultiple }) => [bulletID, angle, bulletMultiple])).toEqual([
    [1, 30, 1000],
    [2, 0.001, 1000],
    [3, -30, 1000],
  ]);
  expect(my.score).toBe(4000);
  // The last 1000 coins pay for three bullets of 300 each. Only then does the card end.
  stepFor(0.3);
  expect([my.score, my.cannon.isBoosted]).toEqual([1000, true]);
  stepFor(0.3);
  expect([my.score, my.cannon.isBoosted]).toEqual([100, false]);
  expect(showTips).toHaveBeenCalledWith('当前金币不够发射多颗子弹，请等技能冷却后再发！');
});

test('a scatter card that begins with few coins lowers the multiple, and the finger goes on firing', () => {
  const { my, sentMessages, press } = openTable({ coins: 2500 });
  press();
  sentMessages('UserFire');
  my.cannon.setSkill(GOODS_TYPE_SCATTER, true);
  stepFor(0.5);
  // The first shot leaves 1500 coins, which pay for one fan of 3 × 500. With nothing left, the
  // multiple falls to 100.
  expect(sentMessages('UserFire').map(({ bulletMultiple }) => bulletMultiple)).toEqual([500, 500, 500]);
  expect(my.cur_zi_dan_cost).toBe(100);
});

test('no scatter card is used while the coins do not pay for three bullets', () => {
  const { my, room, sentMessages } = openTable({ coins: 299 });
  GoodsInfoDataCache.setGoodsInfoByID(GOODS_TYPE_SCATTER, 1, false);
  const card = room.skills.cards.find(({ goodsID }) => goodsID === GOODS_TYPE_SCATTER)!;
  // Three bullets at the multiple of 100 cost 300. With 299 coins, both automatic use and the
  // single use are refused.
  const used = [299, 300].map((coins) => {
    my.updateScore(coins);
    card.switchAuto(true);
    card.use();
    return [sentMessages('UseSkill').length, card.isAuto];
  });
  expect(used).toEqual([
    [0, false],
    [1, true],
  ]);
});

test('at most fifty own bullets fly at once, and they bounce within the screen until they hit', () => {
  const { my, room, sentMessages, target } = openTable({ coins: 1_000_000 });
  // No time passes between these calls, so the pause between shots doesn't limit them. Fifty shots
  // of 1000 are paid, the other ten cost nothing, and the tip appears once.
  for (let shot = 0; shot < 60; shot++) my.fire(null, true);
  expect(sentMessages('UserFire')).toHaveLength(50);
  expect(my.score).toBe(950_000);
  expect(showTips).toHaveBeenCalledExactlyOnceWith('当前子弹数量过多，请稍后发炮');
  for (let seconds = 0; seconds < 30; seconds += 0.5) {
    stepFor(0.5);
    expect(room.bulletLayer.children.filter(({ y }) => y < 0 || y > view.height)).toEqual([]);
  }
  // After 30 seconds without a target all fifty still fly, so there is no room for another. Hits
  // must free places first.
  my.fire(null, true);
  expect(sentMessages('UserFire')).toEqual([]);
  target(12, 540, 1000);
  stepFor(3);
  my.fire(null, true);
  expect(sentMessages('UserFire')).toHaveLength(1);
});

test('the own seat uses only cannons that are unlocked, lent or on trial', () => {
  // Must come before the table opens, because the cannon looks up its trial when it is built.
  // Level 5 gives option 6.
  VipExperienceFortManager.setVipExperienceFortList([
    { userID: OWN_CHAIR, VipExperienceFortLevel: 5, VipExperienceFortTime: 1 },
  ]);
  const { sentMessages } = openTable();
  const sent = () => sentMessages('UserFort').map(({ fortOption }) => fortOption);
  // The countdown reaches 0 here, which still counts as valid. The next second makes it -1, and
  // the cannon reports option 1.
  stepFor(1);
  expect(sent()).toEqual([]);
  stepFor(1);
  expect(sent()).toEqual([1]);

  // The server has stored the ice cannon.
  const record = () => FishInfo.setUserFortInfo({ fortOption: 12, fortLevel: 1, chairID: OWN_CHAIR });
  record();
  expect(sent()).toEqual([1]);
  // Option 12 is the fourth lent cannon: 12 - 8 - 1 = index 3. It needs both a count and time
  // left, otherwise the seat answers the record with option 1.
  const [, , , ice] = LENT_CANNONS;
  GoodsInfoDataCache.setGoodsInfoByID(ice!, 1);
  GoodsInfoDataCache.getGoodsInfoList()[ice!]!.useTime = 60;
  record();
  expect(sent()).toEqual([]);
  // Losing the goods is enough to give the cannon back, without a new record from the server.
  GoodsInfoDataCache.setGoodsInfoByID(ice!, 0);
  expect(sent()).toEqual([1]);
});

test.each([20, 33, 60])('at %i frames per second, a plane fires five times per second', (frames) => {
  const { sentMessages, press } = openTable();
  press();
  sentMessages('UserFire');
  // At 33 frames a pause ends after 7 frames, or 0.212 seconds. Unless the excess shortened the
  // next pause, ten seconds would give about 47 shots.
  stepFor(10, 1 / frames);
  expect(sentMessages('UserFire').length).toBeGreaterThanOrEqual(49);
});

test("other players' shots are shown one per frame, fans at once, and are not reported", () => {
  const { room, sentMessages } = openTable();
  let bulletID = 0;
  const shoot = (shots: number) => {
    for (; shots > 0; shots--)
      FishInfo.setUserFireInfo({
        bulletKind: 1,
        bulletID: ++bulletID,
        angle: 400,
        bulletMultiple: 500,
        userGoodsInfo: [{ goodsID: 1001, goodsCount: 7000 }],
        lockFishID: -1,
        chairID: 1,
      });
  };
  const bullets = room.bulletLayer.children;
  shoot(2);
  stepFor(1 / 60);
  // 400 degrees clockwise is the same as 40, and the node's angle counts the other way.
  expect(bullets.map(({ angle }) => angle)).toEqual([expect.closeTo(-40)]);
  stepFor(1 / 60);
  expect(bullets).toHaveLength(2);
  const { cannon, score } = room.players[1]!;
  // The message contains the coins that are left after the shot.
  expect(score).toBe(7000);
  cannon.setSkill(GOODS_TYPE_SCATTER, true);
  // Two shots are not yet a fan, so they wait. The third completes it, and all three appear in one
  // frame.
  shoot(2);
  stepFor(0.1);
  expect(bullets).toHaveLength(2);
  shoot(1);
  stepFor(1 / 60);
  expect(bullets).toHaveLength(5);
  // Shots that a slow network delays a little are shown. Old ones, from while the page was hidden, are not.
  shoot(12);
  stepFor(0.1);
  expect(bullets).toHaveLength(17);
  shoot(30);
  // One single frame of a whole second, as after a hidden page: the thirty waiting shots are
  // dropped.
  stepFor(1, 1);
  expect(bullets).toHaveLength(17);
  expect(sentMessages('UserFire')).toEqual([]);
});
