import { canvas, loadScene, prefabNames, preloadPrefab } from './common/tool/ui';
import { Component } from './engine/component';
import { signInAsGuest } from './hall/visit';

/** Development only: shows a screen alone, filled with what its layout brings as a sample. */
async function show(name: string) {
  const prefab = await preloadPrefab(name);
  await loadScene(name);
  const screen = canvas()?.getComponent(Component);
  if (screen) prefab?.sample?.(screen);
}

await signInAsGuest();
Object.assign(globalThis, { shots: { show, names: prefabNames() } });
