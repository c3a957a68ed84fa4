import { autoDetectRenderer, Container, Graphics, Sprite, type WebGLRenderer } from 'pixi.js';
import { director } from '~/engine/director';
import type { Node } from '~/engine/node';
import { picturePack, tablePack } from '~/engine/packs';
import { Mirror, type View } from '~/engine/render/mirror';
import { browserPorts } from '~/engine/render/ports';
import { textures } from '~/engine/render/textures';
import { flock } from './flock';
import { openTable, playTable } from './table';

// Runs in the browser: moves and draws the same sprites, once as the game does it and once with PixiJS alone.

/** The canvas is small, so that the page never waits for the graphics processor. */
const renderer = await autoDetectRenderer({ preference: 'webgl', width: 108, height: 192 });
textures.renderer = renderer as WebGLRenderer;

/**
 * Opens the scene that the address names. `serve` runs in each frame before the measurement, and `flying` returns the
 * nodes that move during it.
 */
async function open(): Promise<{ serve(dt: number): void; flying(): Node[] }> {
  await Promise.all([picturePack.load(), tablePack.load()]);
  if (location.search !== '?table') {
    const scene = flock();
    return { serve() {}, flying: () => scene.children };
  }
  browserPorts();
  const room = await openTable();
  const layers = [room.fishLayer, room.bulletLayer, room.coinLayer];
  return { serve: playTable(room), flying: () => layers.flatMap(({ children }) => children) };
}
const { serve, flying } = await open();
const mirror = new Mirror(director.stage);

/** Draws frames in `requestAnimationFrame`, since the browser counts only such calls as script. */
const run = (frames: number, draw: (index: number) => void) =>
  new Promise<void>((resolve) => {
    let index = 0;
    const next = () => {
      draw(index);
      if (++index < frames) requestAnimationFrame(next);
      else resolve();
    };
    requestAnimationFrame(next);
  });

const copies = new WeakMap<Container, Container>();
/** Creates an object of the same kind that belongs to no node of the game. */
function bareOf(original: Container): Container {
  if (original instanceof Sprite) return new Sprite();
  return original instanceof Graphics ? new Graphics(original.context) : new Container();
}
/** Returns the copy of an object, after updating it and all its children. */
function copyOf(original: Container): Container {
  const copy = copies.get(original) ?? bareOf(original);
  copies.set(original, copy);
  if (original instanceof Sprite && copy instanceof Sprite) {
    copy.texture = original.texture;
    copy.anchor.copyFrom(original.anchor);
  }
  copy.position.copyFrom(original.position);
  copy.scale.copyFrom(original.scale);
  copy.rotation = original.rotation;
  copy.alpha = original.alpha;
  copy.tint = original.tint;
  copy.blendMode = original.blendMode;
  copy.visible = original.visible;
  copy.renderable = original.renderable;
  const parts = original.children.map(copyOf);
  if (parts.length !== copy.children.length || parts.some((part, at) => part !== copy.children[at])) {
    copy.removeChildren();
    for (const part of parts) copy.addChild(part);
  }
  copy.mask = original.mask instanceof Container ? copies.get(original.mask)! : null;
  return copy;
}

// Runs until the pictures are loaded and the code is warm. Each copy is made right after its original, because the
// game's objects are scattered in memory, which alone can double the cost of drawing them.
await run(300, () => {
  serve(1 / 30);
  director.step(1 / 30);
  mirror.update(1 / 30);
  renderer.render(mirror.stage);
  renderer.render(copyOf(mirror.stage));
});

// From here on, the game stands still. Only particles still fly: this runs until their number no longer grows.
await run(200, () => {
  mirror.update(1 / 30);
  copyOf(mirror.stage);
});
const copy = copyOf(mirror.stage);

// The game's particles fly by themselves, so their copies have to be moved, too.
mirror.update(1 / 60);
const allIn = (top: Container): Container[] => [top, ...top.children.flatMap(allIn)];
const specks = allIn(mirror.stage).flatMap((original) => {
  const speck = copies.get(original)!;
  return original.x !== speck.x || original.y !== speck.y ? speck : [];
});
function drift(speck: Container, index: number) {
  const direction = index % 2 ? 1 : -1;
  speck.x += direction;
  speck.y += direction;
  speck.scale.set(1 + direction / 10);
  speck.alpha = 0.5 + direction / 10;
}

const nodes = flying().filter(({ active }) => active);
const objects = nodes.map(({ view }) => copies.get((view as View).display)!);

/** Moves something forth in one frame and back in the next. If it has children, it also turns. */
function move(body: { x: number; y: number; angle: number; children: unknown[] }, index: number) {
  const direction = index % 2 ? 1 : -1;
  body.x += direction;
  body.y += 2 * direction;
  if (body.children.length) body.angle += direction;
}

/** The two sides of the comparison, which `scripts/bench.ts` calls with a number of frames. */
export const rounds = {
  game: (frames: number) =>
    run(frames, (index) => {
      for (const node of nodes) move(node, index);
      mirror.update(1 / 60);
      renderer.render(mirror.stage);
    }),
  bare: (frames: number) =>
    run(frames, (index) => {
      for (const object of objects) move(object, index);
      for (const speck of specks) drift(speck, index);
      renderer.render(copy);
    }),
};
export const sprites = allIn(copy).filter((object) => object instanceof Sprite).length;
Object.assign(globalThis, { rounds, sprites });
