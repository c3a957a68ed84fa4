/** Made by the build from the resource folder. */
declare module 'virtual:resources' {
  /** By path without extension: the file, its width and its height. */
  export const pictures: Record<string, [file: string, width: number, height: number]>;
  /** All other files, by path without extension. */
  export const files: Record<string, string>;
}

/** Every message schema in one piece, by file name. */
declare module 'virtual:schemas' {
  const schemas: Record<string, string>;
  export default schemas;
}
