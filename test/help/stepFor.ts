import { director } from '~/engine/director';

/** Runs the game at once, with a phone's frame rate. Use `play` if the test also waits for promises. */
export function stepFor(seconds: number, frame = 1 / 60) {
  for (let left = Math.round(seconds / frame); left > 0; left--) director.step(frame);
}
