import './noContext';
import { ZZFX } from 'zzfx';
import { type Effect, PARAMETERS } from './effects';
import { loudnessOf } from './loudness';

/** Samples a second of all effects. */
export const { sampleRate } = ZZFX;

/** Computes the samples of an effect: mixes its tones and scales them to its loudness. Works without a browser, too. */
export function mix({ loudness, tones }: Effect) {
  const parts = tones.map((tone) => ({
    start: Math.round((tone.at ?? 0) * sampleRate),
    samples: ZZFX.buildSamples(1, 0, ...PARAMETERS.map((name) => tone[name])),
  }));
  const whole = new Float32Array(Math.max(...parts.map(({ start, samples }) => start + samples.length)));
  for (const { start, samples } of parts)
    for (let index = 0; index < samples.length; index++) whole[start + index]! += samples[index]!;
  const gain = 10 ** ((loudness - loudnessOf(whole, sampleRate)) / 20);
  for (let index = 0; index < whole.length; index++) whole[index]! *= gain;
  return whole;
}
