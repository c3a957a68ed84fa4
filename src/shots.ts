import { canvas, loadScene, prefabNames, preloadPrefab } from './common/tool/ui';
import { Component } from './engine/component';
import { Hall } from './hall/Hall';

/** Development only: shows a screen alone, filled with what its layout brings as a sample. */
async function show(name: string) {
  const prefab = await preloadPrefab(name);
  await loadScene(name);
  const screen = canvas()?.getComponent(Component);
  if (screen) prefab?.sample?.(screen);
}

await Hall.init();
Object.assign(globalThis, { shots: { show, names: prefabNames() } });
