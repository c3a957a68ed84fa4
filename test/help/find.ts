import { clock } from '~/engine/clock';
import { Component } from '~/engine/component';
import { director } from '~/engine/director';
import type { Node } from '~/engine/node';
import { touches } from '~/engine/touch';

interface Place {
  x: number;
  y: number;
}

/** At rest: moved less than `SWAY` design pixels for `REST` seconds of the game's time. Some things always sway. */
const REST = 0.1;
const SWAY = 10;

/** The size relative to the design. A popup that is still growing can't be tapped yet. */
const sizeOf = ({ scaleX, parent }: Node): number => Math.abs(scaleX) * (parent ? sizeOf(parent) : 1);
const LEAST_SIZE = 0.1;

/** The middle of the topmost component that shows this text or picture, or whose node has this name. */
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

/** Returns a function to call in each frame. It returns the place as soon as the thing is at rest. */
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
