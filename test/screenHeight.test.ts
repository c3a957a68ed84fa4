import { expect, test, vi } from 'vitest';

test('no module reads the height of the screen while it loads: it changes with each scene', async () => {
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
