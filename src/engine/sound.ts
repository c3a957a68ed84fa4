/** Something that sounds; the channel decides about volume and the player's switches. */
export interface SoundPlayer {
  /** Starts a sound of the resource folder and gives its number. */
  play(path: string, options: { loop: boolean; volume: number }): number;
  stop(id: number): void;
  setVolume(id: number, volume: number): void;
  pause(id: number): void;
  resume(id: number): void;
  isPlaying(id: number): boolean;
  /** Has a folder's sounds ready before they are played. */
  preload(folder: string): Promise<void>;
  /** Lets go of what it keeps to play a sound again, or all of them; false when it keeps no such sound. */
  release(path?: string): boolean;
}

/** The player of a run without sound: it remembers what would be heard. */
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
