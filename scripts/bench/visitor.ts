import type { Page } from 'playwright-core';
import type { Plugin } from 'vite';

// Finds the way through the game's page, as a player would.

/** Lets the bench see which scene runs. */
export const expose: Plugin = {
  name: 'expose',
  transform: (code, id) => (id.endsWith('/src/engine/director.ts') ? `${code}\nglobalThis.director = director;` : null),
};

/** In the page: the running scene's name, once all that it shows has been painted. */
export const WHOLE = `() => {
  const scene = globalThis.director?.scene;
  const isPainted = (node) => !node.active ||
    (!node.view?.isWaiting &&
      (node.view?.faces ?? []).every(({ component, key }) => !component?.path || key) && node.children.every(isPainted));
  return !document.getElementById('loading') && scene?.view && isPainted(scene) ? scene.name : '';
}`;
/** In the page: the topmost node with this text or name. */
export const FIND = `(text) => {
  const find = (node) => {
    if (!node.active) return null;
    for (const child of node.children.toReversed()) { const found = find(child); if (found) return found; }
    return node.name === text || node.components.some((one) => one.text === text) ? node : null;
  };
  return globalThis.director?.scene && find(director.scene);
}`;
/** In the page: presses the button that a node is part of, also below a popup that has opened by itself. */
const PRESS = `(node) => {
  const buttonOf = (node) => node.components.find((one) => one.clicks) ?? buttonOf(node.parent);
  tapped = performance.now();
  buttonOf(node).click();
}`;

/** Signs in with an account that every practice server has. */
export const signIn = (page: Page) =>
  page.evaluate("tapped = performance.now(); WebHttpHelper.requestAccountLogin('test', 'test1234')");

/** Waits for a button to be there and presses it. */
export async function press(page: Page, text: string) {
  const node = `(${FIND})(${JSON.stringify(text)})`;
  await page.waitForFunction(`Boolean(${node})`);
  // What has just opened is still busy.
  await page.waitForTimeout(1000);
  await page.evaluate(`(${PRESS})(${node})`);
}

export const closePopups = (page: Page) =>
  page.evaluate(
    `for (const node of director.scene.getChild('Canvas').children) if (node.pausesWhileHidden) node.destroy()`,
  );
