import { log } from '../log';
import { drawingOf, pictureOf } from '../resources';
import { loadRemote } from './remote';
import type { Painting } from './textures';

/** Pictures from the web are kept up to this number. The one that wasn't used for the longest time goes first. */
const MAX_REMOTES = 40;

/** A picture of the resource folder, if it is loaded. */
export function paintingOf(path: string): Painting | undefined {
  const size = pictureOf(path);
  const drawing = drawingOf(path);
  if (!size || !drawing) return undefined;
  return { key: path, ...size, artwork: { kind: 'picture', drawing } };
}

/** Pictures from the web by address. The last one was used last. */
const remotes = new Map<string, Remote>();
interface Remote {
  /** Missing while it loads, and null if it was refused. */
  image?: ImageBitmap | null;
  /** Called when the image is loaded. */
  callbacks: (() => void)[];
}

/** A picture from the web, if it is loaded. Otherwise loads it and then calls `onLoad`. */
export function remotePaintingOf(address: string, onLoad: () => void): Painting | undefined {
  const remote = remotes.get(address) ?? fetchRemote(address);
  remotes.delete(address);
  remotes.set(address, remote);
  const [oldest] = remotes.keys();
  if (remotes.size > MAX_REMOTES) remotes.delete(oldest!);
  const { image, callbacks } = remote;
  if (image === undefined) callbacks.push(onLoad);
  if (!image) return undefined;
  const { width, height } = image;
  return { key: address, width, height, artwork: { kind: 'image', image } };
}

function fetchRemote(address: string): Remote {
  const remote: Remote = { callbacks: [] };
  loadRemote(address).then(
    (image) => {
      remote.image = image;
      for (const callback of remote.callbacks.splice(0)) callback();
    },
    (error) => {
      log.warn(`picture can't be loaded: ${address}`, error);
      // The next call tries again.
      remotes.delete(address);
    },
  );
  return remote;
}
