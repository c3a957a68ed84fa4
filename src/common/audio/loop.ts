import type { Effect } from './effects';

/** Seconds over which the end of the repeated part blends into what lies before its start. */
const SEAM = 0.02;
/** Seconds of the shortest part that is repeated alone. */
const SHORTEST = 0.2;

/**
 * The part of an effect that repeats while it plays as a loop, in seconds: from when all its tones have risen until the
 * first one fades. Smooths its end. Both are 0 if the whole effect repeats, like a melody.
 */
export function loopOf({ tones }: Effect, samples: Float32Array, sampleRate: number) {
  const rises = tones.map(({ at = 0, attack = 0, decay = 0 }) => at + attack + decay);
  const from = Math.max(...rises);
  const to = Math.min(...tones.map(({ sustain = 0 }, index) => rises[index]! + sustain));
  if (to - from < SHORTEST) return { loopStart: 0, loopEnd: 0 };
  const seam = Math.round(SEAM * sampleRate);
  const end = Math.floor(to * sampleRate);
  const start = startOf(samples, Math.ceil(from * sampleRate) + seam, end, seam);
  for (let step = 0; step < seam; step++) {
    const at = end - seam + step;
    samples[at]! += (samples[start - seam + step]! - samples[at]!) * (step / seam);
  }
  return { loopStart: start / sampleRate, loopEnd: end / sampleRate };
}

/** Where the sound is most like at its end: then the repeated part contains only whole waves. */
function startOf(samples: Float32Array, first: number, end: number, seam: number) {
  let best = first;
  let least = Number.POSITIVE_INFINITY;
  for (let start = first; start < first + (end - first) / 4; start++) {
    let difference = 0;
    for (let back = 1; back <= seam && difference < least; back++)
      difference += (samples[start - back]! - samples[end - back]!) ** 2;
    if (difference >= least) continue;
    least = difference;
    best = start;
  }
  return best;
}
