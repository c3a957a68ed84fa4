import { clock, type Timer } from './clock';
import { addPictures } from './resources';

/** Seconds before each new try, if a file could not be loaded. */
const PAUSES = [0.5, 2, 4];

/**
 * Seconds without a byte after which a download counts as failed. Browsers report a dead connection only minutes later.
 */
const TIMEOUT = 8;

/** A pack's files with their sizes, as the page of a build lists them. In Node and in development there are none. */
function filesOf(pack: string): [file: string, size: number][] {
  const list = globalThis.document?.getElementById('packs')?.textContent;
  return Object.entries((list && JSON.parse(list)[pack]) || {});
}

/** The host no longer has the file, so another try would fail, too. */
class GoneError extends Error {}

/** A file came, but not with its length: an operator was still uploading it, or a proxy has cut it. */
class LengthError extends Error {}

async function fetchText(file: string, cache: RequestCache, onBytes: (count: number) => void) {
  const attempt = new AbortController();
  let timeout: Timer | undefined;
  const restartTimeout = () => {
    timeout?.cancel();
    timeout = clock.after(TIMEOUT, () => attempt.abort());
  };
  restartTimeout();
  try {
    const answer = await fetch(import.meta.env.BASE_URL + file, { signal: attempt.signal, cache });
    // Some hosts send their start page in place of an error 404.
    const isPage = answer.headers.get('Content-Type')?.startsWith('text/html');
    if (isPage || (answer.status >= 400 && answer.status < 500)) throw new GoneError(`${file}: ${answer.status}`);
    if (!answer.ok || !answer.body) throw new Error(`${file}: ${answer.status}`);
    const reader = answer.body.getReader();
    const decoder = new TextDecoder();
    let text = '';
    for (let part = await reader.read(); !part.done; part = await reader.read()) {
      restartTimeout();
      onBytes(part.value.length);
      text += decoder.decode(part.value, { stream: true });
    }
    return text;
  } finally {
    timeout?.cancel();
  }
}

/**
 * A large part of the game that is loaded as a whole. Its files are fetched, with several tries, before the pack is
 * opened: a browser never repeats an import that has failed.
 */
export class Pack<T> {
  /** How much of it is loaded, 0 to 1. */
  share = 0;
  /** A newer version has replaced the files: only a restart of the game helps. */
  isGone = false;
  private coming: Promise<T> | null = null;

  constructor(
    private readonly name: string,
    private readonly open: (texts: string[], files: string[]) => T | Promise<T>,
  ) {}

  /** Loads the pack once. After a failure the next call tries again. */
  load(): Promise<T> {
    this.coming ??= this.fetch().then((texts) => {
      const files = filesOf(this.name).map(([file]) => file);
      return this.open(texts, files);
    });
    this.coming.catch((error) => {
      this.coming = null;
      // Files that are complete but can't be opened belong to another version.
      this.isGone = error instanceof GoneError || this.share === 1;
    });
    return this.coming;
  }

  private async fetch() {
    this.isGone = false;
    const files = filesOf(this.name);
    const total = files.reduce((sum, [, size]) => sum + size, 0);
    const got = files.map(() => 0);
    const bring = async (index: number, pauses = PAUSES, wrong = 0): Promise<string> => {
      const [file, size] = files[index]!;
      try {
        got[index] = 0;
        // The browser keeps a file with the wrong length in its cache, for a year.
        const text = await fetchText(file, wrong ? 'reload' : 'default', (count) => {
          got[index]! += count;
          this.share = Math.min(0.99, got.reduce((sum, one) => sum + one, 0) / total);
        });
        // A file that has the same wrong length again is stored like that on the host.
        if (size && ![size, wrong].includes(got[index]!))
          throw new LengthError(`${file}: ${got[index]} of ${size} bytes`);
        return text;
      } catch (error) {
        const [pause, ...later] = pauses;
        if (pause === undefined || error instanceof GoneError) throw error;
        await clock.wait(pause);
        return bring(index, later, error instanceof LengthError ? got[index] : wrong);
      }
    };
    const texts = await Promise.all(files.map((_, index) => bring(index)));
    this.share = 1;
    return texts;
  }
}

/** Adds pictures from a file that has one line for each: its name, a tab, its text. */
function addLines([lines]: string[]) {
  if (lines) addPictures(Object.fromEntries(lines.split('\n').map((line) => line.split('\t'))));
}
/** All pictures but those of the first scenes and of the tables. Empty in Node, where nothing is drawn. */
export const picturePack = new Pack('pictures', addLines);
/** The pictures that only a table shows, and the routes of the targets. */
export const tablePack = new Pack('table', addLines);
