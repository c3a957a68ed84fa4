import { clock } from '~/engine/clock';
import { log } from '~/engine/log';
import { speaker } from '~/engine/sound';
import { storage } from '~/engine/storage';

/** Seconds between the starts of two effects with the same name. */
const GAP = 0.03;
/** Seconds that an effect may wait for its turn. One that would wait longer isn't played. */
const LONGEST_WAIT = 0.08;
/** The volume of an effect that had to wait, as a share. */
const ECHO = 0.3;

/**
 * Plays music and effects, and keeps the player's switches for music, effects and vibration. Sounds have paths:
 * "audio/click".
 */
class AudioManagerService {
  private switchMusic = true;
  private switchEffect = true;
  private phoneVibrate = true;
  private musicVolume = 1;
  private effectVolume = 1;
  private music: { path: string; loop: boolean; id: number } | null = null;
  /** The id of the sound started last, for each path. */
  private readonly latest = new Map<string, number>();
  /** When the next sound may start, for each path. */
  private readonly turns = new Map<string, number>();
  private effects: { id: number; loop: boolean }[] = [];

  /** Reads the stored switches and volumes. */
  init() {
    const volumes = storage.getRecord('audio');
    this.effectVolume = Number(volumes?.effect) || 1;
    this.musicVolume = Number(volumes?.music) || 1;
    const switches = storage.getRecord('audioSwitch');
    if (switches) this.initSwitch(switches.switchMusic !== false, switches.switchEffect !== false);
    this.phoneVibrate = storage.getRecord('phoneVibrate')?.vibrate !== false;
  }

  initSwitch(music = true, effect = true) {
    this.switchMusic = music;
    this.switchEffect = effect;
    this.setMusicVolume(music ? 1 : 0);
  }

  switchMusicFunc() {
    this.switchMusic = !this.switchMusic;
    this.setMusicVolume(this.switchMusic ? 1 : 0);
    this.storeSwitches();
  }
  /** Switching effects off silences loops at once. Others play to their end, like the click on the switch itself. */
  switchEffectFunc() {
    this.switchEffect = !this.switchEffect;
    this.setEffectVolume(this.switchEffect ? 1 : 0);
    this.storeSwitches();
  }
  /** Turns vibration on or off. It takes no value. */
  setPhoneVibrate() {
    this.phoneVibrate = !this.phoneVibrate;
    storage.set('phoneVibrate', JSON.stringify({ vibrate: this.phoneVibrate }));
  }
  getSwitchMusic() {
    return this.switchMusic;
  }
  getSwitchEffect() {
    return this.switchEffect;
  }
  getPhoneVibrate() {
    return this.phoneVibrate;
  }

  setMusicVolume(volume: number) {
    this.musicVolume = volume;
    if (this.music) speaker.player.setVolume(this.music.id, volume);
    this.storeVolumes();
  }
  setEffectVolume(volume: number) {
    this.effectVolume = volume;
    for (const { id, loop } of this.effects) if (loop) speaker.player.setVolume(id, volume);
    this.storeVolumes();
  }

  /** Plays an effect. If many equal ones come at once, as after a bomb, only a few are played, one after the other. */
  playEffect(path: string, loop = false) {
    const wait = loop ? 0 : Math.max(0, (this.turns.get(path) ?? 0) - clock.now);
    if (wait > LONGEST_WAIT) return;
    this.turns.set(path, clock.now + wait + GAP);
    if (wait) clock.after(wait, () => this.startEffect(path, loop, ECHO));
    else this.startEffect(path, loop);
  }
  /** Starts a loop and returns a function that ends this one only, since other code may play the same sound. */
  playLoop(path: string): () => void {
    const id = this.startEffect(path, true);
    return () => {
      if (id !== undefined) speaker.player.stop(id);
    };
  }
  private startEffect(path: string, loop: boolean, share = 1) {
    if (!this.switchEffect) return undefined;
    const id = speaker.player.play(path, { loop, volume: share * this.effectVolume });
    this.latest.set(path, id);
    this.effects = this.effects.filter((one) => speaker.player.isPlaying(one.id)).concat({ id, loop });
    return id;
  }
  setStopEffect(path: string) {
    this.withLatest(path, (id) => speaker.player.stop(id));
  }
  setStopAllEffect() {
    for (const { id } of this.effects.splice(0)) speaker.player.stop(id);
  }

  /** Replaces the music. If the same tune is playing, it goes on. While music is switched off it plays at volume 0. */
  playMusic(path: string, loop = false) {
    if (loop && this.music?.path === path && this.isMusicPlaying()) return;
    this.setStopMusic();
    this.music = { path, loop, id: speaker.player.play(path, { loop, volume: this.musicVolume }) };
  }
  setStopMusic() {
    if (this.music) speaker.player.stop(this.music.id);
    this.music = null;
  }
  isMusicPlaying() {
    return this.music !== null && speaker.player.isPlaying(this.music.id);
  }

  private withLatest(path: string, run: (id: number) => void) {
    const id = this.latest.get(path);
    if (id !== undefined) run(id);
    // While effects are off none is started, so a missing one is no error.
    else if (this.switchEffect) log.error(`【音频】音效文件${path}不存在`);
  }
  private storeVolumes() {
    storage.set('audio', JSON.stringify({ effect: this.effectVolume, music: this.musicVolume }));
  }
  private storeSwitches() {
    const { switchEffect, switchMusic } = this;
    storage.set('audioSwitch', JSON.stringify({ switchEffect, switchMusic }));
  }

  // For callers outside the game: the phone app, host pages and the console

  getMusicVolume() {
    return this.musicVolume;
  }

  getEffectVolume() {
    return this.effectVolume;
  }

  setPauseEffect(path: string) {
    this.withLatest(path, (id) => speaker.player.pause(id));
  }

  setResumeEffect(path: string) {
    this.withLatest(path, (id) => speaker.player.resume(id));
  }

  setPauseAllEffect() {
    for (const { id } of this.effects) speaker.player.pause(id);
  }

  setResumeAllEffect() {
    for (const { id } of this.effects) speaker.player.resume(id);
  }

  /** Starts the current music from its beginning. */
  replayMusic() {
    const { music } = this;
    this.setStopMusic();
    if (music) this.playMusic(music.path, music.loop);
  }

  setPauseMusic() {
    if (this.music) speaker.player.pause(this.music.id);
  }

  setResumeMusic() {
    if (this.music) speaker.player.resume(this.music.id);
  }

  /** Prepares a folder's sounds before they are first played. */
  reLoadRes(folder: string) {
    speaker.player.preload(folder).then(
      () => log.debug('音频资源加载完毕'),
      (error) => log.error('【音频】资源加载错误', error),
    );
  }

  /** Frees the memory of a sound. */
  releaseAudio(path: string) {
    if (!speaker.player.release(path)) log.error(`【音频】资源${path}不存在， 释放失败`);
  }

  releaseAllAudio() {
    speaker.player.release();
  }
}
export const AudioManager = new AudioManagerService();
