/*
 * Changes the size of the window and checks what follows from the height of the view: where
 * targets are, where a shot ends and where another player's plane is shown. The view is shared, so
 * it is set back after each test. The last test loads the program anew and catches reads of the
 * height during loading.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { kindOf } from '~/common/define/targets';
import { director } from '~/engine/director';
import { fitView, free, view } from '~/engine/view';
import { edgeAhead } from '~/game/fire/flight';
import { FishManager } from '~/game/world/FishManager';
import { FishPathManager } from '~/game/world/FishPathManager';
import { openTable } from './help/openTable';

function openWindow(width: number, height: number) {
  Object.assign(free, { width, height });
  fitView();
  return view.height;
}
afterEach(() => {
  openWindow(1080, 1920);
});

test('the screen is as high as the window, within limits', () => {
  const heights = [
    [360, 640],
    [1280, 720],
    [390, 844],
    [360, 1200],
  ].map(([width, height]) => openWindow(width!, height!));
  // The width is scaled to 1080: 844 * 1080 / 390 is about 2337. The flat window is raised to
  // 1920, and 3600 is cut to 2400.
  expect(heights).toEqual([1920, 1920, 2337, 2400]);
});

test('on every screen, a target is at the same share of the height, and a shot flies to the edge', () => {
  const seen = [640, 800].map((height) => {
    openWindow(360, height);
    const { room } = openTable();
    const curve = FishPathManager.createCurve('top', { type: 3, width: 100, height: 100, path: 1, groupIndex: 0 });
    const targets = [undefined, curve].map((way) => FishManager.createSpecificFish(room, kindOf(3), 1004, 300, 1, way));
    for (const [index, target] of targets.entries()) target.enter(index + 1);
    director.step(2);
    const { y } = edgeAhead({ x: 540, y: 150 }, { x: 541, y: 1000 })!;
    // A plane of somebody with a higher screen.
    FishInfo.setBackMoveBullet({ chairId: 1, x: 600, y: 2100 });
    director.step(1);
    return {
      targets: targets.map((target) => Math.round((1000 * target.y) / view.height)),
      edge: y / view.height,
      plane: view.height - room.players[1]!.cannon.y,
    };
  });
  const { targets } = seen[0]!;
  expect(targets).not.toContain(0);
  // The heights are 1920 and 2400. A plane at 2100 is 300 below the upper edge of the higher
  // screen; on the lower one it is held at 280 below.
  expect(seen).toEqual([
    { targets, edge: 1, plane: 280 },
    { targets, edge: 1, plane: 300 },
  ]);
});

test('no module reads the height while it loads: it changes with each scene', async () => {
  // Modules loaded by the imports above would not run again, so their reads would go unnoticed.
  vi.resetModules();
  const { view } = await import('~/engine/view');
  const { height } = view;
  const readers: string[] = [];
  const get = () => {
    // The first line is the error itself, the second one this function.
    readers.push(new Error().stack!.split('\n')[2]!.trim());
    return height;
  };
  Object.defineProperty(view, 'height', { get });
  await import('~/app/program');
  expect(readers).toEqual([]);
});
