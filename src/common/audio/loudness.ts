/** Seconds over which loudness is measured. */
const WINDOW = 0.4;

/**
 * The loudness of a sound's loudest 400 ms in LUFS, played on two speakers, as ITU-R BS.1770 measures it: treble counts
 * more than bass, as it does for the ear.
 */
export function loudnessOf(samples: ArrayLike<number>, sampleRate: number) {
  const weighted = withoutRumble(withMoreTreble(Float64Array.from(samples), sampleRate), sampleRate);
  const window = Math.round(WINDOW * sampleRate);
  let energy = 0;
  let loudest = 0;
  for (const [index, sample] of weighted.entries()) {
    const left = index < window ? 0 : weighted[index - window]!;
    energy += sample * sample - left * left;
    loudest = Math.max(loudest, energy);
  }
  return 10 * Math.log10((2 * loudest) / window) - 0.691;
}

/** The first filter of the standard: 4 dB more from 1.7 kHz on, like a head in the way of the sound. */
function withMoreTreble(samples: Float64Array, sampleRate: number) {
  const w = Math.tan((Math.PI * 1681.97) / sampleRate);
  const damping = Math.SQRT2 * w;
  const gain = 10 ** (4 / 20);
  const slope = Math.sqrt(gain) * damping;
  return filter(
    samples,
    [gain + slope + w * w, 2 * (w * w - gain), gain - slope + w * w],
    [1 + damping + w * w, 2 * (w * w - 1), 1 - damping + w * w],
  );
}

/** The second filter of the standard: less below 40 Hz. */
function withoutRumble(samples: Float64Array, sampleRate: number) {
  const w = Math.tan((Math.PI * 38.135) / sampleRate);
  const first = 1 + 2 * w + w * w;
  return filter(samples, [first, -2 * first, first], [first, 2 * (w * w - 1), 1 - 2 * w + w * w]);
}

type Three = [number, number, number];

/** Filters samples in place, with the coefficients of the last three inputs and outputs. */
function filter(samples: Float64Array, [b0, b1, b2]: Three, [a0, a1, a2]: Three) {
  let [x1, x2, y1, y2] = [0, 0, 0, 0];
  for (const [index, x] of samples.entries()) {
    const y = (b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2) / a0;
    [x1, x2, y1, y2] = [x, x1, y, y1];
    samples[index] = y;
  }
  return samples;
}
