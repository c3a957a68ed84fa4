import { FRAME } from '~/common/define/frame';
import { flownAfter, OUT_OF_SIGHT, placesOf, secondsFor } from '~/game/world/formationPlaces';

interface Formation {
  sceneKind: number;
  /** The types of the targets, in the order of the client's places. */
  types: number[];
  /** Seconds until the last target is on the screen. */
  entrySeconds: number;
  place(index: number, seconds: number): { x: number; y: number } | undefined;
}

const times = (count: number, ...types: number[]) => Array.from({ length: count }, () => types).flat();

/** The targets of the nine formations: a few large ones where there is room, many small ones around them. */
const TYPES: Record<number, number[]> = {
  101: [17, 13, 13, 12, 13, 13, 7, 17],
  102: times(2, ...times(2, 4), 19, ...times(6, 4), 26, ...times(4, 4), 19, ...times(2, 4)),
  103: times(2, ...times(8, 8), 25),
  104: times(3, 25, ...times(5, 8), ...times(5, 5), ...times(5, 3)),
  105: [13, 13, ...times(24, 5)],
  106: [19, ...times(4, 9), ...times(6, 7)],
  107: [15, 15, ...times(3, 8), ...times(3, 10), ...times(3, 8), ...times(3, 10), ...times(6, 3), 5],
  108: [17, 17, 11, 11, 11, 11, 11, 11],
  109: times(7, 12),
};

export const FORMATIONS: Formation[] = Object.entries(TYPES).map(([kind, types]) => {
  const sceneKind = Number(kind);
  const places = placesOf(sceneKind);
  return {
    sceneKind,
    types,
    entrySeconds: Math.max(...places.map(({ y }) => secondsFor(y - FRAME.height))),
    place(index, seconds) {
      const { x, y } = places[index]!;
      const height = y - flownAfter(seconds);
      return height > -OUT_OF_SIGHT ? { x, y: height } : undefined;
    },
  };
});
