/*
 * Requests the hall's list of activities and publishes the answer as a field that screens can bind
 * to. `init` must run before a request, since it registers the handler for the answer.
 */
import { observable } from '~/engine/observable';
import { CMD_HALL } from '../../define/CMD_HALL';
import { HallConnection, receive, toHall } from '../../net/connections';
import type { Read } from '../../net/ProtoBuilder';

/** The hall's activities, each with its entries, required goods and rewards. */
class HallActivityInfoModel extends observable('HallActivityInfo', () => ({
  activityInfoList: [] as Read<'loginServer.activity.s2c.ActivityInfo'>[],
})) {
  init() {
    receive(HallConnection, {
      // The new list replaces the old one as a whole.
      [CMD_HALL.REQUEST_ACTIVITY_INFO_LIST]: ({ activityInfoList }) => this.setActivityInfoList(activityInfoList),
    });
  }

  sendActivityInfoListRequest = toHall(CMD_HALL.REQUEST_ACTIVITY_INFO_LIST);
}
export const HallActivityInfo = new HallActivityInfoModel();
