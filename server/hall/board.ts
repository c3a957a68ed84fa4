/*
 * Keeps one message board for all players in memory, newest entry first. A post is trimmed,
 * checked and stored with the sender's current data, then the whole list is pushed to him before
 * the result code is returned.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { hallAnswers, push } from '../core/answers';
import { seconds } from '../core/time';

const LONGEST = 40;
const KEPT = 50;
const POSTED = 0;
const WRONG_LENGTH = 3;

interface Entry {
  userIcon: number;
  sendUserID: number;
  sendUserVip: number;
  sendNickname: string;
  content: string;
  wordTime: number;
}
const entries: Entry[] = [];

/** The public message board. It is not stored. */
export default hallAnswers({
  [CMD_HALL.HALL_SEND_MESSAGE_BOARD_INFO]: (player, post) => {
    const content = post.content.trim();
    if (!content || content.length > LONGEST) return { code: WRONG_LENGTH };
    entries.unshift({
      userIcon: player.faceID,
      sendUserID: player.userId,
      sendUserVip: player.memberOrder,
      sendNickname: player.nickName,
      content,
      wordTime: seconds(),
    });
    // Drops everything from index 50 on, so a 51st post removes the oldest entry.
    entries.splice(KEPT);
    push(player, CMD_HALL.HALL_MESSAGE_BOARD_INFO_LIST, {
      messageBoardItemInfo: entries,
    });
    return { code: POSTED };
  },
});
