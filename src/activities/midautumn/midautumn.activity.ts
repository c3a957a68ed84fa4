/*
 * Declares the entry that leads to the midautumn skin's popup, with the query for its state.
 */
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { opensBelow } from '~/common/ui/opens';
import { type Activity, PANEL } from '../activity';

export default {
  id: 23,
  type: PANEL,
  sort: 30,
  picture: 'midautumn',
  caption: '中秋战机',
  dot: 'none',
  open: opensBelow('MidautumnSkinLayer'),
  endsForGood: true,
  requests: [TaskSystemInfo.sendMidautumnStateQuery],
  // Owning the skin for good hides the entry even while the sale is open.
  follow: (icon) =>
    icon.updateFrom(TaskSystemInfo, 'MidautumnState', ({ isOpen, getSkinForever }) => ({
      isThere: isOpen && !getSkinForever,
    })),
} satisfies Activity;
