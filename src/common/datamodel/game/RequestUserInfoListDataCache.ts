import { clock, type Timer } from '~/engine/clock';
import type { Handle } from '~/engine/events';
import { BindTool } from '~/engine/observable';
import { RoomInfo } from './RoomInfo';

interface UserInfoPageEntry {
  userInfoListIndex: number;
  isObtainData: boolean;
  requestCount: number;
  /** When the page was first expected or last requested, in seconds. */
  requestTime: number;
}

const TICK = 0.2;
/** No room has this many pages. */
const MOST_PAGES = 1000;

/**
 * Has no effect: it watches whether all pages of user records arrive after the login to a room, but the request for a
 * missing one sends nothing. The server sends all pages by itself.
 */
class RequestUserInfoListDataCacheModel {
  _requestDataList: UserInfoPageEntry[] = [];
  readonly _sleepMaxTime = 2;
  readonly _requestMaxCount = 3;
  private pages: Handle | null = null;
  private tick: Timer | null = null;

  init() {
    this._requestDataList = [];
    this.pages = BindTool.bind(RoomInfo, 'UserInfoViewPort', ({ value }) => {
      if (value) this.onReceivePage(value.userInfoListIndex, value.userInfoListCount);
    });
    this.tick = clock.every(TICK, () => this.updateUseTime(TICK));
  }

  clearData() {
    this._requestDataList = [];
    BindTool.unbind(this.pages);
    this.tick?.cancel();
  }

  startMonitor() {
    this.clearData();
    this.init();
    clock.after(2, () => {
      if (!this._requestDataList.length) RoomInfo.sendUserInfoListRequest(1);
    });
  }

  updateUseTime(dt: number) {
    const missing = this._requestDataList.filter((page) => !page.isObtainData);
    for (const page of missing) {
      if (page.requestCount >= this._requestMaxCount) continue;
      if (page.requestTime >= this._sleepMaxTime) {
        RoomInfo.sendUserInfoListRequest(page.userInfoListIndex);
        page.requestCount++;
        page.requestTime = 0;
      } else page.requestTime += dt;
    }
    if (this._requestDataList.length && !missing.length) this.clearData();
  }

  cheackisObtainData(userInfoListIndex: number): UserInfoPageEntry | undefined {
    return this._requestDataList.find((page) => page.userInfoListIndex === userInfoListIndex);
  }

  private onReceivePage(arrived: number, count: number) {
    for (const [position, page] of this._requestDataList.entries()) {
      // Pages beyond the last one will not arrive.
      if (page.userInfoListIndex === arrived || position > count) page.isObtainData = true;
      if (page.userInfoListIndex === arrived) break;
    }
    for (let index = 1; index <= Math.min(count, MOST_PAGES); index++)
      if (!this.cheackisObtainData(index))
        this._requestDataList.push({
          userInfoListIndex: index,
          isObtainData: index === arrived,
          requestCount: 0,
          requestTime: 0,
        });
  }
}
export const RequestUserInfoListDataCache = new RequestUserInfoListDataCacheModel();
