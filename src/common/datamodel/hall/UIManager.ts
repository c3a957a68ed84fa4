import { session } from '~/config/state';
import { bus } from '~/engine/events';
import { BindTool, type Fields, type Model, observable } from '~/engine/observable';
import { openPrefab } from '../../ui/screens';
import { AccountInfo } from './AccountInfo';
import { HallActivityInfo } from './HallActivityInfo';
import { HallTaskInfo } from './HallTaskInfo';
import { isClaimable, isUnread, MessageInfo } from './MessageInfo';
import { PayInfo } from './PayInfo';
import { SignInfo } from './SignInfo';
import { TaskSystemInfo } from './TaskSystemInfo';

/** The ids of the marks. Marks that nothing below sets stay off. */
const MARKS = {
  MAIL_TIP_MARK: 1,
  SIGN_TIP_MARK: 2,
  VIP_REWARD_TIP_MARK: 3,
  ACTIVITY_TIP_MARK: 4,
  CHAT_TIP_MARK: 5,
  SCORE_BOARD_MARK: 6,
  SCORE_BOARD_TASK_MARK: 7,
  SCORE_BOARD_GOODS_MARK: 8,
  HALL_BOSS_MARK: 9,
  WORLD_BOSS_MARK: 10,
  TIME_BOSS_MARK: 11,
  HALL_WEAL_MARK: 12,
  RESCUE_MARK: 13,
  BIND_PHONE_MARK: 14,
  BIND_IDCARD: 15,
  WEEKCARD: 16,
  WEEK_MONTHCARD: 17,
  TIME_TASK: 18,
  ACHIEVMENT_TASK: 19,
  DAY_TASK: 20,
  WEEK_DISCOUNT: 21,
  DAY_TASK_HONG: 22,
  DOUBLE_JIE: 23,
  INVEST_PLAN: 24,
  DOUBLE11: 25,
};

/** The activity whose finished task sets a mark. */
const GUIDE_BOSS = { activityClass: 3, activityType: 9 };

/** The marks of the pages on the welfare page. Its own mark is on while any of them is. */
const WEAL_PAGES = [MARKS.SIGN_TIP_MARK, MARKS.VIP_REWARD_TIP_MARK, MARKS.RESCUE_MARK, MARKS.BIND_PHONE_MARK];

/**
 * The red dots of buttons, shown when something can be claimed or done. Screens bind `tipsMarkChange`, which contains
 * the id of the changed mark, and read it with `getTipsMark`.
 */
class UIManagerModel extends observable('', () => ({ tipsMarkChange: 0, marks: new Set<number>() })) {
  /** Called before any screen opens, so that the marks are updated first by each change. */
  init() {
    BindTool.bind(AccountInfo, 'userInfoAccount', () => {
      this.refreshBindPhone();
      this.refreshRealName();
    });
    BindTool.bind(AccountInfo, 'bindingInfo', () => this.refreshBindPhone());
    bus.on('bingPhone', () => this.refreshBindPhone());
    bus.on('RealNameSuccess', () => this.refreshRealName());

    this.follow(MessageInfo, 'userLogonMsg', MARKS.MAIL_TIP_MARK, (mails) =>
      mails.some((mail) => isUnread(mail) || isClaimable(mail)),
    );
    this.follow(SignInfo, 'intoSignInfo', MARKS.SIGN_TIP_MARK, ({ recvState }) => recvState === 0);
    this.follow(PayInfo, 'vipFreeScore', MARKS.VIP_REWARD_TIP_MARK, ({ vipFreeScore }) =>
      vipFreeScore.some(({ recvState }) => recvState === 1),
    );
    this.follow(HallActivityInfo, 'activityInfoList', MARKS.ACTIVITY_TIP_MARK, (activities) =>
      activities.some(({ activityClass, activityType, ActivityItemInfoList }) =>
        activityClass === GUIDE_BOSS.activityClass && activityType === GUIDE_BOSS.activityType
          ? HallTaskInfo.guideBossTaskInfoList?.code === 0
          : ActivityItemInfoList.some(({ leftTimes }) => leftTimes > 0),
      ),
    );
    this.follow(PayInfo, 'ZhizunCardData', MARKS.WEEK_MONTHCARD, ({ list }) => list.some(isShareWaiting));
    this.follow(PayInfo, 'investPlan', MARKS.INVEST_PLAN, (plans) => plans.some(isShareWaiting));
    this.follow(PayInfo, 'weekDiscount', MARKS.WEEK_DISCOUNT, ({ list }) =>
      list.some(({ availableTimes }) => availableTimes !== 0),
    );
    this.follow(PayInfo, 'DayTask', MARKS.DAY_TASK_HONG, ({ list }) =>
      list.some(({ recvState, curNum, allNum }) => recvState !== 1 && curNum >= allNum),
    );
    this.follow(TaskSystemInfo, 'doubleSection', MARKS.DOUBLE_JIE, ({ isRed }) => isRed);
    BindTool.bind(TaskSystemInfo, 'taskList', ({ value: tasks }) => {
      const isWaiting = tasks.some(({ recvState, curNum, allNum }) => recvState === 0 && curNum / allNum >= 1);
      this.setTipsMark(MARKS.TIME_TASK + (tasks.type ?? 0), isWaiting);
    });
  }

  setTipsMark(id: number, isShow: boolean) {
    if (isShow) this.marks.add(id);
    else this.marks.delete(id);
    this.setTipsMarkChange(id);
    if (WEAL_PAGES.includes(id))
      this.setTipsMark(
        MARKS.HALL_WEAL_MARK,
        WEAL_PAGES.some((page) => this.marks.has(page)),
      );
  }

  getTipsMark(id: number): boolean {
    return this.marks.has(id);
  }

  /** Opens the form to verify the name, which can't be closed. */
  showRealName(done: () => void) {
    openPrefab('realNameAuthenticationLayer', null, {
      before(form) {
        form.setcloseBtnVisible(false);
        form.setSuccessCallback(done);
      },
    });
  }

  /** Sets a mark from each value of a field. Null doesn't change it. */
  private follow<T extends Model, K extends keyof Fields<T> & string>(
    model: T,
    field: K,
    id: number,
    isLit: (value: NonNullable<Fields<T>[K]>) => boolean,
  ) {
    BindTool.bind(model, field, ({ value }) => {
      if (value) this.setTipsMark(id, isLit(value));
    });
  }

  private refreshBindPhone() {
    this.setTipsMark(MARKS.BIND_PHONE_MARK, !AccountInfo.bindingInfo);
  }

  private refreshRealName() {
    this.setTipsMark(MARKS.BIND_IDCARD, !session.MyUserInfo.isRealName);
  }
}
export const UIManager = Object.assign(new UIManagerModel(), MARKS);

/** Whether an active card or plan can pay today. */
export const isShareWaiting = ({ inUse, gain }: { inUse: number; gain: number }) => inUse === 1 && gain === 0;
