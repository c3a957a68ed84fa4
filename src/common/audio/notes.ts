const SCALE = ['C', 'C#', 'D', 'D#', 'E', 'F', 'F#', 'G', 'G#', 'A', 'A#', 'B'];

/** Semitones from the lowest C up to a note: "A4" is 57. */
export const semitonesOf = (note: string) => SCALE.indexOf(note.slice(0, -1)) + 12 * Number(note.slice(-1));
/** The frequency in Hz of a note with these semitones. */
export const pitchOf = (semitones: number) => 440 * 2 ** ((semitones - 57) / 12);
