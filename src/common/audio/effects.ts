/**
 * The parameters of the synthesiser, in its order. Frequencies in Hz, times in seconds. `shape` is the waveform: 0
 * sine, 1 triangle, 2 saw, 3 tangent, 4 noise, 5 square. A `filter` below 0 removes higher frequencies, one above 0
 * lower ones.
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

/** Bell notes one after the other. */
const bells = (loudness: number, gap: number, ...notes: number[]) =>
  one(
    loudness,
    ...notes.map((frequency, index) => ({
      at: index * gap,
      frequency,
      sustain: 0.04,
      release: index === notes.length - 1 ? 0.5 : 0.22,
      shape: 1,
      shapeCurve: 1.4,
    })),
  );

const boom = (loudness: number, release: number, frequency = 300) =>
  one(
    loudness,
    { frequency, attack: 0.01, release, shape: 4, shapeCurve: 1.9, noise: 0.5, bitCrush: 0.3 },
    { frequency: 95, release: release * 0.6, slide: -0.6 },
  );

const coins = (loudness: number, count: number) =>
  one(
    loudness,
    ...Array.from({ length: count }, (_, index) => ({
      at: index * 0.07,
      frequency: 1500 + (index % 3) * 180,
      sustain: 0.03,
      release: 0.16,
      shape: 1,
      shapeCurve: 1.8,
      pitchJump: 750,
      pitchJumpTime: 0.05,
    })),
  );

/** For what other players do: softer and duller. */
const distant = (loudness: number, release: number) =>
  one(loudness, { frequency: 260, attack: 0.03, release, shape: 4, shapeCurve: 1.9, noise: 0.5, filter: -350 });

const charging = (frequency: number) =>
  one(-14, {
    frequency,
    attack: 0.5,
    sustain: 0.3,
    release: 0.15,
    shape: 2,
    slide: 1.5,
    filter: -1800,
    modulation: 12,
  });

const hint = bells(-16, 0.09, 784, 1047);
/** Soft wooden ticks, as a loop without a gap. */
const turning = one(
  -22,
  ...[392, 330, 392, 294].map((frequency, index) => ({
    at: index * 0.14,
    frequency,
    attack: 0.004,
    release: 0.136,
    shape: 1,
    shapeCurve: 0.8,
    slide: -0.5,
  })),
);

/** The game's effects by the last part of their path. */
export const effects: Record<string, Effect> = {
  // Windows
  click: one(-23, { frequency: 660, release: 0.05, slide: 5 }),
  open: one(-19, { frequency: 330, attack: 0.02, sustain: 0.02, release: 0.12, slide: 7 }),
  closed: one(-23, { frequency: 560, release: 0.1, slide: -7 }),
  reward: bells(-14, 0.08, 523, 659, 784, 1047),
  store: coins(-16, 3),
  sign_in: bells(-16, 0.08, 659, 880, 1175),
  exchange: coins(-15, 4),
  levelup: bells(-11, 0.1, 523, 784, 1047, 1319, 1568),

  // Shots and hits
  shoot: one(-30, { frequency: 880, release: 0.08, shape: 1, slide: -14 }),
  hit: one(-34, { frequency: 1500, release: 0.05, shape: 1, noise: 0.3, slide: -10 }),
  little_dead: boom(-26, 0.22, 500),
  middle_dead: boom(-21, 0.4, 380),
  big_dead: boom(-15, 0.8),
  far_little_dead: distant(-35, 0.2),
  far_middle_dead: distant(-31, 0.35),
  far_big_dead: distant(-27, 0.6),
  far_boss_dead: distant(-23, 1),
  far_liuxingyu_boom: distant(-26, 0.7),
  explode: boom(-14, 0.9),
  boss_dead: boom(-12, 1.4, 220),
  mammon_dead: boom(-14, 1, 260),
  liuxingyu_boom: boom(-14, 1.1, 240),
  red_envelope_bomb_explosion: boom(-14, 0.9, 340),
  thunder: one(
    -11,
    { frequency: 900, release: 0.12, shape: 4, shapeCurve: 1.2, noise: 1 },
    { at: 0.08, frequency: 120, attack: 0.03, release: 1.1, shape: 4, shapeCurve: 2, noise: 0.8, filter: -700 },
  ),
  freeze: one(-11, { frequency: 1900, attack: 0.02, sustain: 0.1, release: 0.6, shape: 1, modulation: 60, slide: -2 }),
  boss_coming: one(
    -12,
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
  specialplane113countdown: one(-17, { frequency: 880, sustain: 0.04, release: 0.1, shape: 5, filter: -2400 }),

  // Skills and weapons
  skill_select: one(-18, {
    frequency: 520,
    sustain: 0.03,
    release: 0.14,
    shape: 1,
    pitchJump: 260,
    pitchJumpTime: 0.05,
  }),
  skill_crazy: one(-15, {
    frequency: 160,
    attack: 0.05,
    sustain: 0.15,
    release: 0.3,
    shape: 2,
    slide: 5,
    filter: -2200,
  }),
  skill_lock: one(
    -15,
    { frequency: 1200, sustain: 0.03, release: 0.05, shape: 1 },
    { at: 0.1, frequency: 1600, sustain: 0.03, release: 0.09, shape: 1 },
  ),
  skill_scattering: one(
    -21,
    ...[0, 0.05, 0.1].map((at) => ({ at, frequency: 640, release: 0.09, shape: 1, slide: -9 })),
  ),
  laser_power_storage: charging(220),
  flame_energy_storage: charging(140),
  laser_emission: one(-11, {
    frequency: 1100,
    attack: 0.02,
    sustain: 0.5,
    release: 0.4,
    shape: 2,
    slide: -1,
    filter: -3000,
  }),
  flame_emission: one(-5, {
    frequency: 180,
    attack: 0.05,
    sustain: 0.4,
    release: 0.5,
    shape: 4,
    shapeCurve: 1.6,
    noise: 0.4,
  }),
  black_hole: one(
    -17,
    { frequency: 90, attack: 0.3, sustain: 0.6, release: 0.6, modulation: 5, slide: -0.1 },
    { frequency: 270, attack: 0.3, sustain: 0.6, release: 0.6, shape: 2, modulation: 7, slide: -0.3, filter: -700 },
  ),
  red_envelope_bomb_launch: one(-9, { frequency: 300, attack: 0.03, release: 0.4, shape: 4, noise: 0.3, slide: 4 }),
  HongBaoSpeedUp: one(-15, {
    frequency: 260,
    attack: 0.05,
    sustain: 0.1,
    release: 0.3,
    shape: 2,
    slide: 8,
    filter: -2600,
  }),

  // Wins: the larger, the longer
  coin: coins(-26, 1),
  win_little: bells(-21, 0.07, 1047, 1319),
  win_middle: bells(-17, 0.08, 784, 1047, 1319, 1568),
  win_big: bells(-13, 0.09, 523, 659, 784, 1047, 1319, 1568, 2093),
  win_boss: bells(-11, 0.1, 523, 659, 784, 1047, 784, 1047, 1319, 1568, 1319, 1568, 2093),
  phoneixVoice: one(-9, {
    frequency: 1300,
    attack: 0.06,
    sustain: 0.2,
    release: 0.5,
    shape: 1,
    modulation: 14,
    slide: 2,
  }),
  phoneixCoins: coins(-13, 8),
  Cash_cow: coins(-15, 5),
  yqs_settlement: coins(-12, 10),
  shuang: bells(-14, 0.07, 784, 988, 1175, 1568),
  mammon_success: bells(-12, 0.1, 523, 659, 784, 1047, 1319),
  monkey_King_success: bells(-12, 0.09, 587, 740, 880, 1175),
  'monkey_king _failed': bells(-15, 0.16, 440, 370, 294),
  win_the_prize: bells(-12, 0.09, 659, 784, 1047, 1319),
  finalDouble: bells(-15, 0.08, 784, 1047, 1319),
  finalDouble2: bells(-13, 0.08, 784, 1047, 1319, 1568),

  // Draws and boxes
  Prizeplate_rotation_1: turning,
  Prizeplate_rotation_2: turning,
  start_the_lottery: one(-13, { frequency: 240, attack: 0.05, sustain: 0.1, release: 0.3, shape: 1, slide: 6 }),
  In_the_lottery: turning,
  lotteryChoose: one(-26, { frequency: 880, release: 0.05, shape: 1 }),
  lotterySelect: bells(-14, 0.08, 880, 1319),
  lucky_box: bells(-14, 0.07, 659, 831, 988, 1319),
  openBox: one(
    -10,
    { frequency: 200, release: 0.12, shape: 4, noise: 0.2 },
    { at: 0.1, frequency: 784, sustain: 0.08, release: 0.5, shape: 1, pitchJump: 392, pitchJumpTime: 0.09 },
  ),
  red_open: bells(-13, 0.08, 698, 880, 1047, 1397),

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
