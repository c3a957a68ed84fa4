// Made by the build from the resource folder. Everything goes by its path without extension.

declare module 'virtual:resources' {
  /** Width and height of every picture. */
  export const pictures: Record<string, [number, number]>;
  /** The address of every sound file. */
  export const sounds: Record<string, string>;
}

/** Tables and message schemas. */
declare module 'virtual:texts' {
  const texts: Record<string, string>;
  export default texts;
}

/** What the painter does, as JSON, for the few pictures that are shown before all others are there. */
declare module 'virtual:firstPictures' {
  const drawings: Record<string, string>;
  export default drawings;
}
