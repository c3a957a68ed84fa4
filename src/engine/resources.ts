import { images, pictures, sounds } from 'virtual:resources';
import { bus } from './events';

/** Resource paths have no extension: this removes one if it is there. */
export const pathOf = (path: string) => path.replace(/\.(png|jpg|jpeg|webp|svg|txt|csv|json|mp3|ogg|proto)$/, '');

/** The size of a picture of the resource folder, known before the picture is loaded. */
export function pictureOf(path: string): { width: number; height: number } | undefined {
  const size = pictures[pathOf(path)];
  return size && { width: size[0], height: size[1] };
}

/** The address of a picture that is a PNG file, and not drawn by the game. */
export const imageOf = (path: string): string | undefined => images[pathOf(path)];

/** The address of a sound file of the resource folder. */
export const soundOf = (path: string): string | undefined => sounds[pathOf(path)];

declare module './events' {
  interface Events {
    /** More pictures can be drawn. */
    picturesLoaded: undefined;
    /** The path of a large picture that will probably be shown soon, so that it is painted in advance. */
    pictureExpected: string;
  }
}

const texts: Record<string, string> = {};
export function addTexts(more: Record<string, string>) {
  Object.assign(texts, more);
}
/** Pictures are stored as texts, too. */
export function addPictures(more: Record<string, string>) {
  addTexts(more);
  bus.fire('picturesLoaded');
}
/** The drawing steps of a picture, as the build wrote them. */
export const drawingOf = (path: string): string | undefined => texts[pathOf(path)];

/** A text of the resource folder; throws when there is none. */
export function readText(path: string): string {
  const text = texts[pathOf(path)];
  if (text === undefined) throw new Error(`no resource "${path}"`);
  return text;
}
/** All texts of a folder, by path. */
export const textsIn = (folder: string) => Object.entries(texts).filter(([path]) => path.startsWith(`${folder}/`));
