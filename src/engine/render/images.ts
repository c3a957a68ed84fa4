import { log } from '../log';
import { drawingOf, pictureOf } from '../resources';
import type { Painting } from './paint';

/** Other players choose the remote pictures: a larger one could freeze the game or crash it. */
const MOST_POINTS = 2_000_000;
const MOST_BYTES = 8_000_000;

/** A picture of the resource folder, if it is loaded. */
export function paintingOf(path: string): Painting | undefined {
  const size = pictureOf(path);
  const drawing = drawingOf(path);
  if (!size || !drawing) return undefined;
  return { key: path, ...size, artwork: { kind: 'picture', drawing } };
}

/** Remote pictures by address; one that is still loading has no image. */
const remotes = new Map<string, Remote>();
interface Remote {
  image?: HTMLImageElement;
  waiting: (() => void)[];
}

/** A picture from the web, if it is loaded; otherwise `whenThere` is called as soon as it is. */
export function remotePaintingOf(address: string, whenThere: () => void): Painting | undefined {
  const { image, waiting } = remotes.get(address) ?? fetchRemote(address);
  if (!image) {
    waiting.push(whenThere);
    return undefined;
  }
  const { naturalWidth: width, naturalHeight: height } = image;
  return { key: address, width, height, artwork: { kind: 'image', image } };
}

function fetchRemote(address: string): Remote {
  const remote: Remote = { waiting: [] };
  remotes.set(address, remote);
  loadImage(address).then(
    (image) => {
      remote.image = image;
      for (const tell of remote.waiting.splice(0)) tell();
    },
    (error) => {
      log.warn(`picture can't be loaded: ${address}`, error);
      // It gets another chance when it is asked for again.
      remotes.delete(address);
    },
  );
  return remote;
}

async function loadImage(address: string) {
  if (!/^https?:/.test(address)) throw new Error('no address on the web');
  // Browsers upgrade the address of an image on a page with TLS, but not that of a download.
  const url = location.protocol === 'https:' ? address.replace(/^http:/, 'https:') : address;
  const image = new Image();
  // With this type browsers read pictures made of points, whatever their format, but no SVG.
  image.src = URL.createObjectURL(new Blob(await download(url), { type: 'image/png' }));
  try {
    await new Promise((resolve, reject) => Object.assign(image, { onload: resolve, onerror: reject }));
  } finally {
    URL.revokeObjectURL(image.src);
  }
  // Its size is known now, and it is decoded only when needed.
  const { naturalWidth, naturalHeight } = image;
  if (naturalWidth * naturalHeight > MOST_POINTS) throw new Error(`too large: ${naturalWidth} × ${naturalHeight}`);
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
    if (size > MOST_BYTES) {
      void reader.cancel();
      throw new Error(`more than ${MOST_BYTES} bytes`);
    }
  }
  return parts;
}
