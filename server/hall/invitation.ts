import { CMD_HALL } from '~/common/define/CMD_HALL';
import { hallAnswers } from '../core/answers';
import { type Player, partOf, world } from '../core/players';

/** Who invited a player; 0 for nobody. */
export const inviterOf = partOf('invitation', () => ({ userId: 0 }));

/** Sets who invited a player. This works once, and not with himself. */
export function invite(player: Player, inviterId: number): boolean {
  const inviter = inviterOf(player);
  if (inviter.userId || inviterId === player.userId || !world.players.has(inviterId)) return false;
  inviter.userId = inviterId;
  return true;
}

export default hallAnswers({
  [CMD_HALL.INVITATION]: (player, { invitation }) => {
    const isAccepted = invite(player, Number(invitation));
    return {
      code: isAccepted ? 0 : 1,
      err: isAccepted ? '' : '邀请码无效或已经使用过邀请码',
    };
  },
});
