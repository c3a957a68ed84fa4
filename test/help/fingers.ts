import type { Page } from 'playwright-core';

interface Place {
  x: number;
  y: number;
}

/** In the page: the middle of the topmost thing that shows a text or a picture, or has it for a name. */
const FIND = `async (text) => {
  const { Component } = await import('/src/engine/component.ts');
  const { director } = await import('/src/engine/director.ts');
  const { view } = await import('/src/engine/view.ts');
  const things = director.stage.getComponentsInChildren(Component);
  const found = things.findLast(({ node, text: words, path }) => node.isLive && [words, path, node.name].includes(text));
  if (!found) return null;
  const box = found.node.worldBox();
  const canvas = document.querySelector('canvas').getBoundingClientRect();
  const scale = canvas.width / view.width;
  return { x: canvas.left + (box.x + box.width / 2) * scale, y: canvas.bottom - (box.y + box.height / 2) * scale };
}`;

/** Where on the page the game shows it right now. */
export const find = (page: Page, text: string) => page.evaluate<Place | null>(`(${FIND})(${JSON.stringify(text)})`);

/** Milliseconds in which a text has to come, also on a busy machine. */
const PATIENCE = 60_000;

/** Waits until it is there and has come to rest. */
export async function read(page: Page, text: string): Promise<Place> {
  const end = Date.now() + PATIENCE;
  for (let last: Place | null = null; Date.now() < end; await page.waitForTimeout(100)) {
    const place = await find(page, text);
    if (place && place.x === last?.x && place.y === last.y) return place;
    last = place;
  }
  throw new Error(`the game never showed "${text}"`);
}

/** Taps one after the other, each as soon as it is there. */
export async function tap(page: Page, ...texts: string[]) {
  for (const text of texts) {
    const { x, y } = await read(page, text);
    await page.touchscreen.tap(x, y);
  }
}
