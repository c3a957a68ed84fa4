import { autoDetectRenderer, Container, Graphics, Sprite } from 'pixi.js';
import { director } from '~/engine/director';
import type { Node } from '~/engine/node';
import { Mirror, View } from '~/engine/render/mirror';
import { browserPorts } from '~/engine/render/ports';
import { flock } from './flock';
import { openTable, playTable } from './table';

// Runs in the browser: the same sprites moved and drawn, once as the game does it and once with PixiJS alone.

/** Small, so that the page waits for no graphics processor. */
const renderer = await autoDetectRenderer({ preference: 'webgl', width: 108, height: 192 });

/** Opens what the address asks for. Gives what happens in each frame until it is measured, and what moves then. */
async function open(): Promise<{ serve(dt: number): void; flying(): Node[] }> {
  if (location.search !== '?table') {
    const scene = flock();
    return { serve() {}, flying: () => scene.children };
  }
  await browserPorts();
  const room = await openTable();
  const layers = [room.fishLayer, room.bulletLayer, room.coinLayer];
  return { serve: playTable(room), flying: () => layers.flatMap(({ children }) => children) };
}
const { serve, flying } = await open();
const mirror = new Mirror(director.stage);

/** Inside the frame's own call, which is what the browser counts as script. */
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

// Until the pictures are there and the code is warm.
await run(300, () => {
  serve(1 / 30);
  director.step(1 / 30);
  mirror.update(1 / 30);
  renderer.render(mirror.stage);
});

// The game stands still from here on; particles fly on, until there are as many as there will ever be.
await run(200, () => mirror.update(1 / 30));

const copies = new Map<Container, Container>();
/** The same objects in the same order, without our nodes behind them. */
function bareOf(original: Container): Container {
  if (original instanceof Sprite) return new Sprite(original.texture);
  return original instanceof Graphics ? new Graphics(original.context) : new Container();
}
function copyOf(original: Container): Container {
  const copy = bareOf(original);
  if (original instanceof Sprite && copy instanceof Sprite) copy.anchor.copyFrom(original.anchor);
  copy.position.copyFrom(original.position);
  copy.scale.copyFrom(original.scale);
  copy.rotation = original.rotation;
  copy.alpha = original.alpha;
  copy.tint = original.tint;
  copy.blendMode = original.blendMode;
  copy.visible = original.visible;
  for (const child of original.children) copy.addChild(copyOf(child));
  copies.set(original, copy);
  if (original.mask instanceof Container) copy.mask = copies.get(original.mask)!;
  return copy;
}
const copy = copyOf(mirror.stage);

// Particles fly by themselves, so the bare side has to move them too.
mirror.update(1 / 60);
const specks = [...copies]
  .filter(([original, { x, y }]) => original.x !== x || original.y !== y)
  .map(([, speck]) => speck);
function drift(speck: Container, index: number) {
  const direction = index % 2 ? 1 : -1;
  speck.x += direction;
  speck.y += direction;
  speck.scale.set(1 + direction / 10);
  speck.alpha = 0.5 + direction / 10;
}

/** The copy of what a node shows; nothing for one that is hidden. */
const copyFor = ({ view }: Node) => (view instanceof View ? copies.get(view.top) : undefined);
const nodes = flying().filter(copyFor);
const objects = nodes.map((node) => copyFor(node)!);

/** One way and back again; what carries something turns as well. */
function move(body: { x: number; y: number; angle: number; children: unknown[] }, index: number) {
  const direction = index % 2 ? 1 : -1;
  body.x += direction;
  body.y += 2 * direction;
  if (body.children.length) body.angle += direction;
}

/** What the bench has the page do for a number of frames. */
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
export const sprites = [...copies.values()].filter((object) => object instanceof Sprite).length;
Object.assign(globalThis, { rounds, sprites, specks });
