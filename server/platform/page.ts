import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

const PICTURES = join(import.meta.dirname, '../../src/resources/hall');

/** An image of the hall in a page, by its path without extension. */
export function image(path: string, style = '') {
  const png = join(PICTURES, `${path}.png`);
  // As in the game, a PNG replaces an SVG beside it.
  const [type, file] = existsSync(png) ? ['png', png] : ['svg+xml', join(PICTURES, `${path}.svg`)];
  return `<img alt="" src="data:image/${type};base64,${readFileSync(file, 'base64')}" style="${style}">`;
}

/**
 * A page for the game's web view or a browser. It is laid out for a width of 924 pixels, like the game's own letters,
 * and shrinks with its window.
 */
export const page = (title: string, content: string) => `<!doctype html>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>${title}</title>
<style>
  :root { --u: min(100vw / 924, 1px) }
  body { margin: 0 auto; max-width: 924px; background: #fff8e4; color: #5a2a10; font: calc(33 * var(--u))/1.6 sans-serif }
  main { padding: calc(12 * var(--u)) calc(40 * var(--u)) calc(40 * var(--u)) }
  h1, h2 { margin: 1em 0 .3em; padding-left: .45em; border-left: calc(10 * var(--u)) solid #f2303a; line-height: 1.1; font-size: calc(38 * var(--u)); color: #8e2606 }
  p { margin: .2em 0 }
  button { padding: .5em 2em; border: 0; border-radius: 2em; font: inherit; font-weight: bold; color: #fff; background: #109a48 }
  .banner { position: relative; height: calc(243 * var(--u)); font-weight: bold; color: #fff }
  .banner img { position: absolute; height: auto }
  .banner p { position: absolute; left: 4%; margin: 0 }
  .banner .headline { top: 40%; font-size: calc(80 * var(--u)); line-height: 1.2; color: #ffd23e; -webkit-text-stroke: calc(10 * var(--u)) #7a3203; paint-order: stroke fill }
  .gifts { display: flex; justify-content: space-around; margin-top: .8em; padding: .6em; border-radius: calc(24 * var(--u)); background: #ffe7b0; text-align: center; font-size: calc(30 * var(--u)); font-weight: bold; color: #8e2606 }
  .gifts img { display: block; width: calc(110 * var(--u)); margin: 0 auto }
</style>
${content}
`;

/** A page with a title above the text. */
export const plainPage = (title: string, content: string) => page(title, `<main><h1>${title}</h1>${content}</main>`);
