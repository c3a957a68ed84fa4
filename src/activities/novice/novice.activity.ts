/*
 * Ties the icon to the week's data. Each week that arrives restarts the countdown in the caption
 * and decides whether the icon stays and whether its dot is lit. An exchange that carries hide and
 * a successful sign-in don't touch the icon but request the week again, so their effect comes back
 * the same way. Only a countdown that falls below 0 removes the icon directly.
 */
import { SignInfo } from '~/common/datamodel/hall/SignInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { formatTimeString } from '~/common/tool/time';
import { opens } from '~/common/ui/opens';
import { countDown } from '~/common/widget/countDown';
import type { Timer } from '~/engine/clock';
import { Label } from '~/engine/widgets/label';
import { type Activity, LEFT } from '../activity';
import { isWeekOver, isWeekWaiting } from './week';

/** The new player's week. The time left replaces the caption. */
export default {
  id: 4,
  type: LEFT,
  sort: 30,
  picture: 'novice-7day',
  caption: '新手任务',
  dot: 'waiting',
  open: opens('NewPlayer7DayRewards'),
  isSilent: true,
  isThereFromStart: true,
  endsForGood: true,
  requests: [TaskSystemInfo.sendNovice7dayIntoDayTask],
  follow(icon) {
    // Outlives the single update, so that the next one can cancel it; otherwise two countdowns
    // would write the same caption.
    let countdown: Timer | undefined;
    icon.updateFrom(TaskSystemInfo, 'Novice7dayInfo', (week) => {
      const caption = icon.face.getChild('label')!.getComponent(Label)!;
      caption.style = { fit: icon.face.width };
      countdown?.cancel();
      countdown = countDown(icon, week.leftTime, (left) => {
        caption.text = formatTimeString(left);
        if (left < 0) icon.setState({ isThere: false });
      });
      return { isThere: !isWeekOver(week), isWaiting: isWeekWaiting(week) };
    });
    // The ticket ends the week, unless tasks are left to claim.
    icon.listen('NEWPAYER_7DAY_EXCHANGE', ({ hide }) => hide && TaskSystemInfo.sendNovice7dayIntoDayTask());
    // The daily sign-in may have finished a task.
    icon.bind(SignInfo, 'sign', ({ value }) => value?.code === 0 && TaskSystemInfo.sendNovice7dayIntoDayTask());
  },
} satisfies Activity;
