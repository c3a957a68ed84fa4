import type { Page } from 'playwright-core';
import type { Plugin } from 'vite';

// Uses the game's page like a player: finds buttons, presses them, and waits for what they open.

/** Makes the director global in a build, so that the scripts below can use it. */
export const exposeDirector: Plugin = {
  name: 'exposeDirector',
  transform: (code, id) => (id.endsWith('/src/engine/director.ts') ? `${code}\nglobalThis.director = director;` : null),
};

/** Runs in the page. Returns the running scene's name once everything in it is painted, before that an empty text. */
export const PAINTED_SCENE = `() => {
  const scene = globalThis.director?.scene;
  const isPainted = (node) => !node.active ||
    (!node.view?.isHidden &&
      (node.view?.faces ?? []).every(({ component, textureName }) => !component?.path || textureName) && node.children.every(isPainted));
  return !document.getElementById('loading') && scene?.view && isPainted(scene) ? scene.name : '';
}`;
/** Runs in the page. Returns the topmost node with this text or name. */
export const FIND_NODE = `(text) => {
  const find = (node) => {
    if (!node.active) return null;
    for (const child of node.children.toReversed()) { const found = find(child); if (found) return found; }
    return node.name === text || node.components.some((one) => one.text === text) ? node : null;
  };
  return globalThis.director?.scene && find(director.scene);
}`;
/** Runs in the page. Presses the button that a node is part of, even if a popup has opened over it by itself. */
const PRESS = `(node) => {
  const buttonOf = (node) => node.components.find((one) => one.clicks) ?? buttonOf(node.parent);
  pressedAt = performance.now();
  buttonOf(node).click();
}`;

/** Signs in with an account that every practice server has. */
export const signIn = (page: Page) =>
  page.evaluate("pressedAt = performance.now(); WebHttpHelper.requestAccountLogin('test', 'test1234')");

/** Waits for a button and presses it. */
export async function press(page: Page, text: string) {
  const node = `(${FIND_NODE})(${JSON.stringify(text)})`;
  await page.waitForFunction(`Boolean(${node})`);
  // A screen that has just opened is busy for a moment.
  await page.waitForTimeout(1000);
  await page.evaluate(`(${PRESS})(${node})`);
}

export const closePopups = (page: Page) =>
  page.evaluate(
    `for (const node of director.scene.getChild('Canvas').children) if (node.pausesWhileHidden) node.destroy()`,
  );
