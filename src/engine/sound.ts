/** Plays sounds. The caller decides about volume and the player's switches. */
export interface SoundPlayer {
  /** Starts a sound of the resource folder and returns its id. */
  play(path: string, options: { loop: boolean; volume: number }): number;
  stop(id: number): void;
  setVolume(id: number, volume: number): void;
  pause(id: number): void;
  resume(id: number): void;
  isPlaying(id: number): boolean;
  /** Prepares a folder's sounds, so that they start without delay. */
  preload(folder: string): Promise<void>;
  /** Frees the memory of a sound, or of all. False if there was none. */
  release(path?: string): boolean;
}

/** For runs without sound: remembers which loops would be playing. */
export class SilentPlayer implements SoundPlayer {
  readonly playing = new Map<number, string>();
  private last = 0;

  play(path: string, { loop }: { loop: boolean }) {
    this.last++;
    if (loop) this.playing.set(this.last, path);
    return this.last;
  }
  stop(id: number) {
    this.playing.delete(id);
  }
  setVolume() {}
  pause() {}
  resume() {}
  isPlaying(id: number) {
    return this.playing.has(id);
  }
  preload() {
    return Promise.resolve();
  }
  release() {
    return false;
  }
}

/** The page puts its own player here. */
export const speaker: { player: SoundPlayer } = { player: new SilentPlayer() };
