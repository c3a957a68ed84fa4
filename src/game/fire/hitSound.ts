import { AudioManager } from '~/common/audio/AudioManager';
import { clock } from '~/engine/clock';

/** Seconds between two sounds. Berserk fire hits up to thirty times a second, which would rattle. */
const PERIOD = 0.08;
/** They take turns, and differ a little in pitch. */
const SOUNDS = ['audio/hit', 'audio/hit_low', 'audio/hit_high'];

let next = 0;
let turn = 0;

/** Plays the sound of an own hit, unless another one has just begun. */
export function soundHit() {
  if (clock.now < next) return;
  next = clock.now + PERIOD;
  AudioManager.playEffect(SOUNDS[turn++ % SOUNDS.length]!);
}
