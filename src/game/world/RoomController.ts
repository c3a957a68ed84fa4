import type { RoomUserRecord } from '~/common/datamodel/game/roomUsers';
import type { Node } from '~/engine/node';
import type { fish } from './fish';

/** The parts of a seat that targets use. */
interface Seat {
  /** 1 to 4. */
  seat: number;
  userInfo: RoomUserRecord;
  /** The multiple of its shots. */
  cur_zi_dan_cost: number;
}

/** The parts of the room that targets use. `gameLayer` implements them. */
export interface RoomController {
  roomIndex: number;
  /** Contains the targets. Its origin is the middle of the screen. */
  fishLayer: Node;
  coinLayer: Node;
  /** Layers for effects: small rewards, larger ones, and praise for big catches. */
  effectAnim: Node;
  effectAnim2: Node;
  bingoAnim: Node;
  /** The red-envelope bar, to which the own hits send sparks. */
  hongbao_bg: Node;
  /** Living targets, oldest first. They add and remove themselves. */
  fishData: fish[];
  /** By chair, 1 to 4. */
  players: (Seat | undefined)[];
  my: Seat | null;
  /** Shows banners one after the other in the middle of the screen. */
  banners: { show(open: () => Node | undefined, seconds?: number): void };

  showSpecialPlaneAppear(type: number, level: string): void;
  /** Called with the targets that the lightning of a small bomb has hit. */
  onCatchSmallBomFish(bomb: fish, ids: number[], chair: number): void;
  /** 0.5 shakes half as much. */
  screenShake(strength?: number): void;
}
