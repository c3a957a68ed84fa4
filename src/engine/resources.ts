import { files, pictures } from 'virtual:resources';
import { ports } from './ports';

/** Paths carry no extension; one that is given all the same is dropped. */
export const pathOf = (path: string) => path.replace(/\.(png|jpg|jpeg|webp|svg|txt|csv|json|mp3|ogg|proto)$/, '');

export const isRemote = (path: string) => /^(https?:|data:|blob:|\/\/)/.test(path);

interface Size {
  width: number;
  height: number;
}

/** A picture of the resource folder, known before it is loaded. */
export function pictureOf(path: string): (Size & { file: string }) | undefined {
  const found = pictures[pathOf(path)];
  return found && { file: found[0], width: found[1], height: found[2] };
}

/** Any other file of the resource folder. */
export const fileOf = (path: string): string | undefined => files[pathOf(path)];

/** Reads a text of the resource folder. */
export function readText(path: string): Promise<string> {
  const file = fileOf(path);
  return file ? ports.readText(file) : Promise.reject(new Error(`no resource "${path}"`));
}
