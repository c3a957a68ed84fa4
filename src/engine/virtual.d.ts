// Modules that the build makes from the resource folder. Their keys are paths without extension.

declare module 'virtual:resources' {
  /** Width and height of every picture. */
  export const pictures: Record<string, [number, number]>;
  /** The address of every picture that is a PNG file. */
  export const images: Record<string, string>;
  /** The address of every sound file. */
  export const sounds: Record<string, string>;
}

/** Tables and message schemas. */
declare module 'virtual:texts' {
  const texts: Record<string, string>;
  export default texts;
}

/** The drawing steps, as JSON, of the few pictures that are shown before the others are loaded. */
declare module 'virtual:firstPictures' {
  const drawings: Record<string, string>;
  export default drawings;
}
