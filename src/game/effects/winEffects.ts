import { FormatNumToString } from '~/common/tool/format';
import { label, node, sprite } from '~/common/widget/kit';
import { backOut, by, expoIn, type Point, remove, sequence, sineOut, to, together, wait } from '~/engine/actions';
import type { Node } from '~/engine/node';
import { winNumber } from './winNumber';

/** The data that an effect shows. */
export interface Win {
  score: number;
  /** The target's multiple and its type. */
  multi?: number;
  fishType?: number;
  isCrit?: boolean;
  /** Whether the own seat won it; true by default. */
  isMyFire?: boolean;
  userName?: string;
  /** Where it flies at the end. */
  endPos?: Point;
}

/** A number that pops up, rises and fades. */
export function winText(text: string, swell: number, isOwn = true): Node {
  const { node: number } = label(text, winNumber(94, isOwn));
  const rise = together(by(0.8, { y: 50 }), to(0.6, { opacity: 0 }));
  number.runAction(sequence(to(0.2, { scale: swell }, sineOut), to(0.1, { scale: 0.5 }, sineOut), rise, remove()));
  return number;
}

interface Board {
  /** Seconds until the texts appear, and until the board flies off or fades. */
  counts: number;
  goes: number;
  title?: string;
  note?: string;
}
const PICTURES = 'effs/eff_plane_bingo/eff_plane_bingo';

/** A golden board with the score. */
export function winBoard({ score, endPos }: Win, { counts, goes, title = '', note = '' }: Board): Node {
  const words = node(
    { opacity: 0 },
    label(title, winNumber(64, true), { y: 232 }),
    label(`+${FormatNumToString(score)}`, { ...winNumber(72, true), fit: 430 }, { y: 44 }),
    label(note, winNumber(48, true), { y: -90 }),
  );
  words.runAction(sequence(wait(counts), to(0.1, { opacity: 255 })));
  const board = node({ scale: 0 }, sprite(`${PICTURES}/wheel`, { y: 76 }), sprite(`${PICTURES}/board`), words);
  const leave = endPos ? to(1, { ...endPos, scale: 0 }, expoIn) : to(1, { opacity: 0 });
  board.runAction(sequence(to(0.2, { scale: 1 }, backOut), wait(goes - 0.2), leave, remove()));
  return board;
}
