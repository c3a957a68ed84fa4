import { sequence, to, wait } from '~/engine/actions';
import { Component } from '~/engine/component';
import { Label } from '~/engine/widgets/label';
import { FIRST_LANDING } from '../effects/CoinAnim';

/** As long as coins keep coming in. */
const COUNT_TIME = 0.6;
/** Seconds between two numbers shown on the way up. */
const TICK = 0.04;

/** Coins on a label: what is spent goes at once, what was won is counted up as its coins land. */
export class CoinCount extends Component {
  private coins: number | null = null;
  /** Won, but still to be counted. */
  private behind = 0;
  private pace = 0;
  private flight = 0;
  private waited = 0;

  constructor(
    private readonly format: (coins: number) => string,
    /** Seconds until the first coins land. */
    private readonly delay = FIRST_LANDING,
  ) {
    super();
  }

  show(coins: number) {
    const won = this.coins === null ? 0 : Math.max(0, coins - this.coins);
    this.coins = coins;
    if (won && !this.behind) this.flight = this.delay;
    this.behind = Math.min(coins, this.behind + won);
    if (won) {
      this.pace = this.behind / COUNT_TIME;
      this.node.stopActionByTag('swell');
      const swell = sequence(wait(this.flight), to(0.1, { scale: 1.15 }), wait(COUNT_TIME), to(0.2, { scale: 1 }));
      this.node.runAction(swell, 'swell');
    }
    this.write();
  }

  override update(dt: number) {
    if (!this.behind) return;
    this.flight = Math.max(0, this.flight - dt);
    if (this.flight) return;
    this.behind = Math.max(0, this.behind - this.pace * dt);
    this.waited += dt;
    if (this.waited >= TICK || !this.behind) this.write();
  }

  private write() {
    this.waited = 0;
    this.getComponent(Label)!.text = this.format(Math.floor((this.coins ?? 0) - this.behind));
  }
}
