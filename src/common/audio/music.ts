import { random } from '../tool/random';
import type { Tune } from './tunes';

const RATE = 32000;
const SCALE = ['C', 'C#', 'D', 'D#', 'E', 'F', 'F#', 'G', 'G#', 'A', 'A#', 'B'];
const pitch = (semitones: number) => 440 * 2 ** ((semitones - 57) / 12);
/** Semitones above the lowest C: "A4" is 57. */
const noteOf = (name: string) => SCALE.indexOf(name.slice(0, -1)) + 12 * Number(name.slice(-1));
/** The three notes of a chord in the third octave, and its lowest note an octave higher. */
function chordOf(name: string) {
  const root = SCALE.indexOf(name.replace('m', '')) + 36;
  return [root, root + (name.endsWith('m') ? 3 : 4), root + 7, root + 12];
}

/**
 * Renders a tune once, off the main thread. The tune is rendered twice in a row and only the second half is kept: it
 * begins with the echo of the first, so that the loop has no seam.
 */
export async function renderTune({ tempo, chords, melody, pattern, bass, drums }: Tune): Promise<AudioBuffer> {
  const eighth = 30 / tempo;
  const length = chords.length * 8 * eighth;
  const stage = new OfflineAudioContext(1, Math.round(2 * length * RATE), RATE);
  const room = echo(stage, 3 * eighth);
  const accompaniment = voice(stage, 'triangle', 2400, room);
  const low = voice(stage, 'triangle', 700, room);
  const lead = voice(stage, 'square', 1800, room);
  const noise = noiseOf(stage);
  const kick = drum(stage, noise, 'lowpass', 120);
  const snare = drum(stage, noise, 'highpass', 1800);
  const hat = drum(stage, noise, 'highpass', 7000);

  for (const [index, name] of [...chords, ...chords].entries()) {
    const at = (step: number) => (index * 8 + step) * eighth;
    const chord = chordOf(name);
    for (const [step, tone] of pattern.entries()) accompaniment(at(step), eighth * 1.5, 0.1, chord[tone]! + 12);
    for (const step of bass) low(at(step), eighth, 0.2, chord[0]! - 12);
    for (let step = 0; drums && step < 8; step++) {
      hat(at(step), 0.04, 0.03);
      if (step % 4 === 0) kick(at(step), 0.14, 0.3);
      if (step % 4 === 2) snare(at(step), 0.12, 0.06);
    }
    const steps = melody[index % melody.length]!.split(' ');
    for (const [step, note] of steps.entries()) {
      if (note === '-' || note === '.') continue;
      let held = 1;
      while (steps[step + held] === '-') held++;
      lead(at(step), held * eighth, 0.07, noteOf(note));
    }
  }

  const twice = (await stage.startRendering()).getChannelData(0);
  const buffer = new AudioBuffer({ length: twice.length >> 1, sampleRate: RATE });
  buffer.copyToChannel(twice.subarray(twice.length >> 1), 0);
  return buffer;
}

/** Shapes one note: it rises at once, then fades. */
function strike({ gain }: GainNode, at: number, seconds: number, volume: number) {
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
    oscillator.frequency.setValueAtTime(pitch(note), at);
    strike(gain, at, seconds, volume);
  };
}

function drum(stage: OfflineAudioContext, buffer: AudioBuffer, type: BiquadFilterType, frequency: number) {
  const source = new AudioBufferSourceNode(stage, { buffer, loop: true });
  const gain = new GainNode(stage, { gain: 0 });
  source.connect(new BiquadFilterNode(stage, { type, frequency })).connect(gain).connect(stage.destination);
  source.start();
  return (at: number, seconds: number, volume: number) => strike(gain, at, seconds, volume);
}

function echo(stage: OfflineAudioContext, seconds: number): AudioNode {
  const input = new GainNode(stage);
  const delay = new DelayNode(stage, { delayTime: seconds, maxDelayTime: seconds });
  const back = new GainNode(stage, { gain: 0.25 });
  input.connect(stage.destination);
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
