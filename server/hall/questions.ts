/*
 * Answers common questions from a fixed list and stores the questions that a player sends, in a
 * list of his own. A message needs both contact details and content.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { hallAnswers } from '../core/answers';
import { partOf } from '../core/players';
import { seconds } from '../core/time';

const QUESTIONS = [
  { ask: '如何获得礼券？', answer: '在红包战区发射炮弹积攒红包能量，能量满后即可开启红包获得礼券。' },
  { ask: '礼券有什么用？', answer: '礼券可以在兑换界面兑换红包或金币。' },
  { ask: '充值后没有到账怎么办？', answer: '请稍等片刻并重新进入大厅，仍未到账请联系在线客服。' },
  { ask: '技能卡如何使用？', answer: '进入房间后点击屏幕右侧的技能图标即可使用。' },
];

/** The questions that a player has sent to customer service. */
const asked = partOf('questions', () => ({
  list: [] as { type: number; number: string; content: string; time: number }[],
}));

/** Customer service. */
export default hallAnswers({
  [CMD_HALL.KEFU_SEND_QUESTION]: (player, question) => {
    if (!question.number || !question.content) return { code: 1, msg: '请填写联系方式和问题' };
    // The time stands after the spread, so the server's clock wins over a time sent in the
    // request.
    asked(player).list.push({ ...question, time: seconds() });
    return { code: 0 };
  },

  [CMD_HALL.KEFU_COMMON_QUESTION]: () => ({ list: QUESTIONS }),
});
