/*
 * Declares the lottery's entry among the activities: its place, picture and caption, the popup it
 * opens and its query.
 */
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { opensBelow } from '~/common/ui/opens';
import { type Activity, LEFT } from '../activity';

export default {
  id: 10,
  type: LEFT,
  sort: 20,
  picture: 'lottery',
  caption: '幸运抽奖',
  dot: 'none',
  open: opensBelow('LuckyLottery'),
  isThereFromStart: true,
  requests: [TaskSystemInfo.sendLuckyLotteryQuery],
} satisfies Activity;
