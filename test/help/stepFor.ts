import { director } from '~/engine/director';

/** Lets the game run at once, as many frames a second as a phone draws. What has to be awaited comes with `play`. */
export function stepFor(seconds: number, frame = 1 / 60) {
  for (let left = Math.round(seconds / frame); left > 0; left--) director.step(frame);
}
