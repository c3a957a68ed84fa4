import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { GameConnection, STATUS_CONNECT_FAILURE } from '~/common/net/connections';
import type { Screens } from '~/common/ui/screenNames';
import { openPrefab, type ScreenName } from '~/common/ui/screens';
import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { winText } from '../effects/winEffects';
import type { player } from '../seat/player';
import { RoomFeature } from './RoomFeature';
import { SeatGame } from './SeatGame';

/** What a weapon or a game has won in all, told at its end. */
const WINS = ['FireSupplyFinish', 'MeteorFinish', 'PhoneixFinishInfo', 'WingmanFinishInfo', 'MoneyTreeResult'] as const;
/** The last stones still fall. */
const METEOR_REST = 2.3;
/** No game of somebody else lasts so many seconds: his connection is lost, and nobody will end it. */
const PATIENCE = 60;

interface Turn {
  name: ScreenName;
  seat: player;
  open(): Component | undefined;
  game?: Component;
}

interface Opening<T> {
  parent?: Node;
  order?: number;
  /** Runs before the game is added to the room. */
  before?(game: T): void;
}

/** The weapons and games that the seats play, and what these win. Of two of a kind at one seat one waits for the other. */
export class SeatGames extends RoomFeature {
  private turns: Turn[] = [];

  override onLoad() {
    const { room } = this;
    // Here and not in the games: what is cut off in the middle costs nobody his coins.
    for (const win of WINS)
      this.bind(FishInfo, win, ({ value }) => value && room.players[value.chairID]?.changeScore(value.score));
    this.bind(FishInfo, 'endMonkeyGift', ({ value }) => {
      if (!value) return;
      room.players[value.chairId]?.changeScore(value.gold);
      this.endPrizeGame(value.chairId, value.gold);
    });
    this.bind(FishInfo, 'MoneyTreeResult', ({ value }) => value && this.endPrizeGame(value.chairID, value.score));
    this.bind(FishInfo, 'MeteorFinish', ({ value }) => {
      if (value) this.scheduleOnce(() => room.onSpecialFunnyTip(value.chairID, false), METEOR_REST);
    });
    this.bind(GameConnection, 'socketStatus', ({ value }) => {
      if (value !== STATUS_CONNECT_FAILURE) return;
      for (const { game, seat } of this.turns.splice(0)) {
        game?.node.destroy();
        room.onSpecialFunnyTip(seat.seat, false);
      }
    });
  }

  /** Begins a game at a chair, on the layer of the special weapons unless told otherwise; says whether it will be played. */
  open<N extends ScreenName>(name: N, chair: number, { parent, order, before }: Opening<Screens[N]> = {}): boolean {
    const { room } = this;
    const seat = room.players[chair];
    if (!seat) return false;
    const open = () =>
      openPrefab(name, parent ?? room.superLayer, {
        order,
        before: (game) => {
          if (game instanceof SeatGame) game.join(room, seat);
          before?.(game);
        },
      });
    const turn = { name, seat, open };
    this.turns.push(turn);
    this.beginNext();
    return this.turns.includes(turn);
  }

  isPlaying(seat: player) {
    return this.turns.some((turn) => turn.seat === seat);
  }

  override update() {
    const ended = this.turns.filter(({ game, seat }) => !seat.isValid || (game && !game.isValid));
    if (!ended.length) return;
    for (const { game } of ended) game?.node.destroy();
    this.turns = this.turns.filter((turn) => !ended.includes(turn));
    this.beginNext();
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
      const first = this.turns.find(({ name, seat }) => name === turn.name && seat === turn.seat);
      if (turn.game || turn !== first) continue;
      turn.game = turn.open();
      if (!turn.game) this.turns.splice(this.turns.indexOf(turn), 1);
      else if (!turn.seat.mainPlayer) turn.game.scheduleOnce(() => turn.game!.node.destroy(), PATIENCE);
    }
  }
}
