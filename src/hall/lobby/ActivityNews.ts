/*
 * Turns news about activities into two kinds of calls on the icons: show or remove decides whether
 * an icon is there, mark sets its red dot. In onLoad, handlers are bound to fields of the shared
 * data models, so an icon follows its data whenever an answer changes it. The bounties come in two
 * parts: askForBounties settles the icon, while a handler bound in onLoad sets the dot from the
 * list of tasks. What null means differs by handler: some take it as closed, others leave the icon
 * as it is.
 */
import type { ActivityName } from '~/activities/activities';
import { bountyDataManager } from '~/activities/bounty/bountyDataManager';
import { isClaimable } from '~/activities/claimable';
import {
  isDoubleElevenShown,
  isDoubleElevenWaiting,
  isFlashSaleWaiting,
  isNewPlayerPackageOffered,
} from '~/activities/sales';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { UIManager } from '~/common/datamodel/hall/UIManager';
import { isDayMaxTimes } from '~/common/tool/dayTimes';
import { session } from '~/config/state';
import { Component } from '~/engine/component';
import { giftDataManager } from '~/shop/firstCharge/GiftDataManager';
import type { ActivityIcons } from './ActivityIcons';

/** Activities whose red dot is a mark of the registry. */
const MARKED: [mark: number, name: ActivityName][] = [
  [UIManager.WEEK_MONTHCARD, 'weekCard'],
  [UIManager.DAY_TASK_HONG, 'dayTask'],
  [UIManager.DOUBLE_JIE, 'festival'],
  [UIManager.INVEST_PLAN, 'plan'],
];

/** Keeps the icons of the activities right: which take place, and where something waits for the player. */
export class ActivityNews extends Component {
  constructor(private readonly icons: ActivityIcons) {
    super();
  }

  override onLoad() {
    const { icons } = this;
    // Reads the state when called, so the same function can serve as both callbacks of init.
    const showFirstCharge = () => icons.show('firstCharge', giftDataManager.getFirstChargeState());
    giftDataManager.init(showFirstCharge, showFirstCharge);

    // The event carries the id of the mark that changed, not its new state, which is why the
    // handlers ask getTipsMark. An id that matches nothing here has no effect.
    this.bind(UIManager, 'tipsMarkChange', ({ value: id }) => {
      for (const [mark, name] of MARKED) if (mark === id) icons.mark(name, UIManager.getTipsMark(id));
      // Unlike the marks in MARKED, this one decides whether the icon is there at all, not whether
      // it has a dot.
      if (id === UIManager.WEEK_DISCOUNT) icons.show('weekDiscount', UIManager.getTipsMark(id));
    });
    this.listen('ZHUANZHUANLE_REDPOINT', (isWaiting) => icons.mark('reel', isWaiting));

    this.bind(PayInfo, 'OpenTask', ({ value }) => icons.show('dayTask', value?.isOpen ?? false));
    this.bind(PayInfo, 'ChargeOrderState', ({ value }) => icons.show('chargeOrder', value?.isOpen ?? false));
    // Null leaves the icon as it is, whereas the two handlers above hide theirs.
    this.bind(PayInfo, 'RecvElevenGift', ({ value }) => value && icons.show('elevenGift', value.isOpen));
    this.bind(PayInfo, 'NewPlayerPackage', () => this.showNewPlayerPackage());
    this.bind(AccountInfo, 'menberOrder', () => this.showNewPlayerPackage());
    this.bind(PayInfo, 'double11Gift', ({ value }) => {
      if (!value) return;
      icons.show('doubleEleven', isDoubleElevenShown(value));
      icons.mark('doubleEleven', isDoubleElevenWaiting(value));
    });

    this.bind(TaskSystemInfo, 'SevenNightState', ({ value }) => this.keep('sevenNights', value?.isOpen ?? false));
    this.bind(TaskSystemInfo, 'MidautumnState', ({ value }) =>
      this.keep('midautumn', Boolean(value?.isOpen) && !value?.getSkinForever),
    );
    this.bind(TaskSystemInfo, 'ShareInfo', ({ value }) =>
      icons.mark('share', value !== null && value.spreadPresent > 0),
    );
    this.bind(TaskSystemInfo, 'GrowthFundInfo', ({ value: fund }) => {
      // The result of keep guards the mark: once the fund is finished its icon is gone, so no dot
      // is set. A dot needs both a bought fund and at least one claimable entry.
      if (fund && this.keep('fund', !fund.isFinish)) icons.mark('fund', fund.isBuy && fund.list.some(isClaimable));
    });
    this.bind(TaskSystemInfo, 'MammonInfo', ({ value: ranking }) => {
      // The dot stays on until today's count under this key reaches 1. The greeting popup for the
      // same ranking counts under a key of its own, so seeing one doesn't use up the other.
      if (ranking && this.keep('richerRank', !ranking.isFinish))
        icons.mark('richerRank', !isDayMaxTimes(AccountInfo.userId, 'richerrank_showtimes', 1));
    });
    this.bind(TaskSystemInfo, 'WinRaceInfo', ({ value: race }) => {
      if (race && this.keep('winRace', race.isOpen)) icons.mark('winRace', !session.MyUserInfo.bWinRacePresent);
    });
    this.bind(TaskSystemInfo, 'SuperAwardsInfo', ({ value: sale }) => {
      if (sale && this.keep('flashSale', sale.isOpen))
        icons.mark('flashSale', isFlashSaleWaiting(sale, session.MyUserInfo.superAwardsRedPointStatus));
    });

    this.bind(bountyDataManager, 'bountyInfomation', ({ value }) =>
      icons.mark('bounty', value?.list.some((tier) => tier.list.some(isClaimable)) ?? false),
    );
  }

  /** Behind the other requests of the hall: the bounties, and their tasks when they take place. */
  askForBounties() {
    bountyDataManager.sendGetBountyStateRequest(({ value }) => {
      this.icons.show('bounty', value?.isOpen ?? false);
      bountyDataManager.sendInitBountyRequest();
    });
  }

  private showNewPlayerPackage() {
    // Two fields lead here, and the VIP level may change before the package is known. Until then
    // the icon stays untouched.
    if (PayInfo.NewPlayerPackage) this.icons.show('newPlayer', isNewPlayerPackageOffered());
  }

  /** Shows an activity that goes on, and takes the icon of one that is over away for good. */
  private keep(name: ActivityName, isOpen: boolean): boolean {
    if (isOpen) this.icons.show(name, true);
    else this.icons.remove(name);
    return isOpen;
  }
}
