/*
 * Tests the conversion of SVG pictures into parts for the engine's painter. A sample is converted
 * here, then painted in a real browser page beside the browser's own rendering, and the two sets
 * of pixels are compared. A second test converts the pictures of the resource folder and expects
 * an error that names what can't be converted.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import type { paintParts } from '~/engine/render/painting/vector';
import { convertPicture } from '../scripts/build/pictures';
import { openPage } from './help/browser';

const PICTURES = 'src/resources';

/** Uses all supported elements and attributes. */
const SVG = `<svg xmlns="http://www.w3.org/2000/svg" width="200" height="150" viewBox="-50 -50 100 100">
  <!-- <text> in a comment is none -->
  <defs>
    <linearGradient id="line" x1=".1" x2=".9" y2="1"><stop offset="0" stop-color="#f00"/><stop offset=".4" stop-color="#0f0" stop-opacity=".5"/><stop offset="1" stop-color="#00f"/></linearGradient>
    <radialGradient id="round" cx=".3" cy=".4" r=".6"><stop offset="0" stop-color="#fff"/><stop offset="1" stop-color="#a040c0"/></radialGradient>
    <radialGradient id="free" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="30"><stop offset="0" stop-color="#ff0"/><stop offset="1" stop-color="#064" stop-opacity="0"/></radialGradient>
    <g id="leaf" stroke-width="2"><path d="M0 0q10-20 20 0t20 0s5 20-10 10h-10v5a8 4 20 1110 6z"/><circle cx="5" cy="12" r="4" fill="#fff"/></g>
    <clipPath id="hole"><circle r="18"/><rect x="10" y="-30" width="20" height="50"/></clipPath>
  </defs>
  <rect x="-48" y="-40" width="70" height="20" rx="6" fill="url(#line)" stroke="#123" stroke-width="3"/>
  <ellipse cx="20" cy="20" rx="28" ry="12" fill="url(#round)" opacity=".7"/>
  <g clip-path="url(#hole)" transform="translate(-5-3) rotate(20)"><circle r="40" fill="url(#free)"/><rect x="-30" width="60" height="8" fill="#c22"/></g>
  <use href="#leaf" x="-40" y="5" fill="#2a6" stroke="#041" stroke-linejoin="round" opacity=".6"/>
  <use href="#leaf" transform="matrix(.8 .3-.3 .8 0-30)" fill="none" stroke="url(#line)"/>
  <path d="M-45 40H45M-45 45H45" stroke="#fff" stroke-width="3" stroke-dasharray="6 4" stroke-dashoffset="2" stroke-linecap="round" stroke-opacity=".8"/>
  <path fill-rule="evenodd" fill="#fa0" fill-opacity=".9" d="M30-45h16v16h-16zM34-41h8v8h-8z"/>
</svg>`;

test('the painter draws an SVG like the browser', async () => {
  const { page, close } = await openPage('/test/pages/engine.html');
  try {
    const seen = await page.evaluate(
      async ([svg, { width, height, parts }]) => {
        // The function runs inside the page, where the test's imports don't exist. The import is
        // hidden in a string because Vitest would otherwise rewrite it into a helper that the page
        // doesn't have.
        const painter = '/src/engine/render/painting/vector.ts';
        const { paintParts: paint }: { paintParts: typeof paintParts } = await new Function('at', 'return import(at)')(
          painter,
        );
        const image = new Image();
        // Without the encoding, the first # of a colour or id would end the data address.
        image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`;
        await image.decode();
        const draw = (how: (context: CanvasRenderingContext2D) => void) => {
          const canvas = Object.assign(document.createElement('canvas'), { width: width * 2, height: height * 2 });
          const context = canvas.getContext('2d', { willReadFrequently: true })!;
          // An opaque ground makes translucent parts blend with the same colour in both drawings.
          context.fillStyle = '#345';
          context.fillRect(0, 0, canvas.width, canvas.height);
          context.scale(2, 2);
          how(context);
          return context.getImageData(0, 0, canvas.width, canvas.height).data;
        };
        const theirs = draw((context) => context.drawImage(image, 0, 0));
        const ours = draw((context) => paint(context, parts));
        // Compares single colour channels, each from 0 to 255. At 200 by 150, drawn at double
        // size, there are 480,000 values, so the limit of 0.002 allows fewer than 960 to be off by
        // more than 4.
        const different = theirs.filter((value, at) => Math.abs(value - ours[at]!) > 4).length;
        // Compares each value with the same channel of the first pixel. If the browser had drawn
        // nothing, an empty result of the painter would match it unnoticed.
        return { different: different / theirs.length, blank: theirs.every((value, at) => value === theirs[at % 4]) };
      },
      [SVG, convertPicture(SVG)] as const,
    );
    expect(seen.blank).toBe(false);
    // Edges may differ slightly.
    expect(seen.different).toBeLessThan(0.002);
  } finally {
    await close();
  }
});

test('the painter supports everything in our pictures', () => {
  // Errors are collected instead of thrown, so one run names all the pictures that fail.
  const faults = readdirSync(PICTURES, { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.svg'))
    .flatMap((file) => {
      try {
        convertPicture(readFileSync(join(PICTURES, file), 'utf8'));
        return [];
      } catch (error) {
        return `${file}: ${(error as Error).message}`;
      }
    });
  expect(faults).toEqual([]);
  // Returns a function, because toThrow has to make the call itself to catch the error.
  const unsupported = (inner: string) => () =>
    convertPicture(`<svg width="1" height="1" viewBox="0 0 1 1">${inner}</svg>`);
  expect(unsupported('<text x="1">!</text>')).toThrow('<text>');
  expect(unsupported('<rect filter="url(#a)"/>')).toThrow('filter');
});
