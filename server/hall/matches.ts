/*
 * Lets a player join or leave one match and counts the sign-ups for each room. Joining and leaving
 * both go through signUp, which stores the room's id, or 0 for none, and pushes the new state.
 * Counts are taken from all players on request, so no tally can drift.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { hallAnswers, push } from '../core/answers';
import { type Player, partOf, world } from '../core/players';
import { rooms } from '../core/rooms';

/** The room whose match a player has joined; only one at a time. */
const match = partOf('match', () => ({ ServerID: 0 }));

function signUp(player: Player, ServerID: number) {
  match(player).ServerID = ServerID;
  push(player, CMD_HALL.USER_MATCHINFO, match(player));
}

const countOf = (ServerID: number) =>
  [...world.players.values()].filter((player) => match(player).ServerID === ServerID).length;

export default hallAnswers({
  [CMD_HALL.MATCHSIGNUP]: (player, { ServerID }) => {
    if (match(player).ServerID) return { code: 1, msg: '您已经报名' };
    if (!rooms.some(({ serverID }) => serverID === ServerID)) return { code: 1, msg: '没有这场比赛' };
    signUp(player, ServerID);
    return { code: 0, msg: '报名成功' };
  },

  [CMD_HALL.CANCLESIGNUP]: (player, { ServerID }) => {
    // A cancellation for another room than the joined one is ignored, leaving the current sign-up
    // in place.
    if (match(player).ServerID === ServerID) signUp(player, 0);
    return undefined;
  },

  [CMD_HALL.QUERY_MATCHSERVERINFO]: (_, { serveridlist }) => ({
    list: serveridlist.map((ServerID) => ({ ServerID, signUpCount: countOf(ServerID) })),
  }),
});
