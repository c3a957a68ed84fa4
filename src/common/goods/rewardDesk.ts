import { clock, type Timer } from '~/engine/clock';
import type { Component } from '~/engine/component';
import { BindTool, type Fields, type Model } from '~/engine/observable';
import { GameGoodsInfo } from '../datamodel/game/GameGoodsInfo';
import { AccountInfo } from '../datamodel/hall/AccountInfo';
import { HallExternInfo } from '../datamodel/hall/HallExternInfo';
import { COUNTED_IN_ROOM, HallGoodsInfo } from '../datamodel/hall/HallGoodsInfo';
import { PayInfo, type Payment } from '../datamodel/hall/PayInfo';
import { GOODS_TYPE_SKIN, type GoodsCount, totals } from '../define/goods';
import { ask, type Question } from '../ui/ask';
import { type RewardGoodsEntry, showRewardLayer } from '../ui/screens';
import { grantedGoods, OnceGoldSplit, type Shown, withoutStones } from './goodsText';

/** Seconds between the two messages about a win, at most. */
const LATE = 10;
/** Seconds for which a grant waits for the message that lists more, and for other grants that share its popup. */
const PAUSE = 0.5;

/** One message about a win. */
interface Report {
  goods: RewardGoodsEntry[];
  /** What the player paid for them. The grant may have only the difference. */
  price?: GoodsCount;
  /** A change of the player's goods. Otherwise it is the notice of a payment or the answer to a claim. */
  isGrant: boolean;
  /** Not shown yet. */
  isWaiting: boolean;
}

interface Claim<T> extends Question<T> {
  /** The goods that an answer lists. */
  gives(answer: T): RewardGoodsEntry[];
  /** What the player pays, if he can win the same kind of goods. */
  price?: GoodsCount;
  /** The screen shows the goods itself. If it closes before the answer, the reward popup shows them. */
  isShown?: boolean;
}

/** How a screen wants wins to be shown while it is open. */
interface Options {
  /** The part of the hall's grants that the popup shows. */
  only?: Shown;
  /** Shows a purchase in the screen's own way. Returns false if it doesn't. */
  takes?(payment: Payment): boolean;
  /** Whether these goods wait for the notice of such a purchase, which may be late. */
  awaits?(goods: RewardGoodsEntry[]): boolean;
}

/**
 * Shows all goods that the player wins, buys or claims, wherever he is. The servers send two messages about most wins, in
 * any order, and either may be lost. Each win is shown once.
 */
class RewardDeskService {
  /** Recent messages whose counterpart has not arrived. */
  private readonly reports = new Set<Report>();
  private pause?: Timer;
  /** The number of claims without an answer so far. */
  private claims = 0;
  private readonly options = new Set<Options>();

  init() {
    BindTool.bind(HallGoodsInfo, 'offsetGoodsInfo', ({ value }) => {
      if (value.tp === COUNTED_IN_ROOM) return;
      const { only = 'all' } = [...this.options].findLast((set) => set.only) ?? {};
      this.grant(grantedGoods(value, only));
    });
    // A room also reports the goods of others, and each stone that a target drops.
    BindTool.bind(GameGoodsInfo, 'offsetGoodsInfo', ({ value }) => {
      if (value.userId === AccountInfo.userId) this.grant(grantedGoods(value, 'cards'));
    });
    BindTool.bind(PayInfo, 'paid', ({ value: payment }) => {
      if (!payment) return;
      const isTaken = () => [...this.options].some((set) => set.takes?.(payment));
      this.report(payment.rewards, (goods) => isTaken() || this.show(goods));
    });
    BindTool.bind(HallExternInfo, 'ExchangeGoodsInfo', ({ value }) => this.report(OnceGoldSplit(value.goodsInfoList)));
    BindTool.bind(AccountInfo, 'realNameGift', ({ value }) =>
      this.report(value, () => this.show(withoutStones(value))),
    );
  }

  /** Changes how wins are shown, until the screen closes. */
  setOptions(screen: Component, options: Options) {
    this.options.add(options);
    screen.atEnd(() => this.options.delete(options));
  }

  /** Shows the goods that a notice or an answer lists, unless their grant has been shown already. */
  report(
    goods: RewardGoodsEntry[],
    show: (goods: RewardGoodsEntry[]) => void = (list) => this.show(list),
    price?: GoodsCount,
  ) {
    if (!goods.length) return;
    const grant = this.match({ goods, price, isGrant: false, isWaiting: false });
    if (!grant) show(goods);
    else if (grant.isWaiting) {
      // The grant may contain goods that this message leaves out.
      const others = grant.goods.filter(({ goodsID }) => !goods.some((one) => one.goodsID === goodsID));
      show([...goods, ...others]);
    } else {
      // The popup has shown everything but a skin, which no grant contains.
      const skins = goods.filter(({ goodsID }) => goodsID === GOODS_TYPE_SKIN);
      if (skins.length) show(skins);
    }
  }

  /**
   * Like `ask`, for requests whose answer lists goods. They are shown even if the screen has closed meanwhile:
   * `RewardDesk.claim(this, SignInfo, 'sign', () => SignInfo.sendSignRequest(), { gives: ({ items }) => goodsList(items) })`.
   */
  claim<T extends Model, F extends keyof Fields<T> & string>(
    screen: Component,
    model: T,
    field: F,
    send: () => void,
    { gives, price, isShown = false, ...question }: Claim<NonNullable<Fields<T>[F]>>,
  ) {
    const begin = () => {
      this.claims++;
      send();
    };
    const onEnd = (answer?: NonNullable<Fields<T>[F]>) => {
      this.claims--;
      this.showSoon();
      if (answer) this.report(gives(answer), isShown && screen.isValid ? () => {} : undefined, price);
    };
    ask(screen, model, field, begin, { ...question, onEnd });
  }

  /** Opens the reward popup. Screens call it themselves only after an animation of their own. */
  show(goods: RewardGoodsEntry[], onEnd?: () => void) {
    if (goods.length) showRewardLayer(goods, onEnd);
  }

  private grant(goods: RewardGoodsEntry[]) {
    if (goods.length && !this.match({ goods, isGrant: true, isWaiting: true })) this.showSoon();
  }

  /** Shows the waiting grants after a pause in one popup, unless an answer may still list more. */
  private showSoon() {
    this.pause?.cancel();
    this.pause = clock.after(PAUSE, () => {
      if (this.claims) return;
      const isAwaited = (goods: RewardGoodsEntry[]) => [...this.options].some((set) => set.awaits?.(goods));
      const waiting = [...this.reports].filter(({ isWaiting, goods }) => isWaiting && !isAwaited(goods));
      for (const report of waiting) report.isWaiting = false;
      const counts = totals(waiting.flatMap(({ goods }) => goods));
      this.show([...counts].map(([goodsID, goodsCount]) => ({ goodsID, goodsCount })));
    });
  }

  /**
   * Returns the other message about the same win, and forgets both. Without one, this message is kept until the other
   * arrives.
   */
  private match(report: Report): Report | undefined {
    const others = [...this.reports].filter(({ isGrant }) => isGrant !== report.isGrant);
    const found =
      others.find((other) => share(other, report, true)) ??
      // Some answers leave out a bonus or a price, so a grant that has just arrived may differ in number.
      others.find((other) => other.isWaiting && share(other, report, false));
    if (found) this.reports.delete(found);
    else {
      this.reports.add(report);
      clock.after(LATE, () => {
        const isKept = this.reports.delete(report);
        // Its popup never opened, because each later win has postponed it.
        if (isKept && report.isWaiting) this.show(report.goods);
      });
    }
    return found;
  }
}
export const RewardDesk = new RewardDeskService();

/**
 * Whether two messages have goods in common: of the same kind, and if `isExact` also in the same number. An answer may
 * list the same goods several times, where the grant has their sum.
 */
function share(a: Report, b: Report, isExact: boolean): boolean {
  const [grant, notice] = a.isGrant ? [a, b] : [b, a];
  const counts = totals(grant.goods);
  const { price } = notice;
  return [...totals(notice.goods)].some(([id, count]) => {
    const granted = counts.get(id);
    const net = id === price?.goodsID ? count - price.goodsCount : count;
    return granted !== undefined && (!isExact || granted === count || granted === net);
  });
}
