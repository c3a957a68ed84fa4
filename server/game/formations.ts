/** The client counts the state of a formation by this, and moves its targets for as long. */
export const FORMATION_SECONDS = 45;

export interface Formation {
  sceneKind: number;
  /** By slot, in the order in which the client fills them. */
  kinds: number[];
  /** Seconds until the last of them has come in. */
  entrySeconds: number;
  place(slot: number, seconds: number): { x: number; y: number } | undefined;
}

const times = (count: number, ...kinds: number[]) => Array.from({ length: count }, () => kinds).flat();
const WAVE = [...times(2, 3), 18, ...times(6, 3), 25, ...times(4, 3), 18, ...times(2, 3)];

const KINDS: Record<number, number[]> = {
  101: [16, 15, 15, 17, 15, 15, 19, 16],
  102: times(2, ...WAVE),
  103: times(2, ...times(8, 7), 24),
  104: times(3, 24, ...times(5, 7), ...times(5, 4), ...times(5, 2)),
  105: [25, 25, ...times(24, 24)],
  106: [18, ...times(4, 14), ...times(6, 6)],
  107: [15, 15, ...times(3, 8), ...times(3, 11), ...times(3, 12), ...times(3, 9), ...times(6, 24), 25],
  108: [16, 18, 12, 16, 25, 25, 12, 16],
  109: times(7, 34),
};

export const FORMATIONS: Formation[] = Object.entries(KINDS).map(([sceneKind, kinds]) => ({
  sceneKind: Number(sceneKind),
  kinds,
  entrySeconds: 10 + kinds.length / 3,
  place: (slot, seconds) => ({ x: 140 + 160 * (slot % 6), y: 1920 + 200 * Math.floor(slot / 6) - 106 * seconds }),
}));
