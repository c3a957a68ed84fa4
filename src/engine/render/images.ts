import { clock } from '../clock';
import { log } from '../log';
import { drawingOf, imageOf, pictureOf } from '../resources';
import { loadRemote } from './remote';
import type { Painting } from './textures';

/** Pictures from the web are kept up to this number. The one that wasn't used for the longest time goes first. */
const MAX_REMOTES = 40;

/** A picture of the resource folder, if it is loaded. A PNG file is loaded now, and then `onLoad` is called. */
export function paintingOf(path: string, onLoad = () => {}): Painting | undefined {
  const size = pictureOf(path);
  const address = imageOf(path);
  if (size && address) {
    const image = loadedFile(address, onLoad);
    return image && { key: path, ...size, artwork: { kind: 'image', image } };
  }
  const drawing = drawingOf(path);
  if (!size || !drawing) return undefined;
  return { key: path, ...size, artwork: { kind: 'picture', drawing } };
}

/** Seconds until a PNG file that could not be loaded is requested again, if it is still shown. */
const RETRY = 3;
/** The PNG files that were shown so far. The browser frees their pixels when memory is low. */
const files = new Map<string, HTMLImageElement>();

function loadedFile(address: string, onLoad: () => void): HTMLImageElement | undefined {
  const image = files.get(address) ?? new Image();
  if (!files.has(address)) {
    files.set(address, image);
    image.onerror = () => log.warn(`picture can't be loaded: ${address}`);
    image.src = address;
  }
  if (image.complete && image.naturalWidth) return image;
  const retry = () => {
    // Another view may have requested it again already.
    if (files.get(address) === image) files.delete(address);
    onLoad();
  };
  image.decode().then(onLoad, () => clock.after(RETRY, retry));
  return undefined;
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
