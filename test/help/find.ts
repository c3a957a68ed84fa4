import { clock } from '~/engine/clock';
import { Component } from '~/engine/component';
import { director } from '~/engine/director';
import type { Node } from '~/engine/node';
import { touches } from '~/engine/touch';

interface Place {
  x: number;
  y: number;
}

/** So many of the game's own seconds a thing has to stay within so many design pixels. Some always sway a little. */
const REST = 0.1;
const SWAY = 10;

/** What is still growing from nothing can't be seen, or tapped on purpose. */
const sizeOf = ({ scaleX, parent }: Node): number => Math.abs(scaleX) * (parent ? sizeOf(parent) : 1);
const LEAST_SIZE = 0.1;

/** The middle of the topmost thing that shows a text or a picture, or has it for a name. */
export function find(text: string): Place | null {
  const things: (Component & { text?: unknown; path?: unknown })[] = director.stage.getComponentsInChildren(Component);
  const found = things.findLast(
    ({ node, text: words, path }) =>
      node.isLive && [words, path, node.name].includes(text) && sizeOf(node) > LEAST_SIZE,
  );
  if (!found) return null;
  const { x, y, width, height } = found.node.worldBox();
  return { x: x + width / 2, y: y + height / 2 };
}

/** A look at a thing, to be taken in each frame: it gives the place as soon as the thing has come to rest. */
export function resting(text: string) {
  let start: Place | null = null;
  let since = 0;
  return () => {
    const place = find(text);
    if (!place || !start || Math.hypot(place.x - start.x, place.y - start.y) > SWAY) {
      start = place;
      since = clock.now;
    }
    return place && clock.now - since >= REST && !touches.isPaused ? place : null;
  };
}
