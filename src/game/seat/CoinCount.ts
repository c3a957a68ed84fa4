import { sequence, to, wait } from '~/engine/actions';
import { Component } from '~/engine/component';
import { Label } from '~/engine/widgets/label';
import { FIRST_LANDING } from '../effects/CoinAnim';

/** As long as coins keep coming in. */
const COUNT_TIME = 0.6;
/** Seconds between two numbers shown on the way up. */
const TICK = 0.04;
/** Whatever plays out a win is over after so many seconds, even if it never began. */
const LONGEST = 90;

/** Coins on a label: what is spent goes at once, what was won is counted up as its coins land. */
export class CoinCount extends Component {
  private coins: number | null = null;
  /** Wins on their way, with the seconds until the first of their coins land. */
  private flying: { won: number; left: number }[] = [];
  /** Landed, but still to be counted. */
  private behind = 0;
  private pace = 0;
  private waited = 0;

  constructor(
    private readonly format: (coins: number) => string,
    /** Seconds until the first coins land. */
    private readonly delay = FIRST_LANDING,
  ) {
    super();
  }

  show(coins: number) {
    const won = coins - (this.coins ?? coins);
    this.coins = coins;
    if (won > 0) this.flying.push({ won, left: this.delay });
    this.write();
  }

  /** A win that is counted, but not shown before the returned function runs. */
  holdBack(won: number): () => void {
    const win = { won, left: LONGEST };
    this.flying.push(win);
    this.coins = (this.coins ?? 0) + won;
    return () => {
      win.left = Math.min(win.left, this.delay);
    };
  }

  override update(dt: number) {
    for (const win of this.flying) win.left -= dt;
    for (const { won, left } of this.flying) if (left <= 0) this.land(won);
    this.flying = this.flying.filter(({ left }) => left > 0);
    if (!this.behind) return;
    this.behind = Math.max(0, this.behind - this.pace * dt);
    this.waited += dt;
    if (this.waited >= TICK || !this.behind) this.write();
  }

  private land(won: number) {
    this.behind += won;
    this.pace = this.behind / COUNT_TIME;
    this.node.stopActionByTag('swell');
    this.node.runAction(sequence(to(0.1, { scale: 1.15 }), wait(COUNT_TIME), to(0.2, { scale: 1 })), 'swell');
  }

  private write() {
    this.waited = 0;
    const unseen = this.flying.reduce((sum, { won }) => sum + won, this.behind);
    this.getComponent(Label)!.text = this.format(Math.max(0, Math.floor((this.coins ?? 0) - unseen)));
  }
}
