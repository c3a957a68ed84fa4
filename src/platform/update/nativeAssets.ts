/** What the native side reports while it looks for newer files or downloads them. */
export type UpdateEvent =
  | { kind: 'noLocalManifest' | 'noRemoteManifest' | 'upToDate' | 'newVersion' | 'finished' | 'failed' }
  | { kind: 'progress'; ratio?: number; bytes: number; totalBytes: number }
  | { kind: 'fileFailed'; file?: string; message?: string }
  | { kind: 'unpackingFailed'; message: string };

/**
 * The part of the native side that replaces files of the installed app. It downloads into the storage folder and puts a
 * file in place only when its digest is the manifest's. At each start of the app it searches the stored paths for files.
 */
export interface NativeAssets {
  /** Reads the manifest of the files in use: a newer one of the storage folder, else the packaged one. */
  loadManifest(storageFolder: string): { version: string; searchPaths: string[] } | null;
  /** `isNewer` decides whether the remote version is worth a download. */
  check(isNewer: (local: string, remote: string) => boolean, onEvent: (event: UpdateEvent) => void): void;
  download(parallel: number, onEvent: (event: UpdateEvent) => void): void;
  writablePath: string;
  searchPaths: string[];
  /** Removes a folder, if it is there, and forgets what was looked up in it. */
  removeFolder(path: string): void;
}

/** None in a browser; whoever starts the program inside a shell sets it. */
export const native: { assets: NativeAssets | null } = { assets: null };

/** Where downloaded files go. */
export const storageFolder = ({ writablePath }: NativeAssets) => `${writablePath || '/'}remote-asset`;
