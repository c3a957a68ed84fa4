/** What the taps on a money tree bring down: the coins hang there in an order that the server has drawn. */
export class Harvest {
  /** All taps, those that brought coins, and the coins. */
  combo = 0;
  clickNum = 0;
  gold = 0;
  /** Taps of this second that were counted. */
  private counted = 0;

  constructor(
    private readonly goldList: number[],
    /** So many taps a second count. */
    private readonly clickMax: number,
  ) {}

  /** A finger's tap; says whether it brought coins. */
  tap(): boolean {
    this.combo++;
    return this.counted++ < this.clickMax && this.pick();
  }

  /** The tree also sheds by itself. */
  shed(): boolean {
    this.combo++;
    return this.pick();
  }

  beginSecond() {
    this.counted = 0;
  }

  private pick(): boolean {
    if (this.clickNum >= this.goldList.length) return false;
    this.gold += this.goldList[this.clickNum++]!;
    return true;
  }
}
