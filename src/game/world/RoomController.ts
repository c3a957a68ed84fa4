import type { RoomUserRecord } from '~/common/datamodel/game/roomUsers';
import type { Node } from '~/engine/node';
import type { fish } from './fish';

/** What the targets need of a seat. */
interface Seat {
  /** 1 to 4. */
  seat: number;
  userInfo: RoomUserRecord;
  /** The multiple of its shots. */
  cur_zi_dan_cost: number;
  setLockFish(target: fish | null): void;
}

/** What the targets need of the room. The scene's controller, `gameLayer`, has it all. */
export interface RoomController {
  roomIndex: number;
  /** Targets stand here, measured from the middle of the screen. */
  fishLayer: Node;
  coinLayer: Node;
  /** On the play field, for small rewards, for larger ones, and for the praise of big kills. */
  effectAnim: Node;
  effectAnim2: Node;
  bingoAnim: Node;
  /** The red-envelope bar, to which each own hit sends a spark. */
  hongbao_bg: Node;
  /** Live targets, oldest first. They add and remove themselves. */
  fishData: fish[];
  /** By chair, 1 to 4. */
  players: (Seat | undefined)[];
  my: Seat | null;
  /** Has them one after another in the middle of the screen. */
  banners: { show(open: () => Node | undefined, seconds?: number): void };
  /** A tap on a target locks it. */
  isAutoShoot: boolean;

  showSpecialPlaneAppear(type: number, level: string): void;
  /** The lightning of a small bomb struck these targets. */
  onCatchSmallBomFish(bomb: fish, ids: number[], chair: number): void;
  /** Half as strong with 0.5. */
  screenShake(strength?: number): void;
}
