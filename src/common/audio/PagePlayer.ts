import { clock } from '~/engine/clock';
import { bus } from '~/engine/events';
import { log } from '~/engine/log';
import { Pack } from '~/engine/packs';
import { presence } from '~/engine/presence';
import { soundOf } from '~/engine/resources';
import type { SoundPlayer } from '~/engine/sound';
import type { Sound } from './synthesiser';

/** Seconds after the first touch when the effects are made in advance. Earlier, that would delay the hall. */
const HEAD_START = 5;
/** Seconds between two sounds that are made in advance. */
const PAUSE = 0.05;
/** An effect that could only be heard more than these seconds late isn't played. */
const LONGEST_DELAY = 0.1;
/** Seconds that an effect waits at most while a touch wakes the audio context. */
const LONGEST_WAKING = 0.3;
/** Seconds in which a sound fades when it is stopped, or its volume changes. A sudden step would click. */
const FADE = 0.06;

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
  private readonly sounds = new Map<string, Promise<Sound | undefined>>();
  private synthesiser: Synthesiser | null = null;
  private readonly pack = new Pack('synthesiser', async () => {
    this.synthesiser = await import('./synthesiser');
    if (presence.isHidden) void this.synthesiser.context.suspend();
    for (const id of this.voices.keys()) void this.start(id);
    clock.after(HEAD_START, () => this.preload('audio'));
  });
  private last = 0;
  /** Resolves when the last attempt to resume the audio context has ended. */
  private waking = Promise.resolve();

  constructor() {
    // Before the game reacts to the touch with a sound.
    const first = { capture: true };
    for (const touch of ['pointerdown', 'pointerup', 'keydown']) addEventListener(touch, () => this.wake(), first);
    bus.on('onHideGame', () => this.synthesiser?.context.suspend());
    bus.on('onShowGame', () => this.resumeContext());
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
    const voice = this.voices.get(id);
    this.voices.delete(id);
    if (!voice?.source) return;
    this.fade(voice, 0);
    voice.source.stop(voice.source.context.currentTime + FADE);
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
    for (const name of this.synthesiser?.names ?? []) {
      await this.prepare(`${folder}/${name}`);
      await clock.wait(PAUSE);
    }
  }
  release(path?: string) {
    if (path !== undefined) return this.sounds.delete(path);
    this.sounds.clear();
    return true;
  }

  /** Makes sound possible at each touch, since a phone call or another app may have taken it away. */
  private wake() {
    this.pack.load().catch((error) => log.error("the sounds can't be loaded:", error));
    this.resumeContext();
  }

  private resumeContext() {
    const resumed = this.synthesiser?.context.resume().catch((error) => log.debug('no sound yet:', error));
    this.waking = Promise.race([resumed, clock.wait(LONGEST_WAKING)]);
  }

  private async start(id: number) {
    const voice = this.voices.get(id)!;
    const context = this.synthesiser?.context;
    if (!context) return;
    if (!voice.loop && context.state !== 'running') await this.waking;
    const asked = clock.now;
    const sound = await this.prepare(voice.path);
    // It was stopped before it could start.
    if (this.voices.get(id) !== voice) return;
    // A suspended context, as during a phone call, would play all effects at once when it is resumed.
    const isSilent = context.state !== 'running' || presence.isAway;
    const isLate = clock.now > asked + LONGEST_DELAY;
    if (!sound || (!voice.loop && (isSilent || isLate))) {
      this.voices.delete(id);
      return;
    }
    const playbackRate = voice.isPaused ? 0 : 1;
    voice.source = new AudioBufferSourceNode(context, { ...sound, loop: voice.loop, playbackRate });
    voice.gain = new GainNode(context, { gain: voice.isPaused ? 0 : voice.volume });
    voice.source.connect(voice.gain).connect(this.synthesiser!.output);
    voice.source.onended = () => this.voices.delete(id);
    voice.source.start();
  }

  private change(id: number, members: Partial<Voice>) {
    const voice = this.voices.get(id);
    if (!voice) return;
    Object.assign(voice, members);
    this.fade(voice, voice.isPaused ? 0 : voice.volume);
    if (voice.source) voice.source.playbackRate.value = voice.isPaused ? 0 : 1;
  }

  private fade({ gain }: Voice, volume: number) {
    gain?.gain.setTargetAtTime(volume, gain.context.currentTime, FADE / 5);
  }

  /** Makes a sound once. */
  private prepare(path: string) {
    const known = this.sounds.get(path);
    if (known) return known;
    const made = this.makeSound(path).catch((error) => {
      log.error('输出err', error);
      return undefined;
    });
    this.sounds.set(path, made);
    return made;
  }

  /** A sound file of that path is used in place of a synthesised sound. */
  private async makeSound(path: string) {
    const { context, synthesise } = this.synthesiser!;
    const file = soundOf(path);
    if (file) {
      const answer = await fetch(file);
      return { buffer: await context.decodeAudioData(await answer.arrayBuffer()) };
    }
    const sound = await synthesise(path.slice(path.lastIndexOf('/') + 1));
    if (!sound) log.warn(`no sound "${path}"`);
    return sound;
  }
}
