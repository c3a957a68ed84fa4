import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { showTips } from '~/common/ui/screens';
import type { Point } from '~/engine/actions';
import { Component } from '~/engine/component';
import { Node } from '~/engine/node';
import type { Fields } from '~/engine/observable';
import { view } from '~/engine/view';
import { Spotlight } from '../effects/spotlight';
import type { gameLayer } from '../gameLayer';
import type { player } from '../seat/player';

/** How much of a shake others' weapons give. */
const WATCHED = 0.4;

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
 * 3. In `begin`, which comes in place of `onLoad`, `hear` the server's messages: only those for its chair come through.
 *    `isOwn` tells the owner's client, which alone sends anything, from those that watch.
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
  /** Keeps fingers off the play field. */
  private cover?: Node;

  /** Before it is added to the room. */
  join(room: gameLayer, seat: player) {
    this.room = room;
    this.seat = seat;
  }

  /** Runs once it is in the room, with its seat. */
  protected abstract begin(): void;

  /** Alone, for its picture, it does nothing by itself. */
  override onLoad() {
    if (this.seat) this.begin();
    else this.enabled = false;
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

  /** Takes the player's hands, if it is his game. With a reason his plane stands still, too: a finger is told why. */
  protected pause(reason?: string) {
    const { room, isOwn } = this;
    if (!isOwn) return;
    room.skills.pauseAllSkillUse(this);
    if (!reason) return;
    this.cover = this.put(new Node('cover').setSize(view.width, view.height), room.touchLayer);
    this.cover.touchListeners.push({ start: () => showTips(reason) });
  }
  protected resume() {
    this.room.skills.resumeAllSkillUse(this);
    this.cover?.destroy();
  }

  /** Puts a node elsewhere in the room, such as a beam on the plane. It goes with the game. */
  protected put<T extends Node>(node: T, parent: Node, order?: number): T {
    this.atEnd(() => node.destroy());
    return parent.addChild(node, order);
  }

  /** Darkens the owner's sky around a place, counted from the middle of the screen, and lights its edges. */
  protected light(color: number, place: Point) {
    if (!this.isOwn) return;
    const light = this.room.bottomLayer.addChild(new Spotlight(color, place));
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
