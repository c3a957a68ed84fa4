/*
 * Describes the bounty activity to the hall. Its requests form a chain: the record is requested
 * only in the callback of the state's answer. Both answers then reach the icon through the
 * manager.
 */
import { openPrefab } from '~/common/ui/screens';
import { type Activity, PANEL } from '../activity';
import { isClaimable } from '../claimable';
import { bountyDataManager } from './bountyDataManager';

export default {
  id: 14,
  type: PANEL,
  sort: 80,
  picture: 'bounty',
  caption: '赏金任务',
  dot: 'waiting',
  open: () => openPrefab('bountyLayer'),
  isSilent: true,
  services: { bountyDataManager },
  requests: [() => bountyDataManager.sendGetBountyStateRequest(() => bountyDataManager.sendInitBountyRequest())],
  // One claimable task in any tier turns the dot on, and a record without one turns it off again.
  follow(icon) {
    icon.updateFrom(bountyDataManager, 'bountyState', ({ isOpen }) => ({ isThere: isOpen }));
    icon.updateFrom(bountyDataManager, 'bountyInfomation', ({ list }) => ({
      isWaiting: list.some((tier) => tier.list.some(isClaimable)),
    }));
  },
} satisfies Activity;
