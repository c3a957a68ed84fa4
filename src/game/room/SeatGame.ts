import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { GameConnection } from '~/common/net/connections';
import { NO_ANSWER } from '~/common/net/HttpHelper';
import { showTips } from '~/common/ui/screens';
import type { Point } from '~/engine/actions';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Fields } from '~/engine/observable';
import { Spotlight } from '../effects/spotlight';
import type { Hold } from '../fire/SkillCards';
import type { gameLayer } from '../gameLayer';
import type { player } from '../seat/player';

/** How much of a shake others' weapons give. */
const WATCHED = 0.4;

/** Seconds for an answer, and for the end of what runs, once its time is up. */
const PATIENCE = 5;
/** No weapon runs longer than these seconds. */
const LONGEST_RUN = 60;
/** Seconds without a message after which the game of another player counts as over. */
const LONGEST_SILENCE = 60;

type Told = Fields<typeof FishInfo>;
type Message = { [K in keyof Told]: NonNullable<Told[K]> extends object ? K : never }[keyof Told];

/** What names no chair is told to its player alone. */
const chairOf = (message: object) => {
  if ('chairID' in message) return message.chairID;
  return 'chairId' in message ? message.chairId : undefined;
};

/**
 * A weapon or a game that one seat plays out: it knows its seat, and ends with that and its plane. To make one:
 *
 * 1. Write a screen as always, in a folder of its own, and let its component extend `SeatGame`.
 * 2. Open it by `room.games.open('itsName', chair)`; what a catch sets off has its line in `specialCatches.ts`.
 * 3. In `begin`, which comes in place of `onLoad`, `hear` the server's messages: only those for its chair come through.
 *    `isOwn` tells the owner's client, which alone sends anything, from those that watch. What it sends for an answer, it
 *    sends by `ask`: again after a lost connection, and the game ends when the server keeps silent.
 * 4. `pause` holds the own seat's fire and cards until `resume`, or until the game is gone. `light` and `shake` know whose
 *    game it is; for others, show the same parts at about half the opacity.
 * 5. `end` it when it is over. It may also go at any moment without a word: nodes outside its own come by `put`, and a
 *    sound that loops stops `atEnd`.
 * 6. What it has won is shown by `room.banners.celebrate`, so that prompts wait for each other.
 *
 * It never adds coins: the room does, from the messages that `SeatGames` names. `npm run shots table:laser` plays one.
 */
export abstract class SeatGame extends Component {
  protected room!: gameLayer;
  protected seat!: player;
  /** Seconds at the table until the server's next word has to be there. */
  private patience = Number.POSITIVE_INFINITY;
  /** Asks for it again, until it is there. */
  private question?: () => void;

  /** Before it is added to the room. */
  join(room: gameLayer, seat: player) {
    this.room = room;
    this.seat = seat;
  }

  /** Runs once it is in the room, with its seat. */
  protected abstract begin(): void;

  /** Alone, for its picture, it does nothing by itself. */
  override onLoad() {
    if (!this.seat) {
      this.enabled = false;
      return;
    }
    this.expectNothing();
    this.schedule(() => this.waitSecond(), 1);
    // The player is back at the table: a word that was under way went with the connection.
    this.bind(FishInfo, 'gameConfig', () => {
      this.patience = Math.max(this.patience, PATIENCE);
      this.question?.();
    });
    this.begin();
  }

  get chairID() {
    return this.seat.seat;
  }
  get isOwn() {
    return this.seat.mainPlayer;
  }

  // The server

  /** Follows what the server tells of this chair. */
  protected hear<K extends Message>(message: K, listener: (told: NonNullable<Told[K]>) => void) {
    this.bind(FishInfo, message, ({ value }) => {
      if (!value || (chairOf(value) ?? this.chairID) !== this.chairID) return;
      this.question = undefined;
      if ('lastTime' in value) this.expect(Number(value.lastTime));
      else this.expectNothing();
      listener(value);
    });
  }

  /** Asks the server, which answers by what the game hears. Behind a lost connection another question may be the right one. */
  protected ask(question: () => void, again = question) {
    this.question = again;
    this.patience = PATIENCE;
    question();
  }
  protected get isAsking() {
    return this.question !== undefined;
  }

  /** What runs has so many seconds; soon after that the server says how it ended. */
  protected expect(seconds: number) {
    this.patience = Math.min(seconds + PATIENCE, LONGEST_RUN);
  }

  /** The server owes nothing: the player may take his time. */
  private expectNothing() {
    this.patience = this.isOwn ? Number.POSITIVE_INFINITY : LONGEST_SILENCE;
  }

  /** While the connection is lost, nobody can say anything. */
  private waitSecond() {
    if (GameConnection.isConnected()) this.patience--;
    if (this.patience > 0) return;
    // What it has won is paid, whatever became of the word on it.
    if (this.isOwn && this.node.active) showTips(this.isAsking ? NO_ANSWER : '战斗已结束，所得金币已结算');
    this.end();
  }

  // The room

  /** Takes the player's hands, if it is his game. */
  protected pause(hold?: Hold) {
    if (this.isOwn) this.room.skills.pauseAllSkillUse(this, hold);
  }
  protected resume() {
    this.room.skills.resumeAllSkillUse(this);
  }

  /** Shows over its plane that the seat plays. */
  protected mark() {
    const { room, chairID } = this;
    room.onSpecialFunnyTip(chairID, true);
    this.atEnd(() => room.onSpecialFunnyTip(chairID, false));
  }

  /** Puts a node elsewhere in the room, such as a beam on the plane. It goes with the game. */
  protected put<T extends Node>(node: T, parent: Node, order?: number): T {
    this.atEnd(() => node.destroy());
    return parent.addChild(node, order);
  }

  /** Darkens the owner's sky around where it works, counted from the middle of the screen, and lights its edges. */
  protected light(color: number, placeOf: () => Point) {
    if (!this.isOwn) return;
    const light = this.room.bottomLayer.addChild(new Spotlight(color, placeOf));
    this.atEnd(() => light.fadeOut());
  }

  /** Milder for whoever only watches. */
  protected shake(strength = 1) {
    this.room.screenShake(this.isOwn ? strength : strength * WATCHED);
  }

  end() {
    this.node.destroy();
  }
}
