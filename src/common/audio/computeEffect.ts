import { effects } from './effects';
import { loopOf } from './loop';
import { mix, sampleRate } from './mix';

/** Computes an effect of the table: its samples, and which part repeats in a loop. */
export function computeEffect(name: string) {
  const effect = effects[name]!;
  const samples = mix(effect);
  return { samples, ...loopOf(effect, samples, sampleRate) };
}
export type ComputedEffect = ReturnType<typeof computeEffect>;
