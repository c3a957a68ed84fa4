/*
 * Plays the room's effects in simulated time and checks what they leave behind. beforeEach opens a
 * new room for each test; a test then adds effects to the room's layers, moves time on with
 * stepFor, and looks at children, positions, texts or counts. Coins and reward nodes are reused,
 * so some tests compare nodes with those of an earlier round.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { quanPingArmatureLayer } from '~/app/outside/quanPingArmatureLayer';
import { kindOf, TARGETS } from '~/common/define/targets';
import { clock } from '~/engine/clock';
import { bus } from '~/engine/events';
import { Node } from '~/engine/node';
import { pictureOf } from '~/engine/resources';
import { Label } from '~/engine/widgets/label';
import { Skeleton } from '~/engine/widgets/skeleton';
import { Sprite } from '~/engine/widgets/sprite';
import { openRoom } from '../../../test/help/openRoom';
import { stepFor } from '../../../test/help/stepFor';
import { animations } from '../animations';
import { DataCacheManager } from '../world/DataCacheManager';
import { FishManager } from '../world/FishManager';
import { FishPathManager } from '../world/FishPathManager';
import { showPlaneGroupCommingAnim, showSpecialFishCoinAnim } from './banners';
import { coinPool } from './CoinAnim';
import { CoinFlight, coinsFor } from './coinFlight';
import { createEffect } from './createEffect';
import { dropRedpacket } from './drops';
import frozenLayer from './FrozenLayer.prefab';
import { showSmallRewardAnim, showToastRewardAnim } from './RewardToast';

FishPathManager.init();
/**
 * This first room gives the variable its type; beforeEach replaces it before a test body runs.
 */
let { room } = openRoom();
beforeEach(() => {
  ({ room } = openRoom());
});

it('all animations use existing pictures, and move each part to valid positions', () => {
  const missing = new Set<string>();
  const lost = new Set<string>();
  const check = (node: Node, where: string) => {
    // Number.isFinite refuses NaN and infinity, so a division by zero in a movement shows up here,
    // for nested parts too.
    if (![node.x, node.y, node.scaleX, node.scaleY, node.angle, node.opacity].every(Number.isFinite)) lost.add(where);
    for (const child of node.children) check(child, where);
  };
  for (const [path, { clips }] of Object.entries(animations)) {
    const node = room.fishLayer.addChild(new Node(path));
    const skeleton = node.addComponent(new Skeleton(path));
    // Pictures are collected before a clip starts, so one that is set only while playing is not
    // covered.
    for (const { path: picture } of node.getComponentsInChildren(Sprite))
      if (picture && !pictureOf(picture)) missing.add(picture);
    for (const [name, { length }] of Object.entries(clips)) {
      let ends = 0;
      skeleton.onComplete = () => ends++;
      skeleton.setAnimation(0, name);
      // The pose is checked at every eighth of the clip: one of 1.6 seconds is looked at every 0.2
      // seconds. The last step reaches the end, where onComplete must have come exactly once.
      for (let frame = 0; frame < 8; frame++) {
        stepFor(length / 8, length / 8);
        check(node, `${path} ${name}`);
      }
      expect(ends, `${path} ${name}`).toBe(1);
    }
    node.destroy();
  }
  // Comparing the lists instead of their sizes makes a failure name the pictures and clips.
  expect([[...missing], [...lost]]).toEqual([[], []]);
});

describe('coins', () => {
  it('are as many as the multiple earns', () => {
    // The counts do not rise steadily: 9 gives 5, 9.5 gives 10 and 10 gives 6. A multiple of 0
    // gives no coins.
    const counts = [0, 3, 5, 9, 9.5, 10, 12, 20, 21].map(coinsFor);
    expect(counts).toEqual([0, 4, 4, 5, 10, 6, 6, 7, 8]);
  });

  it('burst out, fly to their seat and are reused, and disappear if the seat is empty', () => {
    // Indexed by chair: chair 1 has a goal, while chair 2 lies past the end and gives undefined,
    // like an empty seat.
    const goals = [undefined, { x: 0, y: -700 }];
    const landed: number[] = [];
    const flight = new CoinFlight(room.coinLayer, {
      goalOf: (chair) => goals[chair],
      onLanded: (chair) => landed.push(chair),
    });
    flight.gain(1, { x: 300, y: 300 }, 5, true);
    flight.gain(2, { x: 300, y: 300 }, 3, false);
    const coins = [...room.coinLayer.children];
    expect(coins).toHaveLength(8);
    // Of the 4 + 4 coins, those of chair 2 are gone by now. Nothing has landed yet, so they
    // vanished without calling onLanded.
    stepFor(0.7);
    expect(room.coinLayer.children).toHaveLength(4);
    expect(landed).toEqual([]);
    stepFor(0.6);
    expect(room.coinLayer.children).toEqual([]);
    expect(landed).toEqual([1, 1, 1, 1]);
    expect(coins).toContain(coinPool.take());
  });

  it('are more for the own seat, and grow with the win', () => {
    const flight = new CoinFlight(room.coinLayer, { goalOf: () => undefined, onLanded() {} });
    const counts = [5, 20, 100, 1000].map((multiple) => {
      // Earlier coins are still in the layer because no time passes, so only the difference
      // counts. The numbers stop growing at 32.
      const before = room.coinLayer.children.length;
      flight.gain(1, { x: 0, y: 0 }, multiple, true);
      return room.coinLayer.children.length - before;
    });
    expect(counts).toEqual([4, 13, 32, 32]);
  });
});

it('rewards stay on the screen, and their nodes are reused', () => {
  // A place far in a corner, so each reward has to move inwards. The toast moves by 250 times its
  // scale: at 0.7 that is 175, from 540 to 365 and from -960 to -785.
  const corner = { bSelf: true, score: 300, pos: { x: 540, y: -960 } };
  showToastRewardAnim({ ...corner, fishType: 13 }, room.effectAnim2);
  showToastRewardAnim({ ...corner, fishType: 14 }, room.effectAnim2);
  showSmallRewardAnim({ ...corner, fishType: 3 }, room.effectAnim);
  const shown = [...room.effectAnim2.children, ...room.effectAnim.children];
  expect(shown.map(({ x, y, scale }) => [x, y, scale])).toEqual([
    [365, -785, 0.7],
    [290, -710, 1],
    [390, -810, 1],
  ]);
  stepFor(1.5);
  expect([room.effectAnim.children, room.effectAnim2.children]).toEqual([[], []]);
  showSmallRewardAnim({ ...corner, fishType: 3 }, room.effectAnim);
  expect(room.effectAnim.children).toEqual([shown[2]]);
});

it('sparks grow with the multiple, and are particles in the first room', () => {
  const spark = (roomIndex: number, multiple: number) =>
    dropRedpacket(roomIndex, multiple, { x: 0, y: 0 }, { x: 9, y: 9 });
  // The borders belong to the smaller size: 5000 still gives 0.5, and 5001 gives 0.65.
  expect([5000, 5001, 100000, 100001].map((multiple) => spark(2, multiple).scale)).toEqual([0.5, 0.65, 0.65, 0.8]);
  expect([spark(2, 1), spark(1, 1)].map((node) => Boolean(node.getComponent(Sprite)))).toEqual([true, false]);
});

it('every kind of effect is shown and removes itself, including explosions all over the screen', () => {
  // `as const` keeps the literal types; without it, `kind` would be a plain number.
  for (const kind of [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13] as const) {
    const win = { score: 12345, multi: 20, fishType: 19, endPos: { x: 0, y: -700 } };
    room.effectAnim.addChild(createEffect(kind, win));
  }
  const texts = room.effectAnim.getComponentsInChildren(Label).map(({ text }) => text);
  // The same score appears in full and shortened, where 万 stands for ten thousand.
  expect(texts).toEqual(expect.arrayContaining(['+12345', '+1.23万', '+20倍', '赚翻了']));
  const ground = room.bingoAnim;
  const place = ground.x + ground.y;
  quanPingArmatureLayer(room.fishLayer, ground);
  stepFor(3);
  expect(room.fishLayer.children.length).toBeGreaterThan(3);
  stepFor(2);
  expect([room.effectAnim.children, room.fishLayer.children]).toEqual([[], []]);
  expect(ground.x + ground.y).toBeCloseTo(place);
});

it('only the largest targets burst into coins, and each banner removes itself', () => {
  // These five calls must leave three nodes, so some kinds add none. The values lie on both sides
  // of the borders.
  for (const kind of [25, 26, TARGETS.length - 1, TARGETS.length]) showSpecialFishCoinAnim(room.fishLayer, kind, true);
  showPlaneGroupCommingAnim(room.fishLayer);
  expect(room.fishLayer.children).toHaveLength(3);
  stepFor(3.1);
  expect(room.fishLayer.children).toEqual([]);
});

it('an hour of play leaves nothing in memory', () => {
  const flight = new CoinFlight(room.coinLayer, { goalOf: () => ({ x: 0, y: -700 }), onLanded() {} });
  // The sum starts at 1 for the node itself, then adds each child's whole subtree.
  const count = (node: Node): number => node.children.reduce((sum, child) => sum + count(child), 1);
  const before = [count(room.fishLayer.parent!), clock.size, bus.size];
  let id = 0;
  for (let second = 0; second < 3600; second++) {
    // The type runs through 0 to 30 again and again. `id` rises only after `enter` has received
    // it, so both calls get the same number.
    FishManager.createSpecificFish(room, id % 31, id, 200, 5).enter(id++);
    const target = room.fishData[Math.floor(room.fishData.length / 2)]!;
    target.setInAttack({ myFire: true }, true);
    if (second % 2) {
      flight.gain(1, target, 12, true);
      target.killFish(true, 1, kindOf(target._fishType), 100);
    }
    stepFor(1, 0.1);
  }
  // Loops over a copy, since a target that leaves may change the list during the loop.
  for (const target of [...room.fishData]) target.quickGoOut();
  stepFor(4);
  expect([count(room.fishLayer.parent!), clock.size, bus.size]).toEqual(before);
  DataCacheManager.clearDataCache();
});

it('frost counts down from a new number, but ends at the planned time', () => {
  const frost = frozenLayer.build();
  room.fishLayer.addChild(frost.node);
  const shown = () => frost.frozenLabel.text;
  frost.setData(5);
  stepFor(2.05);
  expect(shown()).toBe('3');
  // The new number shows only at the next full second: the label stays at 3, then becomes 7, which
  // is 8 - 1.
  frost.updateData(8);
  expect(shown()).toBe('3');
  stepFor(1.05);
  expect(shown()).toBe('7');
  // That makes 6.1 seconds since setData. The layer ends before 6.6, although a count from 8 begun
  // at 2.05 would last until about 10.
  stepFor(3);
  expect(frost.isValid).toBe(true);
  stepFor(0.5);
  expect(frost.isValid).toBe(false);
});
