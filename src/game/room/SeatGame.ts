import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { GameHeartBeatInfo } from '~/common/datamodel/HeartBeatInfo';
import { GameConnection, STATUS_CONNECT_FAILURE } from '~/common/net/connections';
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

/** Strength of the shake from another player's weapon. */
const OTHERS_SHAKE = 0.4;

/** Seconds to wait for an answer. A game without one is lost. */
const LONGEST_WAIT = 15;
/** Seconds to wait for the result once a weapon's time is up. */
const TIMEOUT = 5;
/** No weapon stops the player's fire for more than these seconds, whatever the server says. */
const LONGEST_RUN = 60;
/** Seconds without a message after which the game of another player counts as over. */
const LONGEST_SILENCE = 60;

// The phases of a game. In each, only messages that lead to a later one count, since a server may repeat itself.

/** The server has been asked to start it. */
const ASKED = 1;
const RUNNING = 2;
const OVER = 3;
const PAID = 4;

/** The phase that a message begins, if it is about one. */
function phaseOf(message: object) {
  if ('score' in message) return PAID;
  // The end of the monkeys.
  if ('chairId' in message) return OVER;
  if (!('status' in message)) return undefined;
  return message.status ? RUNNING : OVER;
}

/** The messages that a game has taken. */
const taken = new WeakSet<object>();

type FishFields = Fields<typeof FishInfo>;
/** The fields that contain a message. */
type MessageField = {
  [K in keyof FishFields]: NonNullable<FishFields[K]> extends object ? K : never;
}[keyof FishFields];

/** A message without a chair is sent to its player only. */
const chairOf = (message: object) => {
  if ('chairID' in message) return message.chairID;
  return 'chairId' in message ? message.chairId : undefined;
};

/**
 * A weapon or a game that one seat plays. It ends when the seat is gone. To make one:
 *
 * 1. Write a screen as always, in a folder of its own, and let its component extend `SeatGame`.
 * 2. Open it with `room.games.open('itsName', chair)`. If a catch starts it, add a line to `specialCatches.ts`.
 * 3. Write `begin` in place of `onLoad`. In it, add a listener for each of the server's messages about this chair with
 *    `receive`. `isOwn` is true only on the client of the player who plays; only that client sends requests. Send them
 *    with `ask`: it repeats the request after a lost connection, and ends the game if no answer comes.
 * 4. `pause` stops the own seat's fire and cards until `resume` or the end of the game. `light` does nothing for those
 *    who only watch, and `shake` is weaker for them. Show them everything else at about half the opacity.
 * 5. Call `end` when it is over. The game can also be destroyed at any moment: add nodes outside its own with `put`,
 *    and stop looping sounds in `atEnd`.
 * 6. Show the total win with `room.banners.celebrate`, so that prompts wait for each other.
 *
 * It never adds coins: the room does, from the messages listed in `SeatGames`. `npm run shots table:laser` plays one.
 */
export abstract class SeatGame extends Component {
  protected room!: gameLayer;
  protected seat!: player;
  /** False from a lost connection until the player is back at the table. His time stands still then. */
  protected isAtTable = true;
  /** Seconds until the server's next message has to arrive. They stand still while the line is lost or silent. */
  private timeLeft = Number.POSITIVE_INFINITY;
  /** Sends the request again whose answer is still missing. */
  private question?: () => void;
  /** Whether the request had to wait until the server had ended another game. */
  private wasHeldUp = false;
  private phase = 0;
  /** Whether the start counts once more after a lost connection, because it says how much time is left. */
  protected readonly startsAgain: boolean = false;
  /** The message that has started the game while it had to wait. */
  private opener?: object;

  /** Runs before the game is added to the room. */
  join(room: gameLayer, seat: player, opener?: object) {
    this.room = room;
    this.seat = seat;
    this.opener = opener;
  }

  /** Runs when the game has been added to the room. */
  protected abstract begin(): void;

  /** Without a seat, as for its picture, the game does nothing. */
  override onLoad() {
    if (!this.seat) {
      this.enabled = false;
      return;
    }
    this.expectNothing();
    this.schedule(() => this.waitSecond(), 1);
    this.bind(GameConnection, 'socketStatus', ({ value }) => {
      if (value !== STATUS_CONNECT_FAILURE) return;
      this.isAtTable = false;
      if (this.startsAgain && this.phase === RUNNING) this.phase = ASKED;
    });
    // The player is back at the table. A message on its way was lost with the connection.
    this.bind(FishInfo, 'gameConfig', () => {
      this.isAtTable = true;
      this.timeLeft = Math.max(this.timeLeft, TIMEOUT);
      this.askAgain();
    });
    this.begin();
  }

  get chairID() {
    return this.seat.seat;
  }
  get isOwn() {
    return this.seat.mainPlayer;
  }
  /** Whether the server has started it. */
  get hasBegun() {
    return this.phase > ASKED;
  }

  // The server

  /** Calls the listener for each message of this kind about this chair. */
  protected receive<K extends MessageField>(field: K, listener: (message: NonNullable<FishFields[K]>) => void) {
    const take = (message: NonNullable<FishFields[K]>) => {
      if ((chairOf(message) ?? this.chairID) !== this.chairID || !this.isNews(message) || !this.takes(message)) return;
      this.phase = phaseOf(message) ?? Math.max(this.phase, RUNNING);
      this.question = undefined;
      // A server may start a weapon without saying how long it runs.
      if ('status' in message) this.expect(message.lastTime || (message.status ? LONGEST_RUN : 0));
      else this.expectNothing();
      listener(message);
    };
    this.bind(FishInfo, field, ({ value }) => value && take(value));
    const latest = FishInfo[field];
    if (latest && latest === this.opener) take(latest);
  }

  private isNews(message: object) {
    const phase = phaseOf(message);
    // Until the own game has asked, the server may still repeat what it said about the last one, or say it late.
    if (this.isOwn && !this.phase) return phase === RUNNING && !this.room.games.isEcho(this);
    // Until it has started the own game, it may say that none runs, or end the last one.
    if (this.isOwn && !this.hasBegun && phase === OVER) return false;
    return !phase || phase > this.phase;
  }

  /** Whether no other game has taken this message. If a seat has two flights, each message is about the older one. */
  protected takes(message: object) {
    const isFree = !taken.has(message);
    taken.add(message);
    return isFree;
  }

  /** Sends a request whose answer comes to a listener of `receive`. After a lost connection it calls `again`. */
  protected ask(question: () => void, again = question) {
    // Only shown for its picture.
    if (!this.enabled) return;
    this.question = again;
    this.timeLeft = LONGEST_WAIT;
    this.wasHeldUp = this.room.games.isHeldUp(this);
    this.phase ||= ASKED;
    question();
  }
  private askAgain() {
    if (this.question) this.ask(this.question);
  }
  protected get isAsking() {
    return this.question !== undefined;
  }

  /** Waits for the result of a weapon that runs for some seconds. The server sends it soon after. */
  protected expect(seconds: number, longest = LONGEST_RUN) {
    this.phase = Math.max(this.phase, RUNNING);
    this.timeLeft = Math.min(seconds + TIMEOUT, longest);
  }

  /** No message is due: the player may take his time. */
  private expectNothing() {
    this.timeLeft = this.isOwn ? Number.POSITIVE_INFINITY : LONGEST_SILENCE;
  }

  private waitSecond() {
    if (!this.isAtTable || GameHeartBeatInfo.isSilent) return;
    if (this.isAsking && this.room.games.isHeldUp(this)) {
      this.wasHeldUp = true;
      return;
    }
    // The server may have dropped the request instead of letting it wait.
    if (this.wasHeldUp) this.askAgain();
    this.timeLeft--;
    if (this.timeLeft > 0) return;
    // The win is paid even if the message about it was lost.
    if (this.isOwn && this.node.active) showTips(this.isAsking ? NO_ANSWER : '战斗已结束，所得金币已结算');
    this.end();
  }

  // The room

  /** Stops the fire and the cards of the own seat, if it plays this game. */
  protected pause(hold?: Hold) {
    if (this.isOwn) this.room.skills.pauseAllSkillUse(this, hold);
  }
  protected resume() {
    this.room.skills.resumeAllSkillUse(this);
  }

  /** Marks the seat's plane for as long as the game runs. */
  protected mark() {
    const { room, chairID } = this;
    room.onSpecialFunnyTip(chairID, true);
    this.atEnd(() => room.onSpecialFunnyTip(chairID, false));
  }

  /** Adds a node elsewhere in the room, such as a beam on the plane. It is destroyed with the game. */
  protected put<T extends Node>(node: T, parent: Node, order?: number): T {
    this.atEnd(() => node.destroy());
    return parent.addChild(node, order);
  }

  /** Darkens the sky around the own game's place, measured from the middle of the screen, and lights its edges. */
  protected light(color: number, placeOf: () => Point) {
    if (!this.isOwn) return;
    const light = this.room.bottomLayer.addChild(new Spotlight(color, placeOf));
    this.atEnd(() => light.fadeOut());
  }

  /** Weaker for players who only watch. */
  protected shake(strength = 1) {
    this.room.screenShake(this.isOwn ? strength : strength * OTHERS_SHAKE);
  }

  end() {
    this.node.destroy();
  }
}
