import { AudioManager } from '~/common/audio/AudioManager';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import type { CMD_FISH } from '~/common/define/CMD_FISH';
import type { Received } from '~/common/net/commands';
import { GameConnection } from '~/common/net/connections';
import { label, sprite } from '~/common/widget/kit';
import { money } from '~/common/widget/look';
import { setWords } from '~/common/widget/motion';
import { bezierTo, call, cubicOut, type Point, remove, sequence, to } from '~/engine/actions';
import type { Timer } from '~/engine/clock';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import type { Skeleton } from '~/engine/widgets/skeleton';
import { createEffect, GAMME_CLICK_EFFECT } from '../../effects/createEffect';
import { flare } from '../../effects/flare';
import { playOnce } from '../../effects/playOnce';
import { SeatGame } from '../../room/SeatGame';
import { CoinCount } from '../../seat/CoinCount';
import { Harvest } from './Harvest';

/** Seconds until the pot hits the ground. */
const LANDING = 0.45;
const COUNTDOWN_SOUND = 0.5;

/** The places of the last sums above the tree. Each new one pushes them up. */
const OLDER_LINES = [
  { y: 70, scale: 0.79, opacity: 190 },
  { y: 140, scale: 0.68, opacity: 110 },
];
const LINE_PERIOD = 0.05;
/** The most taps per second that the tree makes by itself. */
const FASTEST = 20;

/** The point on the board that the coins fly to. */
const PURSE = { x: -310, y: -410 };

/** Seconds in which the board counts up to the final win. */
const COUNTING = 1;

/** The own money tree. For some seconds, each tap shakes coins out of it. */
export class MoneyTree extends SeatGame {
  tree!: Skeleton;
  /** The node that can be tapped. */
  trunk!: Node;
  /** A shaft of light where the tree will land. */
  shaft!: Node;
  /** Rays behind the tree while it can be tapped. */
  rays!: Node;
  dashboard!: Skeleton;
  comboNode!: Node;
  comboLabel!: Label;
  /** The seconds left, and the hint to tap. */
  timeNode!: Node;
  timeLabel!: Label;
  lineArea!: Node;

  protected override readonly startsAgain = true;
  private harvest: Harvest | null = null;
  private isPaid = false;
  private secondsLeft = 0;
  private timers: Timer[] = [];
  /** Sums that are not shown above the tree yet. */
  private readonly scrollList: number[] = [];

  protected begin() {
    this.pause();
    this.mark();
    this.playTree('in', () => {
      // The server may have started it by itself.
      if (!this.hasBegun) this.ask(FishInfo.sendMoneyTreeStatus);
    });
    this.receive('MoneyTreeInfo', (info) => {
      if (!info.status) this.endHarvest();
      else if (this.node.active) this.beginHarvest(info);
    });
    this.receive('MoneyTreeResult', ({ score }) => this.payOut(score));
    this.trunk.touchListeners.push({ start: (touch) => this.tap(this.node.toLocal(touch)) });
    this.scheduleOnce(() => this.land(), LANDING);
    this.scheduleOnce(() => AudioManager.playEffect('audio/specialplane113countdown'), COUNTDOWN_SOUND);
  }

  onClickClose() {
    if (this.isPaid || (!this.harvest && !this.isAsking)) return this.end();
    // The coins of the last taps count, too.
    if (this.isRunning) this.report();
    this.endHarvest();
    // The tree is only hidden: the next one must wait for the result of this one.
    this.node.active = false;
    this.resume();
  }

  /** Plays a clip once, and then lets the tree sway. */
  private playTree(clip: string, onEnd: () => void) {
    const { tree } = this;
    tree.onComplete = () => {
      tree.onComplete = undefined;
      onEnd();
    };
    tree.setAnimation(0, clip);
    tree.addAnimation(0, 'idle', true);
  }

  private land() {
    const ring = createEffect(GAMME_CLICK_EFFECT).setPosition(0, -290);
    Object.assign(ring, { scaleX: 6, scaleY: 2 });
    this.node.addChild(ring);
    this.shake();
    this.shaft.runAction(sequence(to(0.6, { opacity: 0 }), remove()));
  }

  // The harvest

  private get isRunning() {
    return this.timers.length > 0;
  }
  /** Whether taps bring coins. Without a connection, the server would not pay them. */
  private get mayShed() {
    return this.isRunning && GameConnection.isConnected();
  }

  private beginHarvest({ lastTime, clickSys, clickMax, goldList }: Received<typeof CMD_FISH.MONEYTREE_INFO>) {
    // After a lost connection, the server sends the start again.
    this.stopTimers();
    // Without a number, all taps count.
    this.harvest ??= new Harvest(goldList, clickMax || Number.POSITIVE_INFINITY);
    // Without a number, the server ends the harvest.
    this.secondsLeft = lastTime || Number.POSITIVE_INFINITY;
    this.showTime();
    for (const node of [this.rays, this.dashboard.node, this.comboNode, this.timeNode]) node.active = true;
    this.rays.opacity = 0;
    this.rays.runAction(to(0.3, { opacity: 255 }));
    this.tree.setAnimation(0, 'shake', true);
    this.dashboard.setAnimation(0, 'in', true);
    this.timers = [this.schedule(() => this.raiseNext(), LINE_PERIOD), this.schedule(() => this.passSecond(), 1)];
    if (clickSys > 0) this.timers.push(this.schedule(() => this.shed(), 1 / Math.min(clickSys, FASTEST)));
  }

  private stopTimers() {
    for (const timer of this.timers.splice(0)) timer.cancel();
  }

  private endHarvest() {
    this.stopTimers();
    this.timeNode.active = false;
    this.tree.setAnimation(0, 'idle', true);
  }

  private passSecond() {
    this.harvest?.beginSecond();
    this.secondsLeft--;
    this.showTime();
    if (this.secondsLeft <= 0) this.endHarvest();
    this.report();
  }

  private showTime() {
    const { secondsLeft } = this;
    this.timeLabel.text = Number.isFinite(secondsLeft) ? `${secondsLeft} 秒后自动结算` : '';
  }

  private report() {
    const { harvest, chairID } = this;
    if (harvest) FishInfo.sendMoneyTreeNotice(chairID, harvest.clickNum, harvest.combo, harvest.gold);
  }

  private tap(place: Point) {
    const { harvest, node, mayShed } = this;
    if (!harvest || !mayShed) return;
    node.addChild(createEffect(GAMME_CLICK_EFFECT).setPosition(place.x, place.y)).scale = 1.6;
    node.addChild(flare(0.5, place));
    if (harvest.tap()) {
      AudioManager.playEffect('audio/coin');
      this.pay(place);
    }
    this.showCombo();
  }

  private shed() {
    const { harvest, mayShed } = this;
    if (!harvest || !mayShed) return;
    AudioManager.playEffect('audio/Cash_cow');
    if (harvest.shed()) this.pay({ x: 0, y: 150 });
    this.showCombo();
  }

  private showCombo() {
    const { comboNode, comboLabel, tree, harvest } = this;
    comboLabel.text = harvest!.combo;
    comboNode.stopActionByTag('beat');
    comboNode.runAction(sequence(to(0.04, { scale: 1.3 }), to(0.15, { scale: 1 }, cubicOut)), 'beat');
    tree.node.stopActionByTag('beat');
    tree.node.runAction(
      sequence(to(0.04, { scaleX: 1.05, scaleY: 0.95 }), to(0.12, { scaleX: 1, scaleY: 1 }, cubicOut)),
      'beat',
    );
  }

  /** Lets a coin fly from the tapped place to the board, and shows the new sum. */
  private pay(from: Point) {
    const { gold } = this.harvest!;
    this.scrollList.push(gold);
    setWords(this.dashboard.part('gold'), gold);
    const coin = sprite('fishing/game/coin', { ...from, scale: 0.6 }).node;
    const fly = bezierTo(0.4, { x: from.x - 160, y: from.y + 160 }, { x: PURSE.x - 60, y: PURSE.y + 260 }, PURSE);
    const enter = call(() => {
      const { node: board } = this.dashboard;
      board.stopActionByTag('beat');
      board.runAction(sequence(to(0.04, { scale: 1.2 }), to(0.1, { scale: 1.14 })), 'beat');
    });
    coin.runAction(sequence(fly, enter, remove()));
    this.node.addChild(coin);
  }

  private raiseNext() {
    const sum = this.scrollList.shift();
    if (sum === undefined) return;
    const { lineArea } = this;
    const older = [...lineArea.children].reverse();
    for (const [place, line] of older.entries()) {
      line.stopAllActions();
      if (OLDER_LINES[place]) Object.assign(line, OLDER_LINES[place]);
      else line.destroy();
    }
    const newest = lineArea.addChild(label(`+${sum}`, money(76), { scale: 0.7 }).node);
    newest.runAction(to(0.08, { scale: 1 }));
  }

  // The payment

  /** Shows the win. The room has already added the coins. */
  private payOut(score: number) {
    const { dashboard, lineArea, room } = this;
    room.banners.celebrate(score, 'effs/money_tree/money_tree_account', 'idle1', { x: 0, y: -200 });
    this.isPaid = true;
    if (!this.node.active) return this.end();
    this.endHarvest();
    lineArea.active = false;
    // The board is still hidden if the message about the start was lost.
    dashboard.node.active = true;
    AudioManager.playEffect('audio/yqs_settlement');
    this.rain();
    dashboard.onComplete = () => {
      dashboard.onComplete = undefined;
      this.rain();
      dashboard.setAnimation(0, 'out', true);
      const count = dashboard.part('gold')!.addComponent(new CoinCount(String, 0));
      count.show(this.harvest?.gold ?? 0);
      count.show(score);
      this.scheduleOnce(() => this.playTree('idle', () => this.end()), COUNTING);
    };
    dashboard.setAnimation(0, 'shake');
  }

  private rain() {
    this.node.addChild(playOnce('fishing/reward/coins', 'idle')).y = 200;
  }
}
