/*
 * Shows three lists of tasks on tabs and lets the player claim finished ones. Each list that
 * arrives in TaskSystemInfo is sorted, stored under its kind and used to set its tab's dot, but
 * drawn only if its tab is open. Switching tabs draws the stored list at once and requests a newer
 * one. Claims go through RewardDesk, which gets the requests that belong to the task's kind.
 */
import { type TaskInfo, type TaskKind, TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { onNewHour } from '~/common/ui/newDay';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { loadScene, showTips } from '~/common/ui/screens';
import { type ClaimRow, dotOf, refill, selectTab, type Tab } from '~/common/widget/kit';
import type { ScrollView } from '~/engine/widgets/scrollView';

/** The gifts at fixed hours, on the first of the three tabs. */
export const TIMED = 0;

/** The requests of each tab. */
const REQUESTS = [
  { query: () => TaskSystemInfo.sendIntoTimeGift(), claim: (id: number) => TaskSystemInfo.sendDoTimeGift({ id }) },
  { query: () => TaskSystemInfo.sendIntoTaskWin(), claim: (id: number) => TaskSystemInfo.sendDoTaskWin({ id }) },
  { query: () => TaskSystemInfo.sendIntoDayTask(), claim: (id: number) => TaskSystemInfo.sendDoDayTask({ id }) },
] as const;

const progressOf = ({ curNum, allNum }: TaskInfo) => curNum / allNum;
/**
 * A claimed task counts as taken whatever its progress. Progress may pass 1: 12 of 10 is ready.
 */
export const stateOf = (task: TaskInfo) => (task.recvState === 1 ? 'taken' : progressOf(task) < 1 ? 'undone' : 'ready');

/** Claimed tasks come last. Timed gifts are sorted by time, the others by progress. */
const inOrder = (tasks: TaskInfo[], kind: TaskKind) =>
  tasks.toSorted((a, b) => a.recvState - b.recvState || (kind === TIMED ? 0 : progressOf(b) - progressOf(a)));

/** Gifts at fixed hours, achievements and daily tasks. */
export class taskSystemLayer extends PopupBaseLayer {
  tabs: Tab[] = [];
  m_content!: ScrollView;
  /**
   * Set by the layout, and needed before the first list is shown.
   */
  m_taskItem!: (task: TaskInfo, kind: TaskKind) => ClaimRow;
  private current: TaskKind = TIMED;
  /** The last list of each kind. */
  private readonly lists: TaskInfo[][] = [];

  override start() {
    // The bindings come before the first request, so that no answer is missed. A list without a
    // type counts as timed gifts.
    this.bind(TaskSystemInfo, 'taskList', ({ value }) => this.storeList(value, value.type ?? TIMED));
    // Timed gifts change every hour.
    onNewHour(this, () => this.queryAll());
    this.queryAll();
    selectTab(this.tabs, this.current);
  }

  onClickTabBtn(kind: TaskKind) {
    this.current = kind;
    selectTab(this.tabs, kind);
    this.show();
    this.m_content.scrollToTop();
    REQUESTS[kind].query();
  }

  onClickGet(task: TaskInfo, kind: TaskKind, row: ClaimRow) {
    if (stateOf(task) === 'undone') {
      loadScene('hongbaoLayer');
      return;
    }
    // Taken from the row's own kind, not from the current tab, which may change before the answer
    // comes.
    const request = REQUESTS[kind];
    const send = () => {
      // Marked before the answer, so that a second tap finds the row already claimed. If the claim
      // fails, the next list restores it.
      row.show('taken', '已完成');
      request.claim(task.id);
    };
    RewardDesk.claim(this, TaskSystemInfo, 'taskItem', send, {
      // A refused claim gives nothing, and its message is shown instead.
      gives: ({ code, items }) => (code === 0 ? OnceGoldSplit(items) : []),
      onAnswer: ({ code, msg }) => code !== 0 && showTips(msg),
      query: request.query,
    });
  }

  private queryAll() {
    // Hidden tabs are requested too, because their dots depend on their lists.
    for (const { query } of REQUESTS) query();
  }

  private storeList(tasks: TaskInfo[], kind: TaskKind) {
    this.lists[kind] = inOrder(tasks, kind);
    dotOf(this.tabs[kind]!).active = tasks.some((task) => stateOf(task) === 'ready');
    if (kind === this.current) this.show();
  }

  private show() {
    const { current, lists } = this;
    // Before the first answer there is no list of this kind, and the content is left empty.
    refill(this.m_content.content, ...(lists[current] ?? []).map((task) => this.m_taskItem(task, current)));
  }
}
