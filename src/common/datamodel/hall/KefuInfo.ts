import { CMD_HALL } from '../../define/CMD_HALL';
import type { ToServer } from '../../net/commands';
import { HallConnection, toHall } from '../../net/connections';
import type { Sent } from '../../net/ProtoBuilder';
import { hallModel } from '../model';

const ANSWERS = {
  /** The answer to the player's question. */
  sendQuestion: CMD_HALL.KEFU_SEND_QUESTION,
  commonQuestion: CMD_HALL.KEFU_COMMON_QUESTION,
};

/** Customer service: common questions with their answers, and the player's own question. */
class KefuInfoModel extends hallModel('KefuInfo', ANSWERS, () => ({
  sendQuestion: { code: 0, msg: '' },
  commonQuestion: { list: [] },
})) {
  sendQuestionRequest(question: Sent<ToServer[typeof CMD_HALL.KEFU_SEND_QUESTION]>) {
    HallConnection.send(CMD_HALL.KEFU_SEND_QUESTION, question);
  }

  sendCommonQuestionRequest = toHall(CMD_HALL.KEFU_COMMON_QUESTION);
}
export const KefuInfo = new KefuInfoModel();
