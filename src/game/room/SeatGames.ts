import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { GameConnection, STATUS_CONNECT_FAILURE } from '~/common/net/connections';
import type { Screens } from '~/common/ui/screenNames';
import { isCovered, openPrefab, type ScreenName, showTips } from '~/common/ui/screens';
import { clock } from '~/engine/clock';
import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { winText } from '../effects/winEffects';
import type { player } from '../seat/player';
import { RoomFeature } from './RoomFeature';
import { SeatGame } from './SeatGame';

/** The messages with the total win of a weapon or a game, and the screens that each belongs to. */
const WINS = [
  ['FireSupplyFinish', 'SupplySkill'],
  ['MeteorFinish', 'LiuXingYuLayer'],
  ['PhoneixFinishInfo', 'PhoneixNode'],
  ['WingmanFinishInfo', 'Wingman'],
  ['MoneyTreeResult', 'MoneyTree', 'MoneyTreeOther'],
] as const;

/** Whether two screens show the same weapon or game. Another player's money tree has its own screen. */
const areAlike = (one: ScreenName, other: ScreenName) =>
  WINS.some(([, ...names]: readonly string[]) => names.includes(one) && names.includes(other));

/** The messages that start a weapon or a game which a catch has won, and its screen at the own seat. */
const STARTS = [
  ['FireSupplyStatus', 'SupplySkill'],
  ['MeteorStatus', 'LiuXingYuLayer'],
  ['MoneyTreeInfo', 'MoneyTree'],
] as const;

/** Seconds after a weapon's result in which the server may still repeat that it runs. */
const ECHO = 3;

interface Turn {
  name: ScreenName;
  seat: player;
  prize?: number;
  /** Whether the message with its total win is still due. */
  awaitsResult: boolean;
  /** Takes the message with which the server has started the game, if it still had to wait. */
  open(opener?: object): Component | undefined;
  game?: Component;
  after?(): void;
}

interface Opening<T> {
  parent?: Node;
  order?: number;
  /** The id of the target whose catch started the game. The server may report that catch twice. */
  prize?: number;
  /** The game already runs on the server, so it can't wait. After a lost connection the server may report it again. */
  isRunning?: boolean;
  /** The player has just requested it, so the server doesn't repeat itself, even if the last one still runs. */
  isRequested?: boolean;
  /** False if no message tells its total win. */
  hasResult?: boolean;
  /** Runs before the game is added to the room. */
  before?(game: T): void;
  /** Runs when the game is over, or can't begin any more. */
  after?(): void;
}

/**
 * The weapons and games that the seats play, and their wins. The own seat plays one game at a time, and none begins
 * behind an open popup. At the other seats, only games of the same kind wait for each other, so that each message
 * belongs to one game.
 */
export class SeatGames extends RoomFeature {
  private turns: Turn[] = [];
  /** The latest result of each seat: of which game, and when, in seconds of `clock.now`. */
  private readonly results = new WeakMap<player, { names: ScreenName[]; at: number }>();

  override onLoad() {
    for (const [win, ...names] of WINS)
      this.bind(FishInfo, win, ({ value }) => value && this.pay(value.chairID, value.score, names));
    for (const [start, name] of STARTS)
      this.bind(FishInfo, start, ({ value }) => value?.status && this.beginStarted(name, value));
    this.bind(FishInfo, 'endMonkeyGift', ({ value }) => {
      if (!value) return;
      this.pay(value.chairId, value.gold, ['monkeyGiftLayer']);
      this.endPrizeGame(value.chairId, value.gold);
    });
    this.bind(FishInfo, 'MoneyTreeResult', ({ value }) => value && this.endPrizeGame(value.chairID, value.score));
    this.bind(GameConnection, 'socketStatus', ({ value }) => {
      // The player's own games wait for the connection. After it, the server reports the games of others again.
      if (value === STATUS_CONNECT_FAILURE) this.endAll(({ seat }) => !seat.mainPlayer);
    });
  }

  /**
   * Opens a game for a chair, as soon as it may begin. Returns false if that game is known already, or the chair empty.
   */
  open<N extends ScreenName>(name: N, chair: number, opening: Opening<Screens[N]> = {}): boolean {
    const { parent, order, prize, isRunning, hasResult = true, before, after } = opening;
    const { room } = this;
    const seat = room.players[chair];
    this.forgetEnded();
    if (!seat || this.isRepeated(name, seat, opening)) {
      after?.();
      return false;
    }
    const open = (opener?: object) =>
      openPrefab(name, parent ?? room.superLayer, {
        order,
        before: (game) => {
          turn.game = game;
          if (game instanceof SeatGame) game.join(room, seat, opener);
          before?.(game);
        },
      });
    const turn: Turn = { name, seat, prize, awaitsResult: hasResult, open, after };
    this.turns.push(turn);
    if (isRunning) this.begin(turn);
    else this.beginNext();
    return true;
  }

  /** Whether the server only repeats what it has already reported. */
  private isRepeated(name: ScreenName, seat: player, { prize, isRunning, isRequested }: Opening<unknown>) {
    if (isRequested) return false;
    if (!isRunning) return Boolean(prize) && this.turns.some((turn) => turn.prize === prize);
    return this.hasJustEnded(name, seat) || this.turns.some((turn) => turn.name === name && turn.seat === seat);
  }

  private hasJustEnded(name: ScreenName, seat: player) {
    const { names = [], at = 0 } = this.results.get(seat) ?? {};
    return names.includes(name) && clock.now - at < ECHO;
  }

  /** Whether a start may be a repetition that is about the last game of the same kind. */
  isEcho(game: SeatGame) {
    const turn = this.turnOf(game);
    return turn !== undefined && this.hasJustEnded(turn.name, turn.seat);
  }

  /**
   * Whether the server may let a game's request wait until another game is over: one of the same seat, or the same one
   * of another seat.
   */
  isHeldUp(game: SeatGame) {
    const turn = this.turnOf(game);
    if (!turn) return false;
    return this.turns.some(
      (other) =>
        other !== turn &&
        (other.seat === turn.seat || areAlike(other.name, turn.name)) &&
        other.awaitsResult &&
        other.game instanceof SeatGame &&
        other.game.hasBegun,
    );
  }

  private turnOf(game: SeatGame) {
    return this.turns.find((turn) => turn.game === game);
  }

  isPlaying(seat: player) {
    return this.turns.some((turn) => turn.seat === seat);
  }

  /** Ends the own games after an absence so long that the player lost his seat. */
  forfeit() {
    const isOwn = ({ seat }: Turn) => seat.mainPlayer;
    if (this.turns.some(isOwn)) showTips('离开太久，未完成的战斗已结束');
    this.endAll(isOwn);
  }

  override update() {
    this.forgetEnded();
    this.beginNext();
  }

  private forgetEnded() {
    this.endAll(({ game, seat }) => !seat.isValid || (game && !game.isValid));
  }

  private endAll(isOver: (turn: Turn) => boolean | undefined) {
    const ended = this.turns.filter(isOver);
    this.turns = this.turns.filter((turn) => !ended.includes(turn));
    for (const { game, after } of ended) {
      game?.node.destroy();
      after?.();
    }
  }

  /**
   * Pays a win here and not in the game, so that a game that breaks off costs nobody coins. The seat shows the coins
   * when the game is over.
   */
  private pay(chair: number, won: number, names: ScreenName[]) {
    const seat = this.room.players[chair];
    if (!seat) return;
    this.results.set(seat, { names, at: clock.now });
    const show = seat.takeWin(won);
    const turn = this.turns.find((one) => one.awaitsResult && one.seat === seat && names.includes(one.name));
    if (turn?.game) {
      turn.awaitsResult = false;
      turn.game.atEnd(show);
      return;
    }
    show();
    // After a sleep, another player's game may be over before it could begin here.
    if (!seat.mainPlayer) this.endAll((one) => one === turn);
  }

  /** Removes the mark over the plane. Another player's win flies from there to his box; the own one has a prompt. */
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

  /** Begins a waiting game that the server has started by itself: its time is running. */
  private beginStarted(name: ScreenName, opener: { chairID: number }) {
    const seat = this.room.players[opener.chairID];
    const turn = this.turns.find((one) => one.name === name && one.seat === seat);
    if (turn && !turn.game && !this.hasJustEnded(name, turn.seat)) this.begin(turn, opener);
  }

  private beginNext() {
    for (const turn of [...this.turns]) if (!turn.game && this.mayBegin(turn)) this.begin(turn);
  }

  private begin(turn: Turn, opener?: object) {
    if (!turn.open(opener)) this.endAll((one) => one === turn);
  }

  private mayBegin(turn: Turn) {
    const first = this.turns.find(({ name, seat }) => name === turn.name && seat === turn.seat);
    return turn === first && (!turn.seat.mainPlayer || !(this.room.skills.isPaused || isCovered()));
  }
}
