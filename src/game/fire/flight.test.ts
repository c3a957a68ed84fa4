/*
 * Checks where flights meet the edges of a 1080 by 1920 screen: straight ahead, after one bounce,
 * and after 500 in a row.
 */
import { expect, test } from 'vitest';
import { edgeAfterBounce, edgeAhead, headingOf } from './flight';

const near = (x: number, y: number) => ({ x: expect.closeTo(x, 0), y: expect.closeTo(y, 0) });
const through = (heading: number, { x, y } = { x: 540, y: 350 }) => ({
  x: x + 14 * Math.sin((heading * Math.PI) / 180),
  y: y + 14 * Math.cos((heading * Math.PI) / 180),
});

test.each([
  [0.001, near(540, 1920)],
  [30, near(1080, 1285)],
  [-30, near(0, 1285)],
  [100, near(1080, 255)],
  [179, near(546, 0)],
])('a flight at %d degrees ends at the edge ahead', (heading, edge) => {
  const from = { x: 540, y: 350 };
  const end = edgeAhead(from, through(heading))!;
  expect(end).toEqual(edge);
  expect(headingOf(from, end)).toBeCloseTo(heading, 3);
});

test('a flight bounces off each edge at the same angle, and ends in a corner', () => {
  // The slope of 2 turns into -2, so the 920 pixels up to the top take 460 to the left: 1080 - 460
  // = 620.
  expect(edgeAfterBounce({ x: 580, y: 0 }, { x: 1080, y: 1000 })).toEqual(near(620, 1920));
  expect(edgeAfterBounce({ x: 1080, y: 1000 }, { x: 620, y: 1920 })).toEqual(near(0, 680));
  expect(edgeAfterBounce({ x: 0, y: 840 }, { x: 1080, y: 1920 })).toBeUndefined();
});

test('an upright shot keeps flying up and down', () => {
  let start = { x: 540, y: 350 };
  let end = edgeAhead(start, through(0.001))!;
  for (let bounce = 0; bounce < 500; bounce++) [start, end] = [end, edgeAfterBounce(start, end)!];
  // The first flight ends at the top, and an even number of bounces leads back there.
  expect(end.y).toBe(1920);
  // Each crossing drifts about 0.03 pixels sideways, some 17 in all. A precision of -2 allows 50.
  expect(end.x).toBeCloseTo(540, -2);
});
