declare module 'zzfx' {
  /** Opens its audio context when it is imported. */
  export const ZZFX: {
    audioContext: AudioContext;
    sampleRate: number;
    buildSamples(...parameters: (number | undefined)[]): number[];
  };
}
