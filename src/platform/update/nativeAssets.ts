import type { NativeAssets } from '~/common/native/appShell';

/** Where downloaded files go. */
export const storageFolder = ({ writablePath }: NativeAssets) => `${writablePath || '/'}remote-asset`;
