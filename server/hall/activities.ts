/*
 * Answers the request for the activity list with one fixed entry, whose period, from the start of
 * this week to the next, is worked out anew each time.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { hallAnswers } from '../core/answers';
import { seconds, startOfWeek } from '../core/time';

const DISPLAY_ONLY = 3;

export default hallAnswers({
  [CMD_HALL.REQUEST_ACTIVITY_INFO_LIST]: () => ({
    activityInfoList: [
      {
        activityType: 1,
        activityClass: DISPLAY_ONLY,
        activityName: '红包狂欢周',
        startTime: startOfWeek(),
        currentTime: seconds(),
        endTime: startOfWeek(1),
        tuPianID: '',
        beiJingID: '',
        activityBtnName: '前往',
      },
    ],
  }),
});
