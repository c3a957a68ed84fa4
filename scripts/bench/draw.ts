import { autoDetectRenderer, Container, Sprite } from 'pixi.js';
import { director } from '~/engine/director';
import { Mirror } from '~/engine/render/mirror';
import { flock } from './flock';

// Runs in the browser: the same sprites moved and drawn, once as the game does it and once with PixiJS alone.

/** Small, so that the page waits for no graphics processor. */
const renderer = await autoDetectRenderer({ preference: 'webgl', width: 108, height: 192 });
const scene = flock();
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
await run(200, () => {
  director.step(1 / 60);
  mirror.update(1 / 60);
  renderer.render(mirror.stage);
});

/** The same objects in the same order, without our nodes behind them. */
function copyOf(original: Container): Container {
  const copy = original instanceof Sprite ? new Sprite(original.texture) : new Container();
  if (original instanceof Sprite && copy instanceof Sprite) copy.anchor.copyFrom(original.anchor);
  copy.position.copyFrom(original.position);
  copy.alpha = original.alpha;
  for (const child of original.children) copy.addChild(copyOf(child));
  return copy;
}

/** One way and back again; targets turn as well. */
function move(body: { x: number; y: number; angle: number; children: unknown[] }, index: number) {
  const direction = index % 2 ? 1 : -1;
  body.x += direction;
  body.y += 2 * direction;
  if (body.children.length) body.angle += direction;
}

const copy = copyOf(mirror.stage);
const copies = copy.children[0]!.children[0]!.children;

/** What the bench has the page do for a number of frames. */
export const rounds = {
  game: (frames: number) =>
    run(frames, (index) => {
      for (const node of scene.children) move(node, index);
      mirror.update(1 / 60);
      renderer.render(mirror.stage);
    }),
  bare: (frames: number) =>
    run(frames, (index) => {
      for (const object of copies) move(object, index);
      renderer.render(copy);
    }),
};
Object.assign(globalThis, { rounds });
