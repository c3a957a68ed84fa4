/*
 * Offers the pack as an icon among the PACKS activities and has it stand there while
 * isNewPlayerPackageOffered holds.
 */
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { opens } from '~/common/ui/opens';
import { type Activity, PACKS } from '../activity';
import { isNewPlayerPackageOffered } from './offer';

export default {
  id: 12,
  type: PACKS,
  sort: 60,
  picture: 'new-player',
  caption: '新手礼包',
  dot: 'none',
  open: opens('newPlayerPackage'),
  requests: [PayInfo.sendQueryNewPlayerPackageInfo],
  follow(icon) {
    // The offer depends on both models, so an update from either one evaluates the whole condition
    // afresh.
    const read = () => ({ isThere: isNewPlayerPackageOffered() });
    icon.updateFrom(PayInfo, 'NewPlayerPackage', read);
    icon.updateFrom(AccountInfo, 'menberOrder', read);
  },
} satisfies Activity;
