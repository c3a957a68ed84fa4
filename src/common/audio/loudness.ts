/** Loudness is measured over 40 parts of 10 ms. */
const PARTS = 40;
const PART = 0.01;

/**
 * The loudness of a sound's loudest 400 ms in LUFS, played on two speakers, as ITU-R BS.1770 measures it: treble counts
 * more than bass, as it does for the ear.
 */
export function loudnessOf(samples: ArrayLike<number>, sampleRate: number) {
  const raise = withMoreTreble(sampleRate);
  const cut = withoutRumble(sampleRate);
  const length = Math.round(PART * sampleRate);
  const energies = new Array<number>(Math.ceil(samples.length / length)).fill(0);
  for (let index = 0; index < samples.length; index++)
    energies[Math.floor(index / length)]! += cut(raise(samples[index]!)) ** 2;
  let loudest = 0;
  let energy = 0;
  for (const [part, one] of energies.entries()) {
    energy += one - (energies[part - PARTS] ?? 0);
    loudest = Math.max(loudest, energy);
  }
  return 10 * Math.log10((2 * loudest) / (PARTS * length)) - 0.691;
}

/** The first filter of the standard: 4 dB more from 1.7 kHz on, like a head in the way of the sound. */
function withMoreTreble(sampleRate: number) {
  const w = Math.tan((Math.PI * 1681.97) / sampleRate);
  const damping = Math.SQRT2 * w;
  const gain = 10 ** (4 / 20);
  const slope = Math.sqrt(gain) * damping;
  return filter(
    [gain + slope + w * w, 2 * (w * w - gain), gain - slope + w * w],
    [1 + damping + w * w, 2 * (w * w - 1), 1 - damping + w * w],
  );
}

/** The second filter of the standard: less below 40 Hz. */
function withoutRumble(sampleRate: number) {
  const w = Math.tan((Math.PI * 38.135) / sampleRate);
  const first = 1 + 2 * w + w * w;
  return filter([first, -2 * first, first], [first, 2 * (w * w - 1), 1 - 2 * w + w * w]);
}

type Three = [number, number, number];

/** Filters samples one by one, with the coefficients of the last three inputs and outputs. */
function filter([b0, b1, b2]: Three, [a0, a1, a2]: Three) {
  let [x1, x2, y1, y2] = [0, 0, 0, 0];
  return (x: number) => {
    const y = (b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2) / a0;
    x2 = x1;
    x1 = x;
    y2 = y1;
    y1 = y;
    return y;
  };
}
