import { forPlayer } from '~/config/state';
import { clock, type Timer } from '~/engine/clock';
import type { Component } from '~/engine/component';
import { BindTool, type Fields, type Model, ofPlayer } from '~/engine/observable';
import { GameGoodsInfo } from '../datamodel/game/GameGoodsInfo';
import { AccountInfo } from '../datamodel/hall/AccountInfo';
import { HallExternInfo } from '../datamodel/hall/HallExternInfo';
import { COUNTED_IN_ROOM, HallGoodsInfo } from '../datamodel/hall/HallGoodsInfo';
import { PayInfo, type Payment } from '../datamodel/hall/PayInfo';
import { type GoodsCount, totals } from '../define/goods';
import { ask, type Question } from '../ui/ask';
import { type RewardGoodsEntry, showRewardLayer } from '../ui/screens';
import { grantedGoods, OnceGoldSplit, type Shown, withoutStones } from './goodsText';

/** Seconds between the messages about a win, at most. */
const LATE = 15;
/** Within these seconds a grant belongs to a listed win of the same goods, even if the numbers differ. */
const NEAR = 2;
/** Seconds for which a grant waits for the message that lists more, and for other grants that share its popup. */
const PAUSE = 0.5;

/** A change of the player's goods: a win, or a part of it. */
interface Grant {
  goods: GoodsCount[];
  time: number;
  /** Not shown yet. */
  isWaiting: boolean;
}

/** The goods that the notice of a payment or the answer to a claim lists. */
interface Listing {
  /** How many of them have not been granted yet. */
  left: Map<RewardGoodsEntry['goodsID'], number>;
  /** What the player paid for them. The grant may have only the difference. */
  price?: GoodsCount;
  /** When it or its last grant came. */
  time: number;
}

interface Claim<T> extends Question<T> {
  /** The goods that an answer lists. */
  gives(answer: T): RewardGoodsEntry[];
  /** What the player pays, if he can win the same kind of goods. */
  price?: GoodsCount;
  /** The screen shows the goods itself. If it closes before the answer, the reward popup shows them. */
  isShown?: boolean;
}

/** A claim without an answer so far. */
interface OpenClaim {
  screen: Component;
  /** The model and field of its answer. */
  question: string;
  isMine(answer: unknown): boolean;
  /** The last answer that another claim has used, as text. */
  passed?: string;
}

/** How a screen wants wins to be shown while it is open. */
interface Options {
  /** The part of the hall's grants that the popup shows. */
  only?: Shown;
  /** Reports the goods of a purchase and shows them in the screen's own way. Returns false if it doesn't. */
  takes?(payment: Payment): boolean;
  /** Whether these goods wait for the notice of such a purchase, which may be late. */
  awaits?(goods: RewardGoodsEntry[]): boolean;
  /** Seconds that all grants wait, if `PAUSE` is too short for the message that lists more. */
  pause?(): number;
}

/** The player's recent wins. `grants` are those that no message has listed. */
const recent = ofPlayer(() => ({ grants: new Set<Grant>(), listings: new Set<Listing>() }));

/**
 * Shows all goods that the player wins, buys or claims, wherever he is. About most wins the servers send a message that
 * lists the goods, and one or more that grant them, in any order. Each may be lost. Each win is shown once.
 */
class RewardDeskService {
  private pause?: Timer;
  private readonly claims = new Set<OpenClaim>();
  private readonly options = new Set<Options>();

  init() {
    BindTool.bind(HallGoodsInfo, 'offsetGoodsInfo', ({ value }) => {
      if (value.tp === COUNTED_IN_ROOM) return;
      const { only = 'all' } = [...this.options].findLast((set) => set.only) ?? {};
      this.grant(grantedGoods(value, only));
    });
    // A room also reports the goods of others, and each stone that a target drops.
    BindTool.bind(GameGoodsInfo, 'offsetGoodsInfo', ({ value }) => {
      if (AccountInfo.isMe(value.userId)) this.grant(grantedGoods(value, 'cards'));
    });
    BindTool.bind(PayInfo, 'paid', ({ value: payment }) => {
      if (!payment) return;
      // Goods that have waited for a notice may be missing in it.
      if ([...this.options].some((set) => set.takes?.(payment))) this.showSoon();
      else this.report(payment.rewards);
    });
    BindTool.bind(HallExternInfo, 'ExchangeGoodsInfo', ({ value }) => this.report(OnceGoldSplit(value.goodsInfoList)));
    BindTool.bind(AccountInfo, 'realNameGift', ({ value }) =>
      this.report(value, (goods) => this.show(withoutStones(value).length ? goods : [])),
    );
  }

  /** Changes how wins are shown, until the screen closes. */
  setOptions(screen: Component, options: Options) {
    this.options.add(options);
    screen.atEnd(() => this.options.delete(options));
  }

  /** Shows the goods that a notice or an answer lists, without those whose grant has been shown already. */
  report(
    goods: RewardGoodsEntry[],
    show: (goods: RewardGoodsEntry[]) => void = (list) => this.show(list),
    price?: GoodsCount,
  ) {
    if (!goods.length) return;
    const counts = totals(goods);
    const listing: Listing = { left: new Map(counts), price, time: clock.now };
    // What no popup has shown yet.
    const unseen: Listing = { ...listing, left: new Map(counts) };
    // A grant may contain goods that this message leaves out.
    const others: RewardGoodsEntry[] = [];
    for (let grant = this.grantOf(listing); grant; grant = this.grantOf(listing)) {
      const listed = grant.goods.filter(({ goodsID }) => listing.left.has(goodsID));
      const rest = settle(listing, grant.goods);
      if (grant.isWaiting) others.push(...rest);
      else settle(unseen, listed);
      // A rest stays, because another message may list it. The player has seen it before, or sees it now.
      Object.assign(grant, { goods: rest, isWaiting: false });
      if (!rest.length) recent.grants.delete(grant);
    }
    recent.listings.add(listing);
    clock.after(LATE, () => recent.listings.delete(listing));

    // Goods of which the player has seen nothing are shown as listed, which may include a picture or a text.
    const isWhole = ({ goodsID }: RewardGoodsEntry) => unseen.left.get(goodsID) === counts.get(goodsID);
    const parts = [...unseen.left].map(([goodsID, goodsCount]) => ({ goodsID, goodsCount }));
    const news = [...goods.filter(isWhole), ...parts.filter((part) => !isWhole(part)), ...others];
    if (news.length) show(news);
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
    { gives, price, isShown = false, isMine = () => true, ...question }: Claim<NonNullable<Fields<T>[F]>>,
  ) {
    const claim: OpenClaim = { screen, question: `${model._namespace}${field}`, isMine };
    const begin = () => {
      this.claims.add(claim);
      send();
    };
    const useAnswer = forPlayer((answer: NonNullable<Fields<T>[F]>) =>
      this.report(gives(answer), isShown && screen.isValid ? () => {} : undefined, price),
    );
    const onEnd = (answer?: NonNullable<Fields<T>[F]>) => {
      this.claims.delete(claim);
      this.showSoon();
      if (answer) useAnswer(answer);
    };
    ask(screen, model, field, begin, { ...question, isMine: (answer) => this.isFor(claim, answer), onEnd });
  }

  /**
   * Whether an answer belongs to a claim. If the player has closed a screen and claims again on a new one, each answer
   * counts for one of them, and the open screen comes first. An answer that the server repeats counts once.
   */
  private isFor(claim: OpenClaim, answer: unknown): boolean {
    if (!this.claims.has(claim)) return claim.isMine(answer);
    const text = JSON.stringify(answer);
    const rivals = [...this.claims].filter(
      ({ question, passed, isMine }) => question === claim.question && passed !== text && isMine(answer),
    );
    if (claim !== (rivals.find(({ screen }) => screen.isValid) ?? rivals[0])) return false;
    for (const rival of rivals) rival.passed = text;
    return true;
  }

  /** Opens the reward popup. Screens call it themselves only after an animation of their own. */
  show(goods: RewardGoodsEntry[], onEnd?: () => void) {
    if (goods.length) showRewardLayer(goods, onEnd);
  }

  /** Shows granted goods soon, without those that have been listed already. */
  private grant(goods: GoodsCount[]) {
    if (!goods.length) return;
    const listing = likeliest([...recent.listings], (one) => likelihood(one, goods, isNear(one)));
    if (listing) {
      listing.time = clock.now;
      this.grant(settle(listing, goods));
      return;
    }
    const grant = { goods, time: clock.now, isWaiting: true };
    recent.grants.add(grant);
    clock.after(LATE, () => {
      const isKept = recent.grants.delete(grant);
      // Its popup never opened, because each later win has postponed it.
      if (isKept && grant.isWaiting) this.show(goods);
    });
    this.showSoon();
  }

  /** A recent grant that belongs to a listed win. */
  private grantOf(listing: Listing): Grant | undefined {
    // One that waits is the most likely: it came just now.
    const grants = [...recent.grants].sort((a, b) => Number(b.isWaiting) - Number(a.isWaiting));
    return likeliest(grants, (one) => likelihood(listing, one.goods, one.isWaiting || isNear(one)));
  }

  /** Shows the waiting grants after a pause in one popup, unless an answer may still list more. */
  private showSoon() {
    this.pause?.cancel();
    const seconds = Math.max(PAUSE, ...[...this.options].map((set) => set.pause?.() ?? 0));
    this.pause = clock.after(seconds, () => {
      if (this.claims.size) return;
      const isAwaited = (goods: RewardGoodsEntry[]) => [...this.options].some((set) => set.awaits?.(goods));
      const waiting = [...recent.grants].filter(({ isWaiting, goods }) => isWaiting && !isAwaited(goods));
      for (const grant of waiting) grant.isWaiting = false;
      const counts = totals(waiting.flatMap(({ goods }) => goods));
      this.show([...counts].map(([goodsID, goodsCount]) => ({ goodsID, goodsCount })));
    });
  }
}
export const RewardDesk = new RewardDeskService();

const isNear = ({ time }: { time: number }) => clock.now - time < NEAR;

/** How many of these goods the grants still have to bring. The price may be subtracted. */
const due = ({ left, price }: Listing, goodsID: number) =>
  (left.get(goodsID) ?? 0) - (goodsID === price?.goodsID ? price.goodsCount : 0);

/**
 * Rates how likely granted goods belong to a listed win, from 0 (not at all) to 3. Some answers leave out a bonus or a
 * price, and some servers grant a win in parts. `isSoon`: one came soon after the other.
 */
function likelihood(listing: Listing, goods: GoodsCount[], isSoon: boolean): number {
  const isSame = ({ goodsID, goodsCount }: GoodsCount) =>
    goodsCount === listing.left.get(goodsID) || goodsCount === due(listing, goodsID);
  // Exactly what is left of it.
  if (goods.length === listing.left.size && goods.every(isSame)) return 3;
  // The same number of something.
  if (goods.some(isSame)) return 2;
  // The same kind.
  return isSoon && goods.some(({ goodsID }) => due(listing, goodsID) > 0) ? 1 : 0;
}

/** The first member of a list with the highest rating; undefined if that is 0. */
function likeliest<T>(list: T[], rate: (one: T) => number): T | undefined {
  const highest = Math.max(...list.map(rate));
  return highest > 0 ? list.find((one) => rate(one) === highest) : undefined;
}

/** Subtracts granted goods from a listed win, and returns those that it doesn't list. */
function settle(listing: Listing, goods: GoodsCount[]): GoodsCount[] {
  return goods.flatMap(({ goodsID, goodsCount }) => {
    const listed = listing.left.get(goodsID) ?? 0;
    if (goodsCount < due(listing, goodsID)) listing.left.set(goodsID, listed - goodsCount);
    else listing.left.delete(goodsID);
    return goodsCount > listed ? [{ goodsID, goodsCount: goodsCount - listed }] : [];
  });
}
