import { ZZFX } from 'zzfx';
import { EffectsWorker } from './EffectsWorker';
import { effects } from './effects';
import { sampleRate } from './mix';
import { renderTune } from './music';
import { tunes } from './tunes';

/** Keeps a busy table, where many sounds play at once, from distorting. */
const LIMITER: DynamicsCompressorOptions = { threshold: -3, knee: 0, ratio: 20, attack: 0.003, release: 0.15 };

export const context = ZZFX.audioContext;
export const output = new DynamicsCompressorNode(context, LIMITER);
output.connect(context.destination);
/** All sounds, the most frequent ones first. */
export const names = Object.keys({ ...effects, ...tunes });

const worker = new EffectsWorker();
worker.start();

/** A sound, and the part of it that repeats in a loop. */
export type Sound = Pick<AudioBufferSourceOptions, 'buffer' | 'loopStart' | 'loopEnd'>;

/** Makes a sound of the tables by its name. */
export async function synthesise(name: string): Promise<Sound | undefined> {
  const tune = tunes[name];
  if (tune) return { buffer: await renderTune(tune) };
  if (!effects[name]) return undefined;
  const { samples, ...loop } = await worker.compute(name);
  const buffer = new AudioBuffer({ length: samples.length, sampleRate });
  buffer.copyToChannel(samples, 0);
  return { buffer, ...loop };
}
