import { clock } from '../clock';
import { log } from '../log';
import Decoder from './painting/decoder?worker&inline';

// Loads pictures from the web. Other players choose them, and a huge or a damaged one could freeze the game or crash it.

const MAX_PIXELS = 2_000_000;
const MAX_BYTES = 8_000_000;
/** Seconds for a whole download. Browsers allow only a few downloads from a host at the same time. */
const DOWNLOAD_TIMEOUT = 10;
/** Seconds for decoding. */
const DECODING_TIMEOUT = 3;
/** The longest side at which pictures are kept, in pixels: players' heads are not shown larger. */
const KEPT_SIDE = 256;

/** Returns null for a picture that is refused. Rejects if the download fails, which may work later. */
export async function loadRemote(address: string) {
  if (!/^https?:/.test(address)) throw new Error('not a web address');
  // On a page with https, browsers refuse to download from an http address.
  const url = location.protocol === 'https:' ? address.replace(/^http:/, 'https:') : address;
  // With this type, browsers accept all pixel formats, but no SVG.
  const file = new Blob(await download(url), { type: 'image/png' });
  try {
    return await shrink(file);
  } catch (error) {
    log.warn(`picture refused: ${address}`, error);
    return null;
  }
}

async function shrink(file: Blob) {
  const { width, height } = await sizeOf(file);
  if (width * height > MAX_PIXELS) throw new Error(`too large: ${width} × ${height}`);
  return decode(file, Math.ceil(width * Math.min(1, KEPT_SIDE / Math.max(width, height))));
}

async function download(url: string) {
  const answer = await fetch(url, { signal: AbortSignal.timeout(DOWNLOAD_TIMEOUT * 1000) });
  if (!answer.ok) throw new Error(`status ${answer.status}`);
  const reader = answer.body!.getReader();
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

/** Reads only the beginning of the file: decoding would take the memory. */
async function sizeOf(file: Blob) {
  const image = new Image();
  image.src = URL.createObjectURL(file);
  try {
    await new Promise((resolve, reject) => Object.assign(image, { onload: resolve, onerror: reject }));
  } finally {
    URL.revokeObjectURL(image.src);
  }
  return { width: image.naturalWidth, height: image.naturalHeight };
}

/** Ends when the last picture is decoded. Several large ones at once would take too much memory. */
let lastDecoding: Promise<unknown> = Promise.resolve();

/** Decodes a picture in a worker, at this width. */
function decode(file: Blob, width: number) {
  const decoding = lastDecoding.then(async () => {
    const decoder = new Decoder();
    const image = new Promise<ImageBitmap>((resolve) => {
      decoder.onmessage = ({ data }) => resolve(data);
    });
    decoder.postMessage([file, width]);
    const result = await Promise.race([image, clock.wait(DECODING_TIMEOUT)]);
    decoder.terminate();
    if (!result) throw new Error('takes too long to decode');
    return result;
  });
  lastDecoding = decoding.catch(() => {});
  return decoding;
}
