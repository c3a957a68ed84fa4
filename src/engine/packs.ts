import { clock, type Timer } from './clock';
import { addPictures } from './resources';

/** Seconds until a file that did not come is asked for again. */
const PAUSES = [0.5, 2, 4];

/** Seconds without a byte after which a download counts as failed: a line that has died says so only minutes later. */
const PATIENCE = 8;

/** The files of each pack with their sizes, as the page lists them. Node has none, nor has a program without a build. */
function filesOf(pack: string): [file: string, size: number][] {
  const list = globalThis.document?.getElementById('packs')?.textContent;
  return Object.entries((list && JSON.parse(list)[pack]) || {});
}

/** What the host has no more: asked for again, it would say the same. */
class GoneError extends Error {}

async function fetchText(file: string, onBytes: (count: number) => void) {
  const attempt = new AbortController();
  let silence: Timer | undefined;
  const expectNews = () => {
    silence?.cancel();
    silence = clock.after(PATIENCE, () => attempt.abort());
  };
  expectNews();
  try {
    const answer = await fetch(import.meta.env.BASE_URL + file, { signal: attempt.signal });
    // Some hosts send their page for whatever they don't have.
    const isPage = answer.headers.get('Content-Type')?.startsWith('text/html');
    if (isPage || (answer.status >= 400 && answer.status < 500)) throw new GoneError(`${file}: ${answer.status}`);
    if (!answer.ok || !answer.body) throw new Error(`${file}: ${answer.status}`);
    const reader = answer.body.getReader();
    const decoder = new TextDecoder();
    let text = '';
    for (let part = await reader.read(); !part.done; part = await reader.read()) {
      expectNews();
      onBytes(part.value.length);
      text += decoder.decode(part.value, { stream: true });
    }
    return text;
  } finally {
    silence?.cancel();
  }
}

/**
 * A large piece of the game that comes as a whole. Its files are fetched before it is opened, as often as it takes: a
 * browser remembers an import that failed, and never tries again.
 */
export class Pack<T> {
  /** How much of it is here, 0 to 1. */
  share = 0;
  /** Only a new start can bring it: a newer version has taken its place. */
  isGone = false;
  private coming: Promise<T> | null = null;

  constructor(
    private readonly name: string,
    private readonly open: (texts: string[]) => T | Promise<T>,
  ) {}

  /** One that could not be had may be asked for again. */
  load(): Promise<T> {
    this.coming ??= this.fetch().then(this.open);
    this.coming.catch((error) => {
      this.coming = null;
      // What has come and can't be opened belongs to another version.
      this.isGone = error instanceof GoneError || this.share === 1;
    });
    return this.coming;
  }

  private async fetch() {
    this.isGone = false;
    const files = filesOf(this.name);
    const total = files.reduce((sum, [, size]) => sum + size, 0);
    const got = files.map(() => 0);
    const bring = async (index: number, pauses = PAUSES): Promise<string> => {
      try {
        got[index] = 0;
        return await fetchText(files[index]![0], (count) => {
          got[index]! += count;
          this.share = Math.min(0.99, got.reduce((sum, one) => sum + one, 0) / total);
        });
      } catch (error) {
        const [pause, ...later] = pauses;
        if (pause === undefined || error instanceof GoneError) throw error;
        await new Promise<void>((resolve) => clock.after(pause, resolve));
        return bring(index, later);
      }
    };
    const texts = await Promise.all(files.map((_, index) => bring(index)));
    this.share = 1;
    return texts;
  }
}

/** A line for each resource: its name and its text. */
function addLines([lines]: string[]) {
  if (lines) addPictures(Object.fromEntries(lines.split('\n').map((line) => line.split('\t'))));
}
/** All pictures but those of the first scenes and of the tables. Nothing is drawn in Node. */
export const picturePack = new Pack('pictures', addLines);
/** The pictures that only a table shows, and the targets' routes. */
export const tablePack = new Pack('table', addLines);
