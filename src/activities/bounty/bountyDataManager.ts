import { BOUNTY_ANSWERS, BountyInfo, type BountyRecord } from '~/common/datamodel/hall/BountyInfo';
import { unanswered } from '~/common/datamodel/model';
import { serverTime } from '~/common/tool/serverTime';
import { timeFtt } from '~/common/tool/time';
import { BindTool, type Change, type Fields, observable } from '~/engine/observable';
import { isClaimable } from '../claimable';

type BountyFields = Fields<typeof BountyInfo>;
type Callbacks = { [K in keyof BountyFields]?: (event: Change<BountyFields[K]>) => void };

const today = () => timeFtt('yyyy-MM-dd', serverTime.date());

/** The data of the bounty activity. Each answer goes first to the callback of its request, then to all screens. */
class BountyDataManagerModel extends observable('bountyDataManager', () => ({
  ...unanswered(BOUNTY_ANSWERS),
  /** The ids of the tasks whose reward can be claimed, for each tier. */
  finishedTaskList: [] as number[][],
  lastRefreshTime: '',
  /** One callback for each kind of answer, called once. A later request replaces it. */
  callbacks: {} as Callbacks,
})) {
  init() {
    BountyInfo.init();
    // Bound first, so that the callbacks already see the finished tasks.
    BindTool.bind(BountyInfo, 'bountyInfomation', ({ value }) => value && this.storeRecord(value));
    this.relay('bountyState', this.setBountyState);
    this.relay('bountyInfomation', this.setBountyInfomation);
    this.relay('bountyTask', this.setBountyTask);
    this.relay('bountyCheckState', this.setBountyCheckState);
  }

  sendGetBountyStateRequest(callback?: Callbacks['bountyState']) {
    this.callbacks.bountyState = callback;
    BountyInfo.sendGetBountyStateRequest();
  }
  sendInitBountyRequest(callback?: Callbacks['bountyInfomation']) {
    this.callbacks.bountyInfomation = callback;
    BountyInfo.sendInitBountyRequest();
  }
  sendGetTaskRequest(level: number, id: number, taskType: number, callback?: Callbacks['bountyTask']) {
    this.callbacks.bountyTask = callback;
    BountyInfo.sendGetTaskRequest(level, id, taskType);
  }
  sendCheckStateRequest(level: number, callback?: Callbacks['bountyCheckState']) {
    this.callbacks.bountyCheckState = callback;
    BountyInfo.sendCheckStateRequest(level);
  }

  isBountyOpen(): boolean {
    const endTime = this.bountyInfomation?.endTime;
    return endTime ? serverTime.now() <= endTime * 1000 : false;
  }

  /** Whether the record is from today: progress and tiers are reset each day. */
  checkTimeValid(): boolean {
    return this.lastRefreshTime === today();
  }

  private relay<K extends keyof BountyFields>(field: K, publish: (answer: BountyFields[K]) => void) {
    BindTool.bind(BountyInfo, field, (event: Change<BountyFields[K]>) => {
      const callback = this.callbacks[field];
      this.callbacks[field] = undefined;
      callback?.(event);
      publish(event.value);
    });
  }

  private storeRecord({ list }: BountyRecord) {
    this.lastRefreshTime = today();
    this.finishedTaskList = list.map((tier) => {
      const done = tier.isActive ? tier.list.filter(isClaimable) : [];
      return done.map(({ id }) => id);
    });
  }
}
export const bountyDataManager = new BountyDataManagerModel();
