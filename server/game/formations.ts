import { placesOf } from '~/game/world/FishMatrixManager';

/** The client counts the state of a formation by this, and moves its targets for as long. */
export const FORMATION_SECONDS = 45;
/** Design units a second, straight down. */
const SPEED = 106;
/** So far below the middle of the screen they are gone. */
const BELOW = -1200;

export interface Formation {
  sceneKind: number;
  /** In the order of the places that the client gives them. */
  kinds: number[];
  /** Until the last of them is on the screen. */
  entrySeconds: number;
  place(index: number, seconds: number): { x: number; y: number } | undefined;
}

const times = (count: number, ...kinds: number[]) => Array.from({ length: count }, () => kinds).flat();

/** Nine formations, each of a few large ones among many of a kind. */
const KINDS: Record<number, number[]> = {
  101: [16, 15, 15, 17, 15, 15, 19, 16],
  102: times(2, ...times(2, 3), 18, ...times(6, 3), 25, ...times(4, 3), 18, ...times(2, 3)),
  103: times(2, ...times(8, 7), 24),
  104: times(3, 24, ...times(5, 7), ...times(5, 4), ...times(5, 2)),
  105: [25, 25, ...times(24, 24)],
  106: [18, ...times(4, 14), ...times(6, 6)],
  107: [15, 15, ...times(3, 8), ...times(3, 11), ...times(3, 12), ...times(3, 9), ...times(6, 24), 25],
  108: [16, 18, 12, 16, 25, 25, 12, 16],
  109: times(7, 34),
};

export const FORMATIONS: Formation[] = Object.entries(KINDS).map(([kind, kinds]) => {
  const sceneKind = Number(kind);
  const places = placesOf(sceneKind);
  return {
    sceneKind,
    kinds,
    entrySeconds: Math.max(...places.map(({ y }) => (y - 960) / SPEED)),
    place(index, seconds) {
      const { x, y } = places[index]!;
      const height = y - seconds * SPEED;
      return height > BELOW ? { x: x + 540, y: height + 960 } : undefined;
    },
  };
});
