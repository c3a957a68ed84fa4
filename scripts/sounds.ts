import { openPage } from '../test/help/browser';

type Row = Awaited<ReturnType<typeof import('./sounds/measure').measureSounds>>[number];

/** Prints the length, loudness and treble of all sounds, the loudest first, to judge new ones. */
export async function main() {
  const { page, close } = await openPage('/scripts/bench/empty.html');
  try {
    const rows = await page.evaluate<Row[]>("import('/scripts/sounds/measure.ts').then((it) => it.measureSounds())");
    console.log('                           seconds    LUFS  above 6 kHz');
    for (const { name, seconds, loudness, treble } of rows.sort((a, b) => b.loudness - a.loudness)) {
      const share = `${(100 * treble).toFixed()} %`;
      console.log(name.padEnd(27), seconds.toFixed(2).padStart(6), loudness.toFixed(1).padStart(7), share.padStart(12));
    }
  } finally {
    await close();
  }
}
