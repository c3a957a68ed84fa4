import { sequence, to, wait } from '~/engine/actions';
import { Component } from '~/engine/component';
import { Label } from '~/engine/widgets/label';
import { FIRST_LANDING } from '../effects/CoinAnim';

/** Seconds to count a win up: about as long as its coins keep landing. */
const COUNT_TIME = 0.6;
/** Seconds between two numbers while counting up. */
const TICK = 0.04;
/** Seconds after which a held-back win is shown in any case, even if its game never started. */
const LONGEST = 90;

/** Shows a number of coins. Spent coins are subtracted at once; won coins are counted up as they land. */
export class CoinCount extends Component {
  private coins: number | null = null;
  /** Wins whose coins still fly, with the seconds until the first coin lands. */
  private flying: { won: number; left: number }[] = [];
  /** Coins that have landed but are not counted up yet. */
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

  /** Adds a win, but shows it only when the returned function is called. */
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
