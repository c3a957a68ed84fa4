import { clock } from '~/engine/clock';
import { Component } from '~/engine/component';
import { director } from '~/engine/director';

interface Place {
  x: number;
  y: number;
}

/** The game's own seconds for which a thing has to stand still. */
const REST = 0.1;

/** The middle of the topmost thing that shows a text or a picture, or has it for a name. */
export function find(text: string): Place | null {
  const things: (Component & { text?: unknown; path?: unknown })[] = director.stage.getComponentsInChildren(Component);
  const found = things.findLast(
    ({ node, text: words, path }) => node.isLive && [words, path, node.name].includes(text),
  );
  if (!found) return null;
  const { x, y, width, height } = found.node.worldBox();
  return { x: x + width / 2, y: y + height / 2 };
}

/** A look at a thing, to be taken in each frame: it gives the place as soon as the thing has come to rest. */
export function resting(text: string) {
  let last: Place | null = null;
  let since = 0;
  return () => {
    const place = find(text);
    if (!place || place.x !== last?.x || place.y !== last.y) since = clock.now;
    last = place;
    return place && clock.now - since >= REST ? place : null;
  };
}
