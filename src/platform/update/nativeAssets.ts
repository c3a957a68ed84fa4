import type { NativeAssets } from '~/common/native/appShell';

/** Where downloaded files go. */
export const storageFolder = ({ writablePath }: NativeAssets) => `${writablePath || '/'}remote-asset`;

/** The stored version that was downloaded last, until the app is found to have put it in place: none is fetched twice. */
export const FETCHED = 'HotUpdateVersion';
