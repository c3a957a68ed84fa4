import { log } from '../log';
import { drawingOf, pictureOf } from '../resources';
import type { Painting } from './textures';

/** Limits for pictures from the web. Other players choose them, and a huge one could freeze the game or crash it. */
const MAX_PIXELS = 2_000_000;
const MAX_BYTES = 8_000_000;

/** A picture of the resource folder, if it is loaded. */
export function paintingOf(path: string): Painting | undefined {
  const size = pictureOf(path);
  const drawing = drawingOf(path);
  if (!size || !drawing) return undefined;
  return { key: path, ...size, artwork: { kind: 'picture', drawing } };
}

/** Pictures from the web by address. One that is still loading has no image. */
const remotes = new Map<string, Remote>();
interface Remote {
  image?: HTMLImageElement;
  /** Called when the image is loaded. */
  callbacks: (() => void)[];
}

/** A picture from the web, if it is loaded. Otherwise loads it and then calls `onLoad`. */
export function remotePaintingOf(address: string, onLoad: () => void): Painting | undefined {
  const { image, callbacks } = remotes.get(address) ?? fetchRemote(address);
  if (!image) {
    callbacks.push(onLoad);
    return undefined;
  }
  const { naturalWidth: width, naturalHeight: height } = image;
  return { key: address, width, height, artwork: { kind: 'image', image } };
}

function fetchRemote(address: string): Remote {
  const remote: Remote = { callbacks: [] };
  remotes.set(address, remote);
  loadImage(address).then(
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

async function loadImage(address: string) {
  if (!/^https?:/.test(address)) throw new Error('not a web address');
  // On a page with https, browsers refuse to download from an http address.
  const url = location.protocol === 'https:' ? address.replace(/^http:/, 'https:') : address;
  const image = new Image();
  // With this type, browsers accept all pixel formats, but no SVG.
  image.src = URL.createObjectURL(new Blob(await download(url), { type: 'image/png' }));
  try {
    await new Promise((resolve, reject) => Object.assign(image, { onload: resolve, onerror: reject }));
  } finally {
    URL.revokeObjectURL(image.src);
  }
  // Checks the size before decoding, which takes the memory.
  const { naturalWidth, naturalHeight } = image;
  if (naturalWidth * naturalHeight > MAX_PIXELS) throw new Error(`too large: ${naturalWidth} × ${naturalHeight}`);
  await image.decode();
  return image;
}

async function download(url: string) {
  const reader = (await fetch(url)).body!.getReader();
  const parts: BlobPart[] = [];
  let size = 0;
  for (let part = await reader.read(); !part.done; part = await reader.read()) {
    parts.push(part.value);
    size += part.value.length;
    if (size > MAX_BYTES) {
      void reader.cancel();
      throw new Error(`more than ${MAX_BYTES} bytes`);
    }
  }
  return parts;
}
