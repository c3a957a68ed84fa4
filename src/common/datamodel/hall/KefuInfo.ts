import { observable } from '~/engine/observable';
import { CMD_HALL } from '../../define/CMD_HALL';
import type { ToServer } from '../../net/commands';
import { HallConnection, receive, toHall } from '../../net/connections';
import type { Sent } from '../../net/ProtoBuilder';

/** Customer service: common questions with their answers, and the player's own question. */
class KefuInfoModel extends observable('KefuInfo', () => ({
  /** The answer to the player's question. */
  sendQuestion: { code: 0, msg: '' },
  commonQuestion: { list: [] as { ask: string; answer: string }[] },
})) {
  init() {
    receive(HallConnection, {
      [CMD_HALL.KEFU_SEND_QUESTION]: this.setSendQuestion,
      [CMD_HALL.KEFU_COMMON_QUESTION]: this.setCommonQuestion,
    });
  }

  sendQuestionRequest(question: Sent<ToServer[typeof CMD_HALL.KEFU_SEND_QUESTION]>) {
    HallConnection.send(CMD_HALL.KEFU_SEND_QUESTION, question);
  }

  sendCommonQuestionRequest = toHall(CMD_HALL.KEFU_COMMON_QUESTION);
}
export const KefuInfo = new KefuInfoModel();
