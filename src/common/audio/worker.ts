import { computeEffect } from './computeEffect';

/** Computes effects by name. The build doesn't check this code for functions that older browsers lack. */
addEventListener('message', ({ data: [number, name] }: MessageEvent<[number, string]>) => {
  const effect = computeEffect(name);
  postMessage([number, effect], { transfer: [effect.samples.buffer] });
});
