import { clock } from './clock';
import { addPictures, addTexts } from './resources';

/** Seconds until a file that did not come is asked for again. */
const PAUSES = [0.5, 2, 4];

/** The files of each pack with their sizes; the build writes them into the page. Without a build there are none. */
function filesOf(pack: string): [file: string, size: number][] {
  const list = globalThis.document?.getElementById('packs')?.textContent;
  return Object.entries(list ? JSON.parse(list)[pack] : {});
}

/** Brings a file into the browser's cache. */
async function fetchFile(file: string, onBytes: (count: number) => void) {
  const answer = await fetch(import.meta.env.BASE_URL + file);
  if (!answer.ok || !answer.body) throw new Error(`${file}: ${answer.status}`);
  const reader = answer.body.getReader();
  for (let part = await reader.read(); !part.done; part = await reader.read()) onBytes(part.value.length);
}

/**
 * A large piece of the game that comes as a whole. Its files are fetched before they are imported, as often as it takes:
 * a browser remembers an import that failed, and never tries again.
 */
export class Pack<T> {
  /** How much of it is here, 0 to 1. */
  share = 0;
  private coming: Promise<T> | null = null;

  constructor(
    private readonly name: string,
    private readonly open: () => Promise<T>,
  ) {}

  /** One that could not be had may be asked for again. */
  load(): Promise<T> {
    this.coming ??= this.fetch().then(this.open);
    this.coming.catch(() => {
      this.coming = null;
    });
    return this.coming;
  }

  private async fetch() {
    const files = filesOf(this.name);
    const total = files.reduce((sum, [, size]) => sum + size, 0);
    const got = files.map(() => 0);
    const bring = async (index: number, pauses = PAUSES): Promise<void> => {
      try {
        got[index] = 0;
        await fetchFile(files[index]![0], (count) => {
          got[index]! += count;
          this.share = Math.min(0.99, got.reduce((sum, one) => sum + one, 0) / total);
        });
      } catch (error) {
        const [pause, ...later] = pauses;
        if (pause === undefined) throw error;
        await new Promise<void>((resolve) => clock.after(pause, resolve));
        await bring(index, later);
      }
    };
    await Promise.all(files.map((_, index) => bring(index)));
    this.share = 1;
  }
}

/** All pictures but those of the first scenes, and the targets' routes. Nothing is drawn in Node. */
export const picturePack = new Pack('pictures', async () => {
  if (import.meta.env.SSR) return;
  const { default: drawings, texts } = await import('virtual:pictures');
  addTexts(texts);
  addPictures(drawings);
});
