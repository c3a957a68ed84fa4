import { clock } from '../clock';
import { log } from '../log';
import { isRemote, pictureOf } from '../resources';
import type { Painting } from './quad';

/** Seconds until a picture of the game that did not come is fetched again. */
const AGAIN = 2;

interface Entry {
  image: HTMLImageElement;
  isThere: boolean;
  waiting: (() => void)[];
}

/** Every picture file that was asked for, by address. */
const entries = new Map<string, Entry>();

function addressOf(path: string) {
  const known = pictureOf(path);
  if (known) return import.meta.env.BASE_URL + known.file;
  return isRemote(path) ? path : undefined;
}

/** Fetches a picture before it is shown. One that can't be had holds nobody up. */
export async function loadPicture(path: string) {
  const address = addressOf(path);
  const entry = address && (entries.get(address) ?? fetchImage(address));
  if (entry) await entry.image.decode().catch(() => {});
}

/** A picture at once, when it is there; otherwise it is fetched, and the caller may be told when it can be had. */
export function paintingOf(path: string, whenThere?: () => void): Painting | undefined {
  const known = pictureOf(path);
  const address = addressOf(path);
  if (!address) return undefined;
  const entry = entries.get(address) ?? fetchImage(address);
  const { image } = entry;
  if (!entry.isThere) {
    if (whenThere) entry.waiting.push(whenThere);
    return undefined;
  }
  const { width, height } = known ?? { width: image.naturalWidth, height: image.naturalHeight };
  return { key: address, width, height, paint: (context) => context.drawImage(image, 0, 0, width, height) };
}

function fetchImage(address: string): Entry {
  const entry: Entry = { image: new Image(), isThere: false, waiting: [] };
  entries.set(address, entry);
  // Without it a remote picture could be seen, but not be handed to the graphics processor.
  entry.image.crossOrigin = 'anonymous';
  load(entry, address);
  return entry;
}

function load(entry: Entry, address: string) {
  const { image } = entry;
  image.src = address;
  image.decode().then(
    () => {
      entry.isThere = true;
      for (const tell of entry.waiting.splice(0)) tell();
    },
    () => {
      log.warn(`picture can't be loaded: ${address}`);
      // The game's own are there, only the line is bad; a remote one gets another chance when it is asked for again.
      if (isRemote(address)) entries.delete(address);
      else clock.after(AGAIN, () => load(entry, address));
    },
  );
}
