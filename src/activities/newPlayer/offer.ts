import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';

/** New players are offered their pack once, if they have never paid. */
export const isNewPlayerPackageOffered = () =>
  (PayInfo.NewPlayerPackage?.availableTimes ?? 0) > 0 && AccountInfo.menberOrder < 1;
