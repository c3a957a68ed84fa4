/** `zzfx` opens an audio context when it is imported. Workers and Node have none, and need only its samples. */
Object.assign(globalThis, { AudioContext: globalThis.AudioContext ?? class {} });
