/** Counts the coins that taps shake out of a money tree. The server has sent the coins for each tap. */
export class Harvest {
  /** All taps. */
  combo = 0;
  /** Taps that brought coins. */
  clickNum = 0;
  /** The coins so far. */
  gold = 0;
  /** Taps in the current second. */
  private counted = 0;

  constructor(
    private readonly goldList: number[],
    /** The most taps per second that bring coins. */
    private readonly clickMax: number,
  ) {}

  /** Counts a tap of the player. Returns whether it brings coins. */
  tap(): boolean {
    this.combo++;
    return this.counted++ < this.clickMax && this.pick();
  }

  /** Counts a tap that the tree makes by itself. */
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
