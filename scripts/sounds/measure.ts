import { loudnessOf } from '~/common/audio/loudness';
import { names, synthesise } from '~/common/audio/synthesiser';

/** Hz. Much energy above this is harsh. */
const TREBLE = 6000;
/** The resonances, in dB, of two filters in a row that together cut sharply and leave the rest as it is. */
const RESONANCES = [-5.3, 2.3];

/** Runs in a page. Measures each sound as the game plays it. */
export async function measureSounds() {
  const rows = [];
  for (const name of names) {
    const { buffer } = (await synthesise(name))!;
    rows.push({
      name,
      seconds: buffer!.duration,
      loudness: loudnessOf(buffer!.getChannelData(0), buffer!.sampleRate),
      treble: await trebleOf(buffer!),
    });
  }
  return rows;
}

/** The share of a sound's energy that is treble. */
async function trebleOf(buffer: AudioBuffer) {
  const stage = new OfflineAudioContext(1, buffer.length, buffer.sampleRate);
  const source = new AudioBufferSourceNode(stage, { buffer });
  const filters = RESONANCES.map((Q) => new BiquadFilterNode(stage, { type: 'highpass', frequency: TREBLE, Q }));
  filters.reduce<AudioNode>((from, to) => from.connect(to), source).connect(stage.destination);
  source.start();
  return energyOf(await stage.startRendering()) / energyOf(buffer);
}

const energyOf = (buffer: AudioBuffer) => buffer.getChannelData(0).reduce((sum, sample) => sum + sample ** 2, 0);
