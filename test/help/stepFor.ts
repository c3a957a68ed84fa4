import { director } from '~/engine/director';

/** Runs the game for some seconds without waiting, at a phone's frame rate. Use `play` if the test awaits promises. */
export function stepFor(seconds: number, frame = 1 / 60) {
  for (let left = Math.round(seconds / frame); left > 0; left--) director.step(frame);
}
