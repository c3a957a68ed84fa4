import { log } from '../log';
import { drawingOf, isRemote, pictureOf } from '../resources';
import type { Painting } from './paint';

/** Remote pictures by address; those that are on their way have somebody waiting. */
const images = new Map<string, { image: HTMLImageElement; waiting: (() => void)[] | null }>();

/** A picture that can be painted now. A remote one is fetched first, and the caller may be told when it is there. */
export function paintingOf(path: string, whenThere?: () => void): Painting | undefined {
  if (isRemote(path)) return imageOf(path, whenThere);
  const size = pictureOf(path);
  const drawing = drawingOf(path);
  if (!size || !drawing) return undefined;
  return { key: path, ...size, artwork: { kind: 'picture', drawing } };
}

function imageOf(address: string, whenThere?: () => void): Painting | undefined {
  const { image, waiting } = images.get(address) ?? fetchImage(address);
  if (waiting) {
    if (whenThere) waiting.push(whenThere);
    return undefined;
  }
  const { naturalWidth: width, naturalHeight: height } = image;
  return { key: address, width, height, artwork: { kind: 'image', image } };
}

function fetchImage(address: string) {
  const image = new Image();
  const waiting: (() => void)[] = [];
  const entry = { image, waiting };
  images.set(address, entry);
  // Without it the picture could be seen, but not be handed to the graphics processor.
  image.crossOrigin = 'anonymous';
  image.src = address;
  image.decode().then(
    () => {
      images.set(address, { image, waiting: null });
      for (const tell of waiting) tell();
    },
    () => {
      log.warn(`picture can't be loaded: ${address}`);
      // It gets another chance when it is asked for again.
      images.delete(address);
    },
  );
  return entry;
}
