import { view } from '~/engine/view';
import { FORMATION_SPEED, placesOf } from '~/game/world/formationPlaces';

/** So far below the screen they are gone. */
const BELOW = -240;

interface Formation {
  sceneKind: number;
  /** In the order of the places that the client gives them. */
  kinds: number[];
  /** Until the last of them is on the screen. */
  entrySeconds: number;
  place(index: number, seconds: number): { x: number; y: number } | undefined;
}

const times = (count: number, ...kinds: number[]) => Array.from({ length: count }, () => kinds).flat();

/** Nine formations: large ones where there is room for them, among many small ones. */
const KINDS: Record<number, number[]> = {
  101: [16, 12, 12, 11, 12, 12, 6, 16],
  102: times(2, ...times(2, 3), 18, ...times(6, 3), 25, ...times(4, 3), 18, ...times(2, 3)),
  103: times(2, ...times(8, 7), 24),
  104: times(3, 24, ...times(5, 7), ...times(5, 4), ...times(5, 2)),
  105: [12, 12, ...times(24, 4)],
  106: [18, ...times(4, 8), ...times(6, 6)],
  107: [14, 14, ...times(3, 7), ...times(3, 9), ...times(3, 7), ...times(3, 9), ...times(6, 2), 4],
  108: [16, 16, 10, 10, 10, 10, 10, 10],
  109: times(7, 11),
};

export const FORMATIONS: Formation[] = Object.entries(KINDS).map(([kind, kinds]) => {
  const sceneKind = Number(kind);
  const places = placesOf(sceneKind);
  return {
    sceneKind,
    kinds,
    entrySeconds: Math.max(...places.map(({ y }) => (y - view.height) / FORMATION_SPEED)),
    place(index, seconds) {
      const { x, y } = places[index]!;
      const height = y - seconds * FORMATION_SPEED;
      return height > BELOW ? { x, y: height } : undefined;
    },
  };
});
