/*
 * Checks the sound tables against the names used in the sources, the loudness measure against
 * known levels, and `AudioManager` through a fake player put into `speaker.player`. The manager
 * and the storage are shared by the tests, so those that use them first set the switches and
 * install a new player.
 */
import { expect, test, vi } from 'vitest';
import { clock } from '~/engine/clock';
import { log } from '~/engine/log';
import { type SoundPlayer, speaker } from '~/engine/sound';
import { storage } from '~/engine/storage';
import { AudioManager } from './AudioManager';
import { effects } from './effects';
import { loudnessOf } from './loudness';
import { tunes } from './tunes';

test('every sound that the code names exists, and every bar of music is complete', () => {
  const sources: Record<string, string> = import.meta.glob(['/src/**/*.ts', '!/src/**/*.test.ts'], {
    query: '?raw',
    import: 'default',
    eager: true,
  });
  // Finds only literals in single quotes, such as 'audio/click', which gives "click". A path put
  // together at run time isn't checked.
  const named = Object.values(sources).flatMap((source) =>
    [...source.matchAll(/'audio\/([^']+)'/g)].map(([, name]) => name!),
  );
  expect(named.filter((name) => !(name in effects || name in tunes))).toEqual([]);
  for (const { chords, melody } of Object.values(tunes).flatMap(({ parts }) => parts)) {
    // `renderTune` reads one melody bar for each chord and would throw at a missing one. A ninth
    // step would sound in the next bar.
    expect(melody.length).toBe(chords.length);
    for (const bar of melody) expect(bar.split(' ').length).toBe(8);
  }
});

test('loudness is what the ear hears of the loudest moment', () => {
  const tone = (frequency: number, seconds: number) =>
    Array.from({ length: seconds * 48000 }, (_, index) => Math.sin((index * 2 * Math.PI * frequency) / 48000));
  // The reference of the standard: a full tone on both speakers has 0 LUFS.
  expect(loudnessOf(tone(997, 1), 48000)).toBeCloseTo(0, 1);
  // A tenth of a second fills a quarter of the 400 ms window: 10 * log10(0.25) is about -6. The
  // tone of 0 Hz is silence.
  expect(loudnessOf([...tone(997, 0.1), ...tone(0, 2)], 48000)).toBeCloseTo(-6, 1);
  expect(loudnessOf(tone(30, 1), 48000)).toBeLessThan(-4);
  expect(loudnessOf(tone(8000, 1), 48000)).toBeGreaterThan(3);
});

/**
 * Keeps stopped voices at volume 0 instead of deleting them, since ids come from the map's size
 * and would otherwise repeat. A muted voice therefore counts as not playing, unlike in
 * `PagePlayer`.
 */
class RecordingPlayer implements SoundPlayer {
  voices = new Map<number, { path: string; volume: number }>();
  play(path: string, { volume }: { volume: number }) {
    const id = this.voices.size + 1;
    this.voices.set(id, { path, volume });
    return id;
  }
  stop(id: number) {
    this.setVolume(id, 0);
  }
  setVolume(id: number, volume: number) {
    this.voices.get(id)!.volume = volume;
  }
  pause() {}
  resume() {}
  isPlaying(id: number) {
    return (this.voices.get(id)?.volume ?? 0) > 0;
  }
  preload = () => Promise.resolve();
  release = () => true;
}

test('music plays silently while it is off; stored switches survive a restart, damaged ones count as on', () => {
  vi.spyOn(log.sink, 'warn').mockImplementation(() => {});
  const player = new RecordingPlayer();
  speaker.player = player;
  const audible = () => [...player.voices.values()].filter(({ volume }) => volume > 0).map(({ path }) => path);

  AudioManager.switchMusicFunc();
  // Stands for the restart: the switch was turned before it and must still be off after it.
  AudioManager.init();
  expect([AudioManager.getSwitchMusic(), AudioManager.getSwitchEffect()]).toEqual([false, true]);
  AudioManager.playMusic('audio/bgm_home', true);
  AudioManager.playMusic('audio/bgm_room', true);
  AudioManager.playEffect('audio/Prizeplate_rotation_1', true);
  expect(audible()).toEqual(['audio/Prizeplate_rotation_1']);
  AudioManager.switchMusicFunc();
  AudioManager.setStopEffect('audio/Prizeplate_rotation_1');
  // Only the music asked for last is heard once the switch is on again.
  expect(audible()).toEqual(['audio/bgm_room']);
  AudioManager.playEffect('audio/Prizeplate_rotation_1', true);
  AudioManager.playEffect('audio/click');
  AudioManager.switchEffectFunc();
  AudioManager.playEffect('audio/closed');
  // The click on the switch itself plays on.
  expect(audible()).toEqual(['audio/bgm_room', 'audio/click']);

  for (const key of ['audio', 'audioSwitch', 'phoneVibrate']) storage.set(key, '{damaged');
  AudioManager.init();
  expect(AudioManager.getPhoneVibrate()).toBe(true);
});

test('of thirty equal effects in one frame only a few are played', () => {
  AudioManager.initSwitch();
  const player = new RecordingPlayer();
  speaker.player = player;
  const volumes = () => [...player.voices.values()].map(({ volume }) => volume);
  for (let victim = 0; victim < 30; victim++) AudioManager.playEffect('audio/little_dead');
  AudioManager.playEffect('audio/big_dead');
  expect(volumes()).toEqual([1, 1]);
  clock.advance(1);
  // The thirty requests end as three voices: one at full volume at once, and two soft ones that
  // appear only when the clock moves on. The other full one is `big_dead`, which the crowd doesn't
  // hold back.
  expect(volumes()).toEqual([1, 1, 0.3, 0.3]);
  AudioManager.playEffect('audio/little_dead');
  expect(volumes().length).toBe(5);
});
