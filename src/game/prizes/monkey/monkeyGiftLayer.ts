import { AudioManager } from '~/common/audio/AudioManager';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import type { CMD_FISH } from '~/common/define/CMD_FISH';
import { FishType } from '~/common/define/targets';
import type { Received } from '~/common/net/commands';
import { FormatNumToString } from '~/common/tool/format';
import { openPrefab } from '~/common/ui/screens';
import { popIn } from '~/common/widget/kit';
import { sequence, to } from '~/engine/actions';
import type { Node } from '~/engine/node';
import { presence } from '~/engine/presence';
import { touches } from '~/engine/touch';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import type { RichText } from '~/engine/widgets/richText';
import type { Skeleton } from '~/engine/widgets/skeleton';
import { SeatGame } from '../../room/SeatGame';

const ROUNDS = 6;
/** The win without a right guess. */
const BASE = 10;
const SECONDS = 15;
/** The last seconds are shown in red. */
const HURRY = 5;
/** `|` stands for the current win, and `_` for that after one more right guess. */
const SETTLEMENT =
  '当前结算仅可获得<color=#ffd23e>|倍</color>，<br/>继续猜有几率获得<br/><color=#ffd23e><size=60>_倍</size></color>奖励哦！';

type Round = Received<typeof CMD_FISH.DOMONKEYGIFT>;
type Ratios = Pick<Round, 'curNum' | 'nextNum'>;

/** One of the two monkeys in their barrels. */
export interface Figure {
  /** The last letter of its clips' names. */
  side: 'l' | 'r';
  skeleton: Skeleton;
  /** Rays and coins behind the monkey after a right guess. */
  glory: Node;
}

function fadeTo({ skeleton: { node } }: Figure, opacity: number) {
  node.stopActionByTag('fade');
  node.runAction(to(0.2, { opacity }), 'fade');
}

/** The own player guesses which monkey hides the bananas. Each right guess doubles his win; a wrong one ends the game. */
export class monkeyGiftLayer extends SeatGame {
  /** Shows the win after the next right guess. */
  currentRewardLabel!: Label;
  roundLabel!: Label;
  remainLabel!: Label;
  left!: Figure;
  right!: Figure;
  choices: Button[] = [];
  ruleNode!: Node;
  settlementPanel!: Node;
  rewardLabel!: RichText;
  /** Blocks all touches until a guess is answered. */
  maskNode!: Node;

  private currentRound = 0;
  private remainTime = SECONDS;
  /** The wins that the settlement panel names: for stopping now, and after one more right guess. */
  private currentRatio = 100;
  private nextRatio = 200;
  /** The last win that the server has reported. */
  private reported = BASE;
  private picked!: Figure;
  /** True while the last guess is still shown. */
  private bInAnim = false;
  /** True if no more guesses are possible. The server pays then. */
  private isOver = false;
  /** Pays the win. It runs when the last guess has been shown. */
  private endCallfunc: (() => void) | null = null;

  protected begin() {
    this.picked = this.left;
    this.pause();
    this.mark();
    this.receive('startMonkeyGift', (standing) => this.goOn(standing));
    this.receive('doMonkeyGift', (round) => this.showGuess(round));
    this.receive('endMonkeyGift', ({ gold }) => {
      this.endRounds();
      this.endCallfunc = () => this.pay(gold);
      if (!this.bInAnim) this.endCallfunc();
    });
    this.newRound();
    this.schedule(() => this.countdown(), 1);
    this.ask(FishInfo.sendStartMonkeyGift);
    AudioManager.playEffect('audio/boss_coming');
  }

  /** While the last guess is still shown, the server may already start the next game. */
  protected override takes(message: object) {
    const isNext = this.isOver && this.hasBegun && message === FishInfo.startMonkeyGift;
    return !isNext && super.takes(message);
  }

  // Rounds

  /**
   * Starts the game, or continues it after a lost connection or a reload. Each right guess has doubled the win, so the
   * win tells how many answers this client has missed.
   */
  private goOn(standing: Ratios) {
    this.maskNode.active = false;
    if (this.isOver) return this.ask(FishInfo.sendEndMonkeyGift);
    const missed = Math.log2(standing.curNum / this.reported);
    if (missed > 0 && Number.isInteger(missed)) {
      this.currentRound += missed - 1;
      this.newRound();
    }
    this.setRatios(standing);
  }

  private newRound() {
    if (this.currentRound === ROUNDS) return this.settlement();
    this.currentRound++;
    this.roundLabel.text = `(${this.currentRound}/${ROUNDS}轮)`;
    this.showTime(SECONDS);
  }

  /** Stands still while a panel is open, an answer is missing, the connection is lost, or the page is hidden. */
  private countdown() {
    if (
      this.isOver ||
      this.isAsking ||
      !this.isAtTable ||
      presence.isHidden ||
      this.ruleNode.active ||
      this.settlementPanel.active
    )
      return;
    this.showTime(this.remainTime - 1);
    if (this.remainTime <= 0) this.settlement();
  }

  private showTime(seconds: number) {
    const { remainLabel } = this;
    this.remainTime = seconds;
    remainLabel.text = `${seconds}s`;
    remainLabel.style = { color: seconds > HURRY ? 0xffffff : 0xff6a5a };
    if (seconds <= HURRY) remainLabel.node.runAction(sequence(to(0.08, { scale: 1.4 }), to(0.2, { scale: 1 })));
  }

  private setRatios({ curNum, nextNum }: Ratios) {
    this.currentRatio = this.reported = curNum;
    this.nextRatio = nextNum;
    const { node } = this.currentRewardLabel;
    // After the last guess, this is the final win.
    this.currentRewardLabel.text = FormatNumToString(this.isOver ? curNum : nextNum);
    node.runAction(sequence(to(0.1, { scale: 1.15 }), to(0.2, { scale: 1 })));
  }

  /** Ends the game and asks the server to pay the win, if necessary as soon as it has started the game. */
  private settlement() {
    if (this.isOver) return;
    this.endRounds();
    if (this.hasBegun) this.ask(FishInfo.sendEndMonkeyGift);
  }

  /** The server pays only a game that has ended there, too. */
  override end() {
    if (!this.endCallfunc) FishInfo.sendEndMonkeyGift();
    super.end();
  }

  private endRounds() {
    this.isOver = true;
    for (const choice of this.choices) choice.interactable = false;
  }

  // Guesses. The server decides alone: the chosen side only says which monkey is shown

  btnOpenClick(picked: Figure) {
    if (this.isOver || this.isAsking) return;
    if (this.bInAnim) this.endGuess();
    this.picked = picked;
    this.maskNode.active = true;
    this.ask(FishInfo.sendDoMonkeyGift, FishInfo.sendStartMonkeyGift);
  }

  private showGuess(round: Round) {
    const { picked, left, right } = this;
    const other = picked === left ? right : left;
    this.maskNode.active = false;
    // A quick second tap must not count as another guess.
    touches.pause();
    this.bInAnim = true;
    picked.skeleton.onComplete = () => this.endGuess();
    picked.skeleton.setAnimation(0, `${round.win ? 'win' : 'lose'}_${picked.side}`);
    picked.skeleton.addAnimation(0, `idle_${picked.side}`, true);
    fadeTo(other, 110);
    if (round.win) {
      AudioManager.playEffect('audio/monkey_King_success');
      picked.glory.active = true;
      this.newRound();
    } else {
      AudioManager.playEffect('audio/monkey_king _failed');
      this.shake();
      this.endRounds();
      // The server pays the basic win without a request.
      this.expect(0);
    }
    this.setRatios(round);
  }

  private endGuess() {
    this.picked.skeleton.onComplete = undefined;
    this.bInAnim = false;
    for (const figure of [this.left, this.right]) {
      figure.glory.active = false;
      fadeTo(figure, 255);
    }
    this.endCallfunc?.();
  }

  // Panels

  btnRuleClick() {
    this.open(this.ruleNode);
  }
  btnRuleBgClick() {
    this.ruleNode.active = false;
  }

  /** Asks whether the player really wants to stop here. */
  btnSettlementClick() {
    if (this.isOver) return;
    this.rewardLabel.text = SETTLEMENT.replace('|', FormatNumToString(this.currentRatio)).replace(
      '_',
      FormatNumToString(this.nextRatio),
    );
    this.open(this.settlementPanel);
  }
  btnGoonClick() {
    this.settlementPanel.active = false;
  }
  btnGiveUpClick() {
    this.settlement();
  }

  private open(panel: Node) {
    panel.active = true;
    popIn(panel.getChild('panel')!);
    AudioManager.playEffect('audio/open');
  }

  /** Shows the win. The room has already added the coins. */
  private pay(gold: number) {
    const { banners, fishLayer } = this.room;
    banners.show(() => {
      const panel = openPrefab('monkeyRewardLayer', fishLayer, { order: FishType.FISH_MONKEY });
      panel?.initData(gold);
      return panel?.node;
    });
    this.end();
  }
}
