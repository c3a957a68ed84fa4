/*
 * Runs real targets through a room and checks their flight, formations, hits, freezes and deaths
 * by advancing time and then reading positions, layers and lists. Targets enter the room through
 * the helpers or a group or formation manager, stepping moves them along their routes, and hits or
 * kills change them in between. What the room is asked to do outwardly, such as shaking the screen
 * or reporting struck targets, is compared through `calls`. The room and `calls` are replaced
 * before each test, whereas the id counter, the settings and the sound player are shared by the
 * whole module.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { fishShadow } from '~/app/outside/fishShadow';
import { FishType, kindOf, WeaponKind } from '~/common/define/targets';
import { settings } from '~/config/settings';
import { colliders } from '~/engine/colliders';
import { Node } from '~/engine/node';
import { pictureOf } from '~/engine/resources';
import { SilentPlayer, speaker } from '~/engine/sound';
import { Label } from '~/engine/widgets/label';
import { Sprite } from '~/engine/widgets/sprite';
import { openRoom } from '../../../test/help/openRoom';
import { stepFor } from '../../../test/help/stepFor';
import { checkFishValid } from '../fire/targets';
import { FishGroupManager } from './FishGroupManager';
import { FishManager } from './FishManager';
import { FishMatrixManager } from './FishMatrixManager';
import { FishPathManager } from './FishPathManager';
import type { fish } from './fish';
import { fishTypes, isHaveFishClient, targetPicture } from './fishTypes';
import { BULLET_GROUP, FISH_GROUP, PhysicsBody } from './PhysicsBody';

FishPathManager.init();
/**
 * The helpers read `room` when they are called, so reassigning it gives them the new room without
 * passing it around.
 */
let { room, calls } = openRoom();
beforeEach(() => {
  ({ room, calls } = openRoom());
});

/** Two routes: straight across from the left, and down the middle. */
const [ACROSS, DOWN] = [1004, 1012];
/**
 * It isn't reset between tests, so no two targets made by `spawn` share an id.
 */
let lastId = 0;
/** Creates a target of a local type, which flies down the middle by default. */
function spawn(type: number, { path = DOWN, speed = 200, multiple = 10 } = {}): fish {
  const target = FishManager.createSpecificFish(room, kindOf(type), path, speed, multiple);
  target.enter(++lastId);
  return target;
}
/** The same, after it has reached the screen. */
function inSight(type: number, options = {}) {
  const target = spawn(type, options);
  // At the default speed of 200, four seconds cover 800 units of the route. Hits need this,
  // because `setInAttack` ignores targets outside the screen.
  stepFor(4);
  return target;
}
const labels = (layer: Node) => layer.getComponentsInChildren(Label).map(({ text }) => text);

it('all types are known and have pictures', () => {
  const known = [1, 38, 42, 100, 104, 112, 116].map(isHaveFishClient);
  const unknown = [0, 39, 41, 105, 111].map(isHaveFishClient);
  // The sets reduce each list to its distinct answers. A single wrong answer would add a third
  // element and fail the comparison.
  expect([...new Set(known), ...new Set(unknown)]).toEqual([true, false]);
  expect(fishTypes.filter((type) => !pictureOf(targetPicture(type)))).toEqual([]);
  expect(FishManager.getCurrentSceneBullet(150, 450)).toEqual([200, 300, 400]);
  expect(FishManager.getCurrentSceneBullet(1000, 1000000)).toHaveLength(28);
  // Without an upper bound the result is empty, not every level from 100 upwards.
  expect(FishManager.getCurrentSceneBullet(100)).toEqual([]);
});

describe('flight', () => {
  it('follows its route, turns with it, and is removed at its end', () => {
    const target = spawn(11, { path: ACROSS, speed: 300 });
    const glider = spawn(11, { path: 3001 });
    const meteor = spawn(FishType.FISH_METEOR, { path: ACROSS });
    // The constructor already places a target, so its start can be checked before any time passes.
    expect([target.x, target.y, room.fishData]).toEqual([-750, 540, [target, glider, meteor]]);
    stepFor(1);
    expect(target.x).toBeCloseTo(-450);
    expect([target.angle, glider.angle, meteor.angle]).toEqual([90, 0, 0]);
    // Five seconds at 300 take the first target 1500 units, from -750 to 750, where its route is
    // over and `update` removes it.
    stepFor(4);
    expect([target.isValid, room.fishData.includes(target)]).toEqual([false, false]);
  });

  it('the members of a group follow their leader', () => {
    const group = FishGroupManager.createFishGroup(room, 4, 0, ACROSS, 200, 2);
    for (const [index, target] of group.entries()) target.enter(index);
    // Members start one after another, so all must be under way before distances count. After 5 s
    // the leader has flown 1000 units, and the others have waited 1, 1.5 and 2 s, which at speed
    // 200 makes 200, 300 and 400.
    stepFor(5);
    const [leader, ...others] = group.map(({ x }) => x);
    expect(others.map((x) => Math.round(leader! - x))).toEqual([200, 300, 400]);
  });

  it("the distances in slow groups depend on the targets' size, in a file or a flock", () => {
    const file = FishGroupManager.createFishLineGroup(room, 3, 0, ACROSS, 2);
    const flock = FishGroupManager.createFishRandGroup(room, 20, 0, ACROSS, 2);
    for (const target of [...file, ...flock]) target.enter(0);
    // The flock is asked for 20 members and has 16. The second one starts 25 behind and 25 above
    // the route's start.
    expect([flock.length, flock[1]!.x, flock[1]!.y]).toEqual([16, -750 - 25, 540 + 25]);
    stepFor(10);
    // About 0.926 + 2 = 2.926. Times 20 this is a distance of 58.5 between the second and third,
    // and 88.5 behind the leader, whose gap is longer by 1.5.
    const gap = (20 * 25 * 2) / 1080 + 2;
    const [leader, second, third] = file.map(({ x }) => x);
    expect(leader! - second!).toBeCloseTo(20 * (gap + 1.5));
    expect(second! - third!).toBeCloseTo(20 * gap);
  });

  it('can have a shadow, which is removed with it', () => {
    const target = inSight(11);
    const shadow = room.fishLayer.addChild(new fishShadow(target), -1);
    stepFor(0.1);
    expect(shadow.y).toBeCloseTo(target.y - 50, 0);
    // `killFish` takes the target out of play but leaves its node for the explosion. The shadow
    // must be gone long before the two seconds this may last.
    target.killFish(true, 1, 10);
    stepFor(0.1);
    expect(shadow.isValid).toBe(false);
  });

  it('announces a special target once, when it comes near', () => {
    spawn(FishType.FISH_WORLDBOSS);
    spawn(12);
    // The first check comes after one second of flight, so nothing can be announced yet. Later
    // checks follow every second until the target is less than 200 above the screen, and then stop
    // for good. Type 12 is never checked.
    stepFor(0.9);
    expect(calls).toEqual([]);
    stepFor(8);
    expect(calls).toEqual([['appears', FishType.FISH_WORLDBOSS]]);
  });

  it('leaves the sky for a formation', () => {
    const target = inSight(5);
    // It leaves `fishData` at once, while its node flies on for 0.8 s and is destroyed after that.
    target.quickGoOut();
    expect([room.fishData, target.isFishValid()]).toEqual([[], false]);
    stepFor(0.9);
    expect(target.isValid).toBe(false);
  });
});

describe('formations', () => {
  /** From the middle to the upper edge of a phone with 390 × 844 pixels. */
  const TOP = ((844 / 390) * 1080) / 2;
  // More entries than the largest formation has places (48), so each case also shows that surplus
  // entries are dropped. The ids equal the indexes.
  const entries = Array.from({ length: 60 }, (_, i) => ({ fishID: i, fishKind: 7, multiple: 2 }));

  it.each([
    [101, 8],
    [102, 34],
    [103, 18],
    [104, 48],
    [105, 26],
    [106, 11],
    [107, 21],
    [108, 8],
    [109, 7],
    [250, 7],
  ])('number %i has %i places and crosses a tall screen, and no plane appears or ends in sight', (kind, count) => {
    FishMatrixManager.createFishMatrix(room, kind, entries);
    // A copy, because `fishData` shrinks as targets leave, and their last positions are still
    // needed at the end.
    const targets = [...room.fishData];
    expect(targets.map(({ _fishID }) => _fishID)).toEqual(entries.slice(0, count).map(({ fishID }) => fishID));
    // `TOP` is about 1168.6. No plane's lower edge may start below it, or it would pop up in view.
    expect(targets.filter(({ y, height }) => y - height / 2 < TOP)).toEqual([]);
    const seen = new Set<fish>();
    for (let second = 0; second < 48; second++) {
      stepFor(1, 0.1);
      for (const target of targets) if (target.isFishValid()) seen.add(target);
    }
    expect([seen.size, room.fishData, room.fishLayer.children]).toEqual([count, [], []]);
    // The destroyed targets keep their last position: each upper edge must have passed the lower
    // end of the screen at -1168.6.
    expect(targets.filter(({ y, height }) => y + height / 2 > -TOP)).toEqual([]);
  });

  it('hurries until its first planes can be hit, and keeps its shape', () => {
    FishMatrixManager.createFishMatrix(room, 101, entries);
    // Heights are taken relative to the first target, so the common descent cancels out and only
    // the shape remains.
    const shape = () => room.fishData.map(({ y }) => Math.round(y - room.fishData[0]!.y));
    const before = shape();
    stepFor(1.3, 0.1);
    expect(room.fishData.filter(checkFishValid)).toHaveLength(2);
    expect(shape()).toEqual(before);
  });

  it('gives each entry the place with its index, and hides some while a store reviews the app', () => {
    const fill = (kind: number) => {
      FishMatrixManager.createFishMatrix(room, kind, entries);
      // `splice(0)` also empties the list, so the next formation is counted from zero.
      return room.fishData.splice(0).map(({ x, y }) => ({ x, y }));
    };
    expect(fill(102)[17]).toEqual({ x: 440, y: 180 + 850 + 960 + 560 });
    // The settings outlive the room, so the value is set back at the end for later tests. Of these
    // four formations only 106 is still filled.
    settings.OnlineConfig_review = 'on';
    expect([105, 106, 107, 108].map((kind) => fill(kind).length)).toEqual([0, 11, 0, 0]);
    settings.OnlineConfig_review = 'off';
  });
});

describe('hits', () => {
  it('flash for a moment, and only the own seat sees the level and gets a spark', () => {
    const target = inSight(21, { multiple: 50 });
    target.setInAttack({ myFire: true }, true);
    // A hit only sets timers. The colour and the badge change in the next `update`, so a frame has
    // to pass.
    stepFor(1 / 60);
    expect([target.color, labels(room.fishLayer), room.coinLayer.children.length]).toEqual([0xff8383, ['Lv.50'], 1]);
    // About 0.033 s of the 0.05 s flash are left here. A second hit doesn't extend it, so 0.06 s
    // later the target is white again.
    target.setInAttack({ myFire: true }, true);
    stepFor(0.06);
    expect(target.color).toBe(0xffffff);
    // A hit from another seat flashes too, but sets the badge's time to zero. The badge is hidden,
    // not removed, and is used again for the next own hit.
    target.setInAttack({ myFire: false });
    stepFor(1 / 60);
    expect(target.color).toBe(0xff8383);
    const badge = room.fishLayer.children.find((child) => child !== target)!;
    expect(badge.active).toBe(false);
    stepFor(1);
    expect(room.coinLayer.children).toEqual([]);
  });

  it('have no effect on a target outside the screen', () => {
    const target = spawn(21);
    target.setInAttack({ myFire: true }, true);
    expect([target.color, room.coinLayer.children]).toEqual([0xffffff, []]);
  });

  it('are reported to the bullet while the target lives', () => {
    colliders.meet(BULLET_GROUP, FISH_GROUP);
    const met: Node[] = [];
    const target = inSight(21);
    const bullet = Object.assign(new Node('bullet').setSize(30, 70), {
      onCollisionEnter: (one: Node) => met.push(one),
    });
    bullet.addComponent(new PhysicsBody(bullet, BULLET_GROUP)).createBoxCollider();
    // The bullet is taken out for a frame first, so that the second shot begins a new contact. The
    // position is read anew because the target flies on.
    const shoot = () => {
      bullet.removeFromParent();
      stepFor(1 / 60);
      room.fishLayer.addChild(bullet.setPosition(target.x, target.y));
      stepFor(1 / 60);
    };
    shoot();
    expect(met).toEqual([target]);
    // The node is still there for its explosion, but its collider is off.
    target.killFish(true, 1, 20);
    shoot();
    expect(met).toHaveLength(1);
  });
});

it('a frozen target stands still, also while it waits for its start, and the last freeze counts', () => {
  const target = inSight(5);
  const [, member] = FishGroupManager.createFishGroup(room, 2, 0, ACROSS, 200, 2);
  // The second member waits one second before it starts. The leader is skipped and never enters
  // the room.
  member!.enter(99);
  stepFor(0.5);
  const { y } = target;
  target.frozen(10);
  member!.frozen(3);
  stepFor(2);
  // This replaces the 8 s still left of the first freeze. 2.9 s later 0.1 s remains, and the next
  // half second ends it.
  target.frozen(3);
  stepFor(2.9);
  expect([target.y, target._isFrozen, target.isFishValid()]).toEqual([y, true, true]);
  stepFor(0.5);
  expect(target.y).toBeLessThan(y);
  // Before the freeze 0.5 s of its wait had passed, since then 2.4 s.
  expect(member!.x).toBeCloseTo(-750 + 200 * 1.9, -1);
  const before = member!.x;
  member!.frozen(3);
  // 3 s go to the freeze and 2 s to flight, which at speed 200 is 400 units. The precision of -1
  // tolerates differences below 5 units.
  stepFor(5, 5);
  expect(member!.x).toBeCloseTo(before + 200 * 2, -1);
});

/** The sounds played meanwhile. */
function sounds(act: () => void): string[] {
  const played: string[] = [];
  // Only sounds played during `act` itself are recorded. That is enough for deaths, as `killFish`
  // starts their sounds before it returns.
  speaker.player = Object.assign(new SilentPlayer(), { play: (path: string) => played.push(path) });
  act();
  speaker.player = new SilentPlayer();
  return played;
}

describe('deaths', () => {
  it('end within two seconds for all types', () => {
    const targets = fishTypes.map((type) => spawn(type));
    stepFor(4);
    for (const target of targets) target.killFish(false, 2, kindOf(target._fishType), 100);
    expect(room.fishData).toEqual([]);
    // Bombs ignore the end of their explosion and go only when the two-second limit is reached, so
    // the wait is just above it.
    stepFor(2.05);
    expect(targets.filter(({ isValid }) => isValid)).toEqual([]);
  });

  it.each([
    [5, 300, 'effectAnim', 'little_dead', 'win_little'],
    [12, 300, 'effectAnim2', 'middle_dead', 'win_middle'],
    [17, 300, 'bingoAnim', 'big_dead', 'win_big'],
    [20, 300, 'bingoAnim', 'big_dead', 'win_big'],
    [28, 300, 'bingoAnim', 'boss_dead', 'win_boss'],
    [WeaponKind.phoenix, 300, 'effectAnim'],
    [20, 0, undefined, 'big_dead'],
  ] as const)('of kind %i for %i coins show and play the right effects', (kind, score, layer, ...names) => {
    // The target is of type 9 each time, but the kind in the message decides the effects. Kinds
    // aren't local types: 17 is praised in `bingoAnim`, which needs a local type above 17. Weapons
    // return before any sound, and without coins there is neither a reward nor a winning sound.
    const played = sounds(() => inSight(9).killFish(true, 1, kind, score));
    const shown = (['effectAnim', 'effectAnim2', 'bingoAnim'] as const).filter((name) => room[name].children.length);
    expect([shown, played]).toEqual([layer ? [layer] : [], names.map((name) => `audio/${name}`)]);
    if (layer) expect(labels(room[layer])).toContain('300');
    const shownPictures = room.bingoAnim.getComponentsInChildren(Sprite).map(({ path }) => path);
    expect(shownPictures.filter((path) => !pictureOf(path))).toEqual([]);
    // Small rewards return before the shake, so only the two layers for larger ones cause it.
    expect(calls).toEqual(layer === 'effectAnim2' || layer === 'bingoAnim' ? [['shake']] : []);
  });

  it("of other seats' targets don't shake the screen, have a distant sound, and show a small number", () => {
    const played = sounds(() => inSight(9).killFish(false, 2, 20, 300));
    expect([played, labels(room.effectAnim), calls]).toEqual([['audio/far_big_dead'], ['+300'], []]);
  });

  it('have the same sound when a bomb causes them, up to the largest boss', () => {
    // Without a kind the target's own type selects the sound, and the score is 0, so no winning
    // sound follows.
    const die = (type: number) => sounds(() => inSight(type).killFish(true, 1));
    expect([die(9), die(FishType.FISH_FENGHUANG)]).toEqual([['audio/little_dead'], ['audio/boss_dead']]);
  });

  const LIGHTNING = kindOf(FishType.FISH_ZHADAN);
  it('of the small bomb hit the small visible targets, and their ids are reported', () => {
    // Three of these must be spared: one is already frozen, one isn't small, and one at speed 1
    // has moved only 4 units when the bomb goes off, so it is still outside the screen.
    const [small, frozen, large, far] = [spawn(3), spawn(4), spawn(20), spawn(5, { speed: 1 })];
    const bomb = inSight(FishType.FISH_ZHADAN);
    frozen.frozen(5);
    bomb.killFish(true, 1, LIGHTNING, 500);
    expect(calls).toEqual([['struck', [small._fishID], 1]]);
    expect([small, large, far].map((one) => one._isFrozen)).toEqual([true, false, false]);
    // The explosion's end doesn't remove a bomb, since its lightning hangs on its node and would
    // vanish with it.
    stepFor(1.5);
    expect(bomb.isValid).toBe(true);
  });

  it('of others’ bombs are reported for robots only, and a bomb killed by another one has no effect', () => {
    spawn(3);
    const bombs = [inSight(FishType.FISH_ZHADAN), spawn(FishType.FISH_ZHADAN), spawn(FishType.FISH_ZHADAN)];
    bombs[0]!.killFish(false, 2, LIGHTNING);
    expect(calls).toEqual([]);
    // Without a kind `triggerBomb` isn't called. The small target in the list is frozen by the
    // first bomb, whose strike worked but wasn't reported.
    bombs[2]!.killFish(true, 1);
    expect(room.fishData.map((one) => one._isFrozen)).toEqual([true, false]);
    room.players[2]!.userInfo.isRobot = true;
    spawn(3);
    // This brings the new small target and the remaining bomb into view. The strike is now
    // reported, in one call however many it hits, because chair 2 is a robot.
    stepFor(4);
    bombs[1]!.killFish(false, 2, LIGHTNING);
    expect(calls).toHaveLength(1);
  });
});
