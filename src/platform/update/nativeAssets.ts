import type { NativeAssets } from '~/common/native/appShell';

/** The folder for downloaded files. */
export const storageFolder = ({ writablePath }: NativeAssets) => `${writablePath || '/'}remote-asset`;

/** Stores which version was downloaded last, until the app runs it: so no version is downloaded twice. */
export const FETCHED = 'HotUpdateVersion';
