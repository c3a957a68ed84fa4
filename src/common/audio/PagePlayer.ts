import { bus } from '~/engine/events';
import { log } from '~/engine/log';
import { Pack } from '~/engine/packs';
import { presence } from '~/engine/presence';
import { soundOf } from '~/engine/resources';
import type { SoundPlayer } from '~/engine/sound';

interface Voice {
  path: string;
  loop: boolean;
  volume: number;
  isPaused: boolean;
  source?: AudioBufferSourceNode;
  gain?: GainNode;
}

type Synthesiser = typeof import('./synthesiser');

/** Plays sounds in a browser. Browsers allow none before the first touch, so loops wait for it. */
export class PagePlayer implements SoundPlayer {
  private readonly voices = new Map<number, Voice>();
  private readonly buffers = new Map<string, Promise<AudioBuffer | undefined>>();
  private synthesiser: Synthesiser | null = null;
  private readonly pack = new Pack('synthesiser', async () => {
    this.synthesiser = await import('./synthesiser');
    for (const id of this.voices.keys()) void this.start(id);
  });
  private last = 0;

  constructor() {
    for (const touch of ['pointerdown', 'pointerup', 'keydown']) addEventListener(touch, () => this.wake());
    bus.on('onHideGame', () => this.synthesiser?.context.suspend());
    bus.on('onShowGame', () => this.synthesiser?.context.resume());
  }

  play(path: string, { loop, volume }: { loop: boolean; volume: number }) {
    const id = ++this.last;
    // An effect that can't be heard now is dropped.
    if (!loop && (!this.synthesiser || presence.isAway)) return id;
    this.voices.set(id, { path, loop, volume, isPaused: false });
    void this.start(id);
    return id;
  }

  stop(id: number) {
    this.voices.get(id)?.source?.stop();
    this.voices.delete(id);
  }

  setVolume(id: number, volume: number) {
    this.change(id, { volume });
  }
  pause(id: number) {
    this.change(id, { isPaused: true });
  }
  resume(id: number) {
    this.change(id, { isPaused: false });
  }
  isPlaying(id: number) {
    return this.voices.has(id);
  }

  async preload(folder: string) {
    const names = this.synthesiser?.names ?? [];
    await Promise.all(names.map((name) => this.bufferOf(`${folder}/${name}`)));
  }
  release(path?: string) {
    if (path !== undefined) return this.buffers.delete(path);
    this.buffers.clear();
    return true;
  }

  /** Makes sound possible at each touch, since a phone call or another app may have taken it away. */
  private wake() {
    this.pack.load().catch((error) => log.error("the sounds can't be loaded:", error));
    void this.synthesiser?.context.resume();
  }

  private async start(id: number) {
    const voice = this.voices.get(id)!;
    const context = this.synthesiser?.context;
    if (!context) return;
    const buffer = await this.bufferOf(voice.path);
    // It was stopped before it could start.
    if (this.voices.get(id) !== voice) return;
    if (!buffer) {
      this.voices.delete(id);
      return;
    }
    voice.source = new AudioBufferSourceNode(context, { buffer, loop: voice.loop });
    voice.gain = new GainNode(context);
    voice.source.connect(voice.gain).connect(this.synthesiser!.output);
    voice.source.onended = () => this.voices.delete(id);
    this.change(id, {});
    voice.source.start();
  }

  private change(id: number, members: Partial<Voice>) {
    const voice = this.voices.get(id);
    if (!voice) return;
    Object.assign(voice, members);
    if (voice.gain) voice.gain.gain.value = voice.isPaused ? 0 : voice.volume;
    if (voice.source) voice.source.playbackRate.value = voice.isPaused ? 0 : 1;
  }

  private bufferOf(path: string) {
    const known = this.buffers.get(path);
    if (known) return known;
    const made = this.makeBuffer(path).catch((error) => {
      log.error('输出err', error);
      return undefined;
    });
    this.buffers.set(path, made);
    return made;
  }

  /** A sound file of that path is used in place of a synthesised sound. */
  private async makeBuffer(path: string) {
    const { context, synthesise } = this.synthesiser!;
    const file = soundOf(path);
    if (file) {
      const answer = await fetch(file);
      return context.decodeAudioData(await answer.arrayBuffer());
    }
    const sound = synthesise(path.slice(path.lastIndexOf('/') + 1));
    if (!sound) log.warn(`no sound "${path}"`);
    return sound;
  }
}
