/*
 * Turns a tune's chords and melody steps into one mono buffer that can loop. `renderTune` flattens
 * the parts into bars and sets up instruments whose sources run through the whole offline
 * rendering, each muted by its own gain node. Notes are only scheduled changes of pitch and gain,
 * so all of them must be set before `startRendering`.
 */
import { random } from '../tool/random';
import { pitchOf, semitonesOf } from './notes';
import type { Tune } from './tunes';

const RATE = 24000;
/** Bars of the end that are also rendered before the first one, so that a tune begins with their echo. */
const LEAD_IN = 2;

/** The three notes of a chord in the third octave, and its lowest note an octave higher. */
function chordOf(name: string) {
  // The "m" is removed before the lookup: "Am" becomes "A3", which is 45, and gives 45, 48, 52 and
  // 57.
  const root = semitonesOf(`${name.replace('m', '')}3`);
  return [root, root + (name.endsWith('m') ? 3 : 4), root + 7, root + 12];
}

/** Renders a tune once, off the main thread. Its end leads into its beginning, so that the loop has no seam. */
export async function renderTune({ tempo, parts }: Tune): Promise<AudioBuffer> {
  const eighth = 30 / tempo;
  const bars = parts.flatMap(({ chords, melody, ...style }) =>
    chords.map((name, bar) => ({ chord: chordOf(name), steps: melody[bar]!.split(' '), ...style })),
  );
  const samplesOf = (count: number) => Math.round(count * 8 * eighth * RATE);
  const stage = new OfflineAudioContext(1, samplesOf(LEAD_IN + bars.length), RATE);
  const room = echo(stage, 3 * eighth);
  const accompaniment = voice(stage, 'triangle', 2400, room);
  const low = voice(stage, 'triangle', 700, room);
  const lead = voice(stage, 'square', 1800, room);
  const noise = noiseOf(stage);
  const kick = drum(stage, noise, 'lowpass', 120);
  const snare = drum(stage, noise, 'highpass', 1800);
  const hat = drum(stage, noise, 'highpass', 7000);

  // With eight bars the order is 7, 8, then 1 to 8, which fills the ten bars of the stage. A tune
  // needs at least `LEAD_IN` bars, or this list is shorter than the stage.
  for (const [bar, { chord, steps, pattern, bass, drums }] of [...bars.slice(-LEAD_IN), ...bars].entries()) {
    const at = (step: number) => (bar * 8 + step) * eighth;
    const stride = 8 / pattern.length;
    for (const [index, tone] of pattern.entries())
      accompaniment(at(index * stride), stride * eighth * 1.5, 0.05, chord[tone]! + 12);
    for (const step of bass) low(at(step), eighth, 0.1, chord[0]! - 12);
    for (let step = 0; drums && step < 8; step++) {
      hat(at(step), 0.04, 0.015);
      if (step % 4 === 0) kick(at(step), 0.14, 0.15);
      if (step % 4 === 2) snare(at(step), 0.12, 0.03);
    }
    for (const [step, note] of steps.entries()) {
      if (note === '-' || note === '.') continue;
      let held = 1;
      // Each "-" adds a step: "C5 - - ." is held for three. The search ends with the bar, so a "-"
      // that opens a bar prolongs nothing.
      while (steps[step + held] === '-') held++;
      lead(at(step), held * eighth, 0.035, semitonesOf(note));
    }
  }

  const whole = (await stage.startRendering()).getChannelData(0);
  const buffer = new AudioBuffer({ length: samplesOf(bars.length), sampleRate: RATE });
  // Drops the lead-in, whose echoes still ring in the first samples that are kept.
  buffer.copyToChannel(whole.subarray(whole.length - buffer.length), 0);
  return buffer;
}

/** Shapes one note: it rises at once, then fades. */
function strike({ gain }: GainNode, at: number, seconds: number, volume: number) {
  // After 0.02 s, five time constants, the volume is almost reached. The fade is down to about 5 %
  // after `seconds` more, and the next note starts from what is left, without a step.
  gain.setTargetAtTime(volume, at, 0.004);
  gain.setTargetAtTime(0, at + 0.02, seconds / 3);
}

/** An instrument that plays one note at a time. */
function voice(stage: OfflineAudioContext, type: OscillatorType, cutoff: number, target: AudioNode) {
  const oscillator = new OscillatorNode(stage, { type });
  const gain = new GainNode(stage, { gain: 0 });
  oscillator
    .connect(new BiquadFilterNode(stage, { frequency: cutoff }))
    .connect(gain)
    .connect(target);
  oscillator.start();
  return (at: number, seconds: number, volume: number, note: number) => {
    oscillator.frequency.setValueAtTime(pitchOf(note), at);
    strike(gain, at, seconds, volume);
  };
}

/**
 * Drums bypass the echo and go straight to the destination.
 */
function drum(stage: OfflineAudioContext, buffer: AudioBuffer, type: BiquadFilterType, frequency: number) {
  const source = new AudioBufferSourceNode(stage, { buffer, loop: true });
  const gain = new GainNode(stage, { gain: 0 });
  source.connect(new BiquadFilterNode(stage, { type, frequency })).connect(gain).connect(stage.destination);
  source.start();
  return (at: number, seconds: number, volume: number) => strike(gain, at, seconds, volume);
}

function echo(stage: OfflineAudioContext, seconds: number): AudioNode {
  const input = new GainNode(stage);
  // The default maximum of one second would be too short for three eighths at a tempo below 90.
  const delay = new DelayNode(stage, { delayTime: seconds, maxDelayTime: seconds });
  const back = new GainNode(stage, { gain: 0.25 });
  input.connect(stage.destination);
  // Each round through the loop is a quarter as loud: 0.25 after one delay, 0.0625 after two.
  input.connect(delay).connect(back).connect(delay);
  back.connect(stage.destination);
  return input;
}

function noiseOf(stage: OfflineAudioContext) {
  const buffer = stage.createBuffer(1, RATE, RATE);
  const samples = buffer.getChannelData(0);
  for (let index = 0; index < samples.length; index++) samples[index] = random() * 2 - 1;
  return buffer;
}
