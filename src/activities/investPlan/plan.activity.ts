/*
 * Describes the investment plan's icon for the hall: where it ranks, what it opens, what it
 * requests and which UIManager mark it follows.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { UIManager } from '~/common/datamodel/hall/UIManager';
import { opens } from '~/common/ui/opens';
import { type Activity, PACKS } from '../activity';

export default {
  id: 16,
  type: PACKS,
  sort: 10,
  picture: 'plan',
  caption: '投资计划',
  dot: 'waiting',
  open: opens('investPlan'),
  isThereFromStart: true,
  requests: [PayInfo.sendQueryInvestPlan],
  follow: (icon) => icon.updateFromMark(UIManager.INVEST_PLAN),
} satisfies Activity;
