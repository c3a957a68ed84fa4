import { ofPlayer } from '~/engine/observable';
import type { CMD_GAME } from '../../define/CMD_GAME';
import { NO_SEAT } from '../../define/seats';
import type { Received } from '../../net/commands';

type UserInfo = Received<typeof CMD_GAME.USER_INFO>;
type UserScore = Received<typeof CMD_GAME.USER_SCORE_PUSH>;

/** A user in the room. The optional fields come from score messages, the hall's login and the robots. */
export interface RoomUserRecord extends UserInfo, Partial<Omit<UserScore, keyof UserInfo>> {
  /** The highest multiple of the own cannon; only in the own record. */
  multiple?: number;
  /** Whether this client plays for this robot. */
  isRobot?: boolean;
}

/** An empty record, for a user without any data yet. */
export const newUserRecord = (): RoomUserRecord => ({
  gameID: 0,
  userID: 0,
  platformID: 0,
  faceID: 0,
  nickName: '',
  gender: 0,
  memberOrder: 0,
  masterOrder: 0,
  tableID: NO_SEAT,
  chairID: NO_SEAT,
  userStatus: 0,
  gold: 0,
  gift: 0,
  present: 0,
  signature: '',
  platformFace: '',
  gunLevel: 0,
  skinID: 0,
});

/**
 * The users in the room. The list, the own record and the seats share the same record objects, so updates must change
 * them in place. `DataManager` maintains them; they are in their own file so that lower models can write to them, too.
 */
export const roomUsers = ofPlayer(() => ({ all: [] as RoomUserRecord[], mine: newUserRecord() }));
