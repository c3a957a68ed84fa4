import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { GameConnection, STATUS_CONNECT_FAILURE } from '~/common/net/connections';
import type { Screens } from '~/common/ui/screenNames';
import { openPrefab, type ScreenName, showTips } from '~/common/ui/screens';
import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { winText } from '../effects/winEffects';
import type { player } from '../seat/player';
import { RoomFeature } from './RoomFeature';
import { SeatGame } from './SeatGame';

/** Messages that tell how much a weapon or a game has won in all, and which one. */
const WINS = [
  ['FireSupplyFinish', 'SupplySkill'],
  ['MeteorFinish', 'LiuXingYuLayer'],
  ['PhoneixFinishInfo', 'PhoneixNode'],
  ['WingmanFinishInfo', 'Wingman'],
  ['MoneyTreeResult', 'MoneyTree'],
] as const;

interface Turn {
  name: ScreenName;
  seat: player;
  prize?: number;
  isRunning: boolean;
  open(): Component | undefined;
  game?: Component;
}

interface Opening<T> {
  parent?: Node;
  order?: number;
  /** The catch that brought it, by its target's id. It may be told once more as well. */
  prize?: number;
  /** The server has it run already: it can't wait. Behind a lost connection that may be told once more. */
  isRunning?: boolean;
  /** Runs before the game is added to the room. */
  before?(game: T): void;
}

/**
 * The weapons and games that the seats play, and what these win. The player has one pair of hands: his own wait until
 * nothing holds them. Of two of a kind at one seat one always waits for the other, so that no word is taken for both.
 */
export class SeatGames extends RoomFeature {
  private turns: Turn[] = [];

  override onLoad() {
    for (const [win, name] of WINS)
      this.bind(FishInfo, win, ({ value }) => value && this.pay(value.chairID, value.score, name));
    this.bind(FishInfo, 'endMonkeyGift', ({ value }) => {
      if (!value) return;
      this.pay(value.chairId, value.gold, 'monkeyGiftLayer');
      this.endPrizeGame(value.chairId, value.gold);
    });
    this.bind(FishInfo, 'MoneyTreeResult', ({ value }) => value && this.endPrizeGame(value.chairID, value.score));
    this.bind(GameConnection, 'socketStatus', ({ value }) => {
      // The player's own games wait for him. What the others play then, the server tells anew.
      if (value === STATUS_CONNECT_FAILURE) this.endAll(({ seat }) => !seat.mainPlayer);
    });
  }

  /** Begins a game at a chair, on the layer of the special weapons unless told otherwise. Says whether it is a new one. */
  open<N extends ScreenName>(name: N, chair: number, opening: Opening<Screens[N]> = {}): boolean {
    const { parent, order, prize, isRunning = false, before } = opening;
    const { room } = this;
    const seat = room.players[chair];
    const isKnown = this.turns.some((turn) =>
      isRunning ? turn.name === name && turn.seat === seat : prize && turn.prize === prize,
    );
    if (!seat || isKnown) return false;
    const open = () =>
      openPrefab(name, parent ?? room.superLayer, {
        order,
        before: (game) => {
          if (game instanceof SeatGame) game.join(room, seat);
          before?.(game);
        },
      });
    this.turns.push({ name, seat, prize, isRunning, open });
    this.beginNext();
    return true;
  }

  isPlaying(seat: player) {
    return this.turns.some((turn) => turn.seat === seat);
  }

  /** The player was away for so long that his seat is gone, and with it what he has not played out. */
  forfeit() {
    const isOwn = ({ seat }: Turn) => seat.mainPlayer;
    if (this.turns.some(isOwn)) showTips('离开太久，未完成的战斗已结束');
    this.endAll(isOwn);
  }

  override update() {
    this.endAll(({ game, seat }) => !seat.isValid || (game && !game.isValid));
    this.beginNext();
  }

  private endAll(isOver: (turn: Turn) => boolean | undefined) {
    const ended = this.turns.filter(isOver);
    this.turns = this.turns.filter((turn) => !ended.includes(turn));
    for (const { game } of ended) game?.node.destroy();
  }

  /**
   * Pays here and not in the game: what is cut off in the middle costs nobody his coins. The purse shows them when the
   * game is over, and not while its last stones still fall.
   */
  private pay(chair: number, won: number, name: ScreenName) {
    const seat = this.room.players[chair];
    if (!seat) return;
    const show = seat.takeWin(won);
    const turn = this.turns.find((one) => one.seat === seat && one.name === name);
    if (turn?.game) turn.game.atEnd(show);
    else show();
  }

  /** The own seat has a prompt for what it won; others' coins fly from their plane to their box. */
  private endPrizeGame(chair: number, won: number) {
    const { room } = this;
    const seat = room.players[chair];
    room.onSpecialFunnyTip(chair, false);
    if (!seat || seat.mainPlayer || won <= 0) return;
    const plane = seat.cannon.toWorld();
    const { x, y } = room.effectAnim.toLocal(plane);
    room.effectAnim.addChild(winText(`+${won}`, 0.7, false).setPosition(x, y + 120));
    room.catches.gainCoin(chair, plane, won, 0);
  }

  private beginNext() {
    for (const turn of [...this.turns]) {
      if (turn.game || !this.mayBegin(turn)) continue;
      turn.game = turn.open();
      if (!turn.game) this.turns.splice(this.turns.indexOf(turn), 1);
    }
  }

  private mayBegin(turn: Turn) {
    const first = this.turns.find(({ name, seat }) => name === turn.name && seat === turn.seat);
    return turn === first && (!turn.seat.mainPlayer || turn.isRunning || !this.room.skills.isPaused);
  }
}
