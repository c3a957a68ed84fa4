import { pitchOf, semitonesOf } from './notes';

/**
 * The parameters of the synthesiser, in its order. Frequencies in Hz, times in seconds. `shape` is the waveform: 0
 * sine, 1 triangle, 2 saw, 3 tangent, 4 noise, 5 square. A `filter` of -500 removes frequencies above 1000 Hz, one of
 * 500 those below.
 */
export const PARAMETERS = [
  'frequency',
  'attack',
  'sustain',
  'release',
  'shape',
  'shapeCurve',
  'slide',
  'deltaSlide',
  'pitchJump',
  'pitchJumpTime',
  'repeatTime',
  'noise',
  'modulation',
  'bitCrush',
  'delay',
  'sustainVolume',
  'decay',
  'tremolo',
  'filter',
] as const;
type Tone = Partial<Record<(typeof PARAMETERS)[number], number>> & {
  /** Seconds from the effect's start. */
  at?: number;
};

export interface Effect {
  /** The loudness of its loudest 400 ms in LUFS: see `loudness.ts`. Frequent effects are soft. */
  loudness: number;
  tones: Tone[];
}

const one = (loudness: number, ...tones: Tone[]): Effect => ({ loudness, tones });

/** Notes fit the music if they are white keys of a piano: both tunes use only those. */
const hz = (note: string) => pitchOf(semitonesOf(note));

/** Bell notes one after the other. */
const bells = (loudness: number, gap: number, notes: string) =>
  one(
    loudness,
    ...notes.split(' ').map((note, index, all) => ({
      at: index * gap,
      frequency: hz(note),
      attack: 0.003,
      sustain: 0.04,
      release: index === all.length - 1 ? 0.5 : 0.22,
      shape: 1,
      shapeCurve: 1.4,
    })),
  );

const hit = (frequency: number) => one(-34, { frequency, release: 0.05, shape: 1, noise: 0.3, slide: -10 });

const boom = (loudness: number, release: number, frequency = 300) =>
  one(
    loudness,
    { frequency, attack: 0.01, release, shape: 4, shapeCurve: 1.9, noise: 0.5, bitCrush: 0.3 },
    { frequency: 95, release: release * 0.6, slide: -0.6 },
  );

const COINS = ['G6', 'A6', 'C7'].map(hz);
/** Each coin jumps up by a fifth. */
const coins = (loudness: number, count: number) =>
  one(
    loudness,
    ...Array.from({ length: count }, (_, index) => {
      const frequency = COINS[index % COINS.length]!;
      return {
        at: index * 0.07,
        frequency,
        attack: 0.003,
        sustain: 0.03,
        release: 0.16,
        shape: 1,
        shapeCurve: 1.8,
        pitchJump: frequency / 2,
        pitchJumpTime: 0.05,
      };
    }),
  );

/** Noise without its treble: a roar, a rush of air or thunder. */
const rumble = (cutoff: number, tone: Tone): Tone => ({
  frequency: 260,
  shape: 4,
  shapeCurve: 1.9,
  noise: 0.5,
  filter: -cutoff / 2,
  ...tone,
});

/** For what other players do: softer and duller. */
const distant = (loudness: number, release: number) => one(loudness, rumble(700, { attack: 0.03, release }));

/** Two voices, some Hz apart, sound wide and alive. They begin out of step, so that their waves never all meet. */
const pair = (apart: number, tone: Tone & { frequency: number }): Tone[] => [
  tone,
  { ...tone, at: (tone.at ?? 0) + 0.0013, frequency: tone.frequency + apart },
];

/** A melody that repeats without a gap: each note fades until the next one begins. */
const running = (loudness: number, gap: number, notes: string) =>
  one(
    loudness,
    ...notes.split(' ').map((note, index) => ({
      at: index * gap,
      frequency: hz(note),
      attack: 0.004,
      release: gap - 0.004,
      shape: 1,
      shapeCurve: 0.8,
      slide: -0.5,
    })),
  );
/** A weapon's sound that goes on. With whole numbers of Hz, one second of it repeats without a seam. */
const beam = { attack: 0.05, sustain: 1.3, release: 0.3, shape: 2 };
/** Soft wooden ticks. */
const turning = running(-22, 0.14, 'G4 E4 G4 D4');
const hint = bells(-18, 0.09, 'G5 C6');

/** The game's effects by the last part of their path. */
export const effects: Record<string, Effect> = {
  // Windows
  click: one(-23, { frequency: 660, release: 0.05, slide: 5 }),
  open: one(-21, { frequency: 330, attack: 0.02, sustain: 0.02, release: 0.12, slide: 7 }),
  closed: one(-23, { frequency: 560, release: 0.1, slide: -7 }),
  reward: bells(-16, 0.08, 'C5 E5 G5 C6'),
  store: coins(-17, 3),
  sign_in: bells(-17, 0.08, 'E5 A5 D6'),
  exchange: coins(-17, 4),
  levelup: bells(-15, 0.1, 'C5 G5 C6 E6 G6'),

  // Shots and hits
  shoot: one(-30, { frequency: 880, release: 0.08, shape: 1, slide: -14 }),
  hit: hit(1500),
  hit_low: hit(1420),
  hit_high: hit(1590),
  little_dead: boom(-26, 0.22, 500),
  middle_dead: boom(-22, 0.4, 380),
  big_dead: boom(-16, 0.8),
  far_little_dead: distant(-35, 0.2),
  far_middle_dead: distant(-31, 0.35),
  far_big_dead: distant(-27, 0.6),
  far_boss_dead: distant(-23, 1),
  far_liuxingyu_boom: distant(-26, 0.7),
  explode: boom(-15, 0.9),
  boss_dead: boom(-13, 1.4, 220),
  mammon_dead: boom(-15, 1, 260),
  liuxingyu_boom: boom(-18, 1.1, 240),
  red_envelope_bomb_explosion: boom(-15, 0.9, 340),
  thunder: one(
    -16,
    rumble(4500, { frequency: 900, release: 0.14, noise: 1 }),
    rumble(900, { at: 0.06, attack: 0.03, release: 0.7 }),
    rumble(500, { at: 0.3, attack: 0.12, release: 0.9 }),
  ),
  /** Ice: falling notes of glass that shimmer. */
  freeze: one(
    -17,
    ...['E7', 'B6', 'G6', 'E6'].map((note, index) => ({
      at: index * 0.06,
      frequency: hz(note),
      attack: 0.004,
      sustain: 0.02,
      release: 0.3 + index * 0.1,
      repeatTime: 0.1,
      tremolo: 0.25,
    })),
  ),
  boss_coming: one(
    -15,
    ...[0, 0.5, 1].map((at) => ({
      at,
      frequency: 440,
      attack: 0.04,
      sustain: 0.28,
      release: 0.12,
      shape: 2,
      slide: 1.2,
      filter: -1600,
    })),
  ),
  specialplane113countdown: one(-18, { frequency: 880, sustain: 0.04, release: 0.1, shape: 5, filter: -2400 }),

  // Skills and weapons
  skill_select: one(-18, {
    frequency: hz('C5'),
    sustain: 0.03,
    release: 0.14,
    shape: 1,
    pitchJump: hz('C4'),
    pitchJumpTime: 0.05,
  }),
  skill_crazy: one(-17, {
    frequency: 160,
    attack: 0.05,
    sustain: 0.15,
    release: 0.3,
    shape: 2,
    slide: 5,
    filter: -2200,
  }),
  skill_lock: one(
    -18,
    { frequency: hz('D6'), sustain: 0.03, release: 0.05, shape: 1 },
    { at: 0.1, frequency: hz('G6'), sustain: 0.03, release: 0.09, shape: 1 },
  ),
  skill_scattering: one(
    -20,
    ...[0, 0.05, 0.1].map((at) => ({ at, frequency: 640, release: 0.09, shape: 1, slide: -9 })),
  ),
  laser_power_storage: one(
    -18,
    ...pair(3, { frequency: 220, attack: 0.6, sustain: 0.15, release: 0.15, shape: 2, slide: 1.4, filter: -800 }),
  ),
  flame_energy_storage: one(
    -18,
    rumble(900, { attack: 0.7, sustain: 0.05, release: 0.15 }),
    ...pair(2, { frequency: 110, attack: 0.6, sustain: 0.15, release: 0.15, shape: 2, slide: 0.45, filter: -400 }),
  ),
  laser_emission: one(
    -19,
    ...pair(1, { frequency: 220, ...beam, filter: -900 }),
    ...pair(2, { frequency: 880, ...beam, filter: -900, pitchJump: -440, pitchJumpTime: 0.05 }),
  ),
  flame_emission: one(
    -19,
    rumble(900, { attack: 0.1, sustain: 2, release: 0.5, repeatTime: 0.13, tremolo: 0.2 }),
    rumble(400, { frequency: 180, attack: 0.1, sustain: 2, release: 0.5, repeatTime: 0.31, tremolo: 0.3 }),
  ),
  black_hole: one(
    -19,
    ...pair(1, { frequency: 110, ...beam, attack: 0.3, filter: -450, repeatTime: 0.5, tremolo: 0.1 }),
    ...pair(-1, { frequency: 330, ...beam, attack: 0.3, filter: -450, repeatTime: 0.5, tremolo: 0.1 }),
  ),
  red_envelope_bomb_launch: one(
    -17,
    rumble(700, { attack: 0.03, release: 0.3 }),
    rumble(2000, { at: 0.06, attack: 0.16, release: 0.25 }),
  ),
  HongBaoSpeedUp: one(-17, {
    frequency: 260,
    attack: 0.05,
    sustain: 0.1,
    release: 0.3,
    shape: 2,
    slide: 8,
    filter: -2600,
  }),

  // Wins: the larger, the longer
  coin: coins(-28, 1),
  win_little: bells(-23, 0.07, 'C6 E6'),
  win_middle: bells(-20, 0.08, 'G5 C6 E6 G6'),
  win_big: bells(-15, 0.09, 'C5 E5 G5 C6 E6 G6 C7'),
  win_boss: bells(-12, 0.1, 'C5 E5 G5 C6 G5 C6 E6 G6 E6 G6 C7'),
  /** A bird's cry: up, a trill, and down. */
  phoneixVoice: one(
    -17,
    { frequency: hz('A5'), attack: 0.03, sustain: 0.05, release: 0.05, shape: 1, slide: 14 },
    { at: 0.1, frequency: hz('A6'), attack: 0.02, sustain: 0.25, release: 0.1, shape: 1, slide: -6, repeatTime: 0.07 },
    { at: 0.4, frequency: hz('G6'), attack: 0.03, sustain: 0.05, release: 0.4, shape: 1, slide: -2.5 },
  ),
  phoneixCoins: coins(-17, 8),
  Cash_cow: coins(-18, 5),
  yqs_settlement: coins(-16, 10),
  shuang: bells(-16, 0.07, 'G5 B5 D6 G6'),
  /** Plays while the reels run. */
  mammon_success: running(-18, 0.11, 'C5 E5 G5 C6 E6 C6 G5 E5'),
  monkey_King_success: bells(-16, 0.09, 'D5 G5 A5 D6'),
  'monkey_king _failed': bells(-18, 0.16, 'A4 F4 D4'),
  win_the_prize: bells(-16, 0.09, 'E5 G5 C6 E6'),
  finalDouble: bells(-17, 0.08, 'G5 C6 E6'),
  finalDouble2: bells(-16, 0.08, 'G5 C6 E6 G6'),

  // Draws and boxes
  Prizeplate_rotation_1: turning,
  Prizeplate_rotation_2: turning,
  start_the_lottery: one(-17, { frequency: 240, attack: 0.05, sustain: 0.1, release: 0.3, shape: 1, slide: 6 }),
  In_the_lottery: turning,
  /** A soft tick for each slot that the light passes. */
  lotteryChoose: one(-34, { frequency: hz('C6'), release: 0.025, shape: 1, slide: -6 }),
  lotterySelect: bells(-17, 0.08, 'A5 E6'),
  lucky_box: bells(-16, 0.07, 'C5 G5 D6 E6'),
  /** The lid, and what shines below it. */
  openBox: one(-17, { frequency: 200, release: 0.12, shape: 1, slide: -1 }, rumble(1200, { release: 0.08 }), {
    at: 0.1,
    frequency: hz('G5'),
    sustain: 0.08,
    release: 0.5,
    shape: 1,
    pitchJump: hz('G4'),
    pitchJumpTime: 0.09,
  }),
  red_open: bells(-16, 0.08, 'F5 A5 C6 F6'),

  // The tutorial
  guide_start: hint,
  guide_move: hint,
  guide_automatic: hint,
  guide_entrance: hint,
  guide_exchange: hint,
  guide_hidepackage: hint,
  guide_newmap: hint,
  guide_red: hint,
  PropsGuide: hint,
  HuoLiZhiGuide_1: hint,
  HuoLiZhiGuide_2: hint,
};
