import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { Component } from '~/engine/component';
import type { Fields } from '~/engine/observable';
import type { gameLayer } from '../gameLayer';
import type { player } from '../seat/player';

type Told = Fields<typeof FishInfo>;
/** Messages of the server about one chair. */
type OfChair = {
  [K in keyof Told]: NonNullable<Told[K]> extends { chairID: number } | { chairId: number } ? K : never;
}[keyof Told];

const isFor = (chair: number, message: object) =>
  ('chairID' in message && message.chairID === chair) || ('chairId' in message && message.chairId === chair);

/**
 * A weapon or a game that one seat plays out: it knows its seat, and ends with that, its plane and the connection. To
 * make one:
 *
 * 1. Write a screen as always, in a folder of its own, and let its component extend `SeatGame`.
 * 2. Open it by `room.games.open('itsName', chair)`; what a catch sets off has its line in `specialCatches.ts`.
 * 3. In `onLoad`, `hear` the server's messages; only those for its chair come through. `isOwn` tells the owner's client,
 *    which alone sends anything, from those that watch.
 * 4. `pause` holds the own seat's fire and cards until `resume`, or until the game is gone.
 * 5. `end` it when it is over. It may also go at any moment without a word: what does not hang on its node (a beam on a
 *    plane, a sound that loops) goes in `onDestroy`.
 *
 * It never adds coins: the room does, from the messages that `SeatGames` names.
 */
export abstract class SeatGame extends Component {
  protected room!: gameLayer;
  protected seat!: player;

  /** Before it is added to the room. */
  join(room: gameLayer, seat: player) {
    this.room = room;
    this.seat = seat;
  }

  get chairID() {
    return this.seat.seat;
  }
  get isOwn() {
    return this.seat.mainPlayer;
  }

  /** Follows what the server tells of this chair. */
  protected hear<K extends OfChair>(message: K, listener: (told: NonNullable<Told[K]>) => void) {
    this.bind(FishInfo, message, ({ value }) => {
      if (value && isFor(this.chairID, value)) listener(value);
    });
  }

  /** Takes the player's hands, if it is his game. */
  protected pause() {
    if (this.isOwn) this.room.skills.pauseAllSkillUse(this);
  }
  protected resume() {
    this.room.skills.resumeAllSkillUse(this);
  }

  end() {
    this.node.destroy();
  }
}
