/**
 * Holds music as plain data: a table from names to tunes, each with one tempo for all its parts. A
 * part's chords and melody run in parallel, bar by bar, while its pattern, bass and drums are
 * given once for all of its bars. A bar has eight eighths, or four quarters, so at a tempo of 96
 * it takes 4 * 60 / 96 = 2.5 seconds, and the 16 bars of that tune take 40.
 */
export interface Tune {
  /** Quarters a minute. */
  tempo: number;
  parts: Part[];
}

/** A chord for each bar, and a melody in eighths ("-" holds a note, "." rests). */
interface Part {
  /**
   * The index is the bar: `chords[3]`, an F in `bgm_home`, goes with `melody[3]`. Each part below
   * has 16 entries in both lists, so adding or removing a bar means changing both.
   */
  chords: string[];
  /** For each bar. */
  melody: string[];
  /**
   * The notes that accompany the melody, spread evenly over each bar: 0 to 2 for those of the chord, 3 for the lowest one
   * an octave higher.
   */
  pattern: number[];
  /** Bass notes fall on these eighths. */
  bass: number[];
  drums: boolean;
}

/**
 * Any string is accepted as a key, so the compiler doesn't report a misspelt name. A bar of melody
 * needs eight entries, since held and silent eighths count too: 'A4 - - - . . C5 D5' is a note of
 * four eighths, a rest of two and two short notes.
 */
export const tunes: Record<string, Tune> = {
  bgm_home: {
    tempo: 96,
    parts: [
      {
        chords: ['C', 'G', 'Am', 'F', 'C', 'G', 'F', 'G', 'Am', 'Em', 'F', 'C', 'Dm', 'G', 'C', 'G'],
        melody: [
          'G4 - E5 - D5 C5 D5 -',
          'B4 - D5 - C5 B4 G4 -',
          'A4 - C5 - E5 - D5 C5',
          'A4 - - - . . C5 D5',
          'E5 - G5 - E5 D5 C5 -',
          'D5 - B4 - G4 - A4 B4',
          'C5 - A4 - F4 A4 C5 -',
          'B4 - - D5 - - . .',
          'E5 - - D5 C5 - A4 -',
          'B4 - - G4 B4 - E5 -',
          'F5 - E5 - C5 - A4 -',
          'G4 - - - E4 G4 C5 -',
          'D5 - F5 - E5 D5 C5 -',
          'B4 - D5 - G5 - F5 -',
          'E5 - - - C5 - - -',
          'D5 - - - . . . .',
        ],
        pattern: [0, 1, 2, 3, 2, 1, 2, 1],
        bass: [0, 3, 4],
        drums: false,
      },
    ],
  },
  bgm_room: {
    tempo: 132,
    parts: [
      {
        chords: ['Am', 'F', 'C', 'G', 'Am', 'F', 'G', 'Em', 'F', 'G', 'Am', 'C', 'F', 'G', 'Am', 'Am'],
        melody: [
          'A4 - - C5 E5 - D5 C5',
          'C5 - A4 - F4 - A4 C5',
          'G4 - - C5 E5 - G5 -',
          'D5 - B4 - G4 - B4 D5',
          'E5 - - D5 C5 - A4 -',
          'F5 - E5 - C5 - A4 -',
          'G5 - - F5 D5 - B4 -',
          'E5 - - - - - B4 -',
          'C5 - - D5 F5 - E5 D5',
          'D5 - - E5 G5 - F5 E5',
          'E5 - A5 - G5 - E5 -',
          'G5 - E5 - C5 - D5 E5',
          'F5 - - E5 C5 - A4 -',
          'D5 - - C5 B4 - G4 -',
          'A4 - C5 - E5 - A5 -',
          'A5 - - - . . . .',
        ],
        pattern: [0, 2, 3, 2, 0, 2, 3, 2],
        bass: [0, 1, 2, 3, 4, 5, 6, 7],
        drums: true,
      },
      // Calmer, without drums
      {
        chords: ['F', 'C', 'G', 'Am', 'F', 'C', 'Dm', 'G', 'Am', 'Em', 'F', 'C', 'Dm', 'Am', 'F', 'G'],
        melody: [
          'C5 - - - A4 - - -',
          'G4 - - - - - . .',
          'B4 - - - D5 - - -',
          'C5 - - - - - . .',
          'A4 - - - C5 - F5 -',
          'E5 - - - - - D5 C5',
          'D5 - - - F5 - E5 -',
          'D5 - - - - - . .',
          'E5 - - - C5 - - -',
          'B4 - - - - - . .',
          'C5 - - - A4 - C5 -',
          'G4 - - - - - . .',
          'F5 - - E5 D5 - - -',
          'C5 - - - E5 - - -',
          'A5 - - G5 F5 - C5 -',
          'D5 - - B4 G4 - - -',
        ],
        pattern: [0, 2, 3, 2],
        bass: [0, 4],
        drums: false,
      },
    ],
  },
};
