import type { CMD_GAME } from '~/common/define/CMD_GAME';
import { NO_SEAT } from '~/common/define/seats';
import type { Received } from '~/common/net/commands';
import { ofPlayer } from '~/engine/observable';

type UserInfo = Received<typeof CMD_GAME.USER_INFO>;
type UserScore = Received<typeof CMD_GAME.USER_SCORE_PUSH>;

/** One user of the room, with what score pushes, the hall's login and the robots add to the room's own record. */
export interface RoomUserRecord extends UserInfo, Partial<Omit<UserScore, keyof UserInfo>> {
  /** The account's highest cannon multiple, in the own record only. */
  multiple?: number;
  /** A robot that this client drives. */
  isRobot?: boolean;
}

/** The record of a user of whom nothing is known yet. */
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
 * Who is in the room. The list, the own record and the seats share the same records, so whoever learns something new
 * writes it into them. `DataManager` keeps them; they lie apart so that models below it can write to them too.
 */
export const roomUsers = ofPlayer(() => ({ all: [] as RoomUserRecord[], mine: newUserRecord() }));
