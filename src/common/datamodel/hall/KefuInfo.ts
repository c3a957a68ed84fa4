import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection, on, receive, toHall } from '~/common/net/connections';
import type { Sent } from '~/common/net/ProtoBuilder';
import { observable } from '~/engine/observable';

/** Customer service: common questions with their answers, and the player's own question. */
class KefuInfoModel extends observable('KefuInfo', () => ({
  /** How the player's question was taken. */
  sendQuestion: { code: 0, msg: '' },
  commonQuestion: { list: [] as { ask: string; answer: string }[] },
})) {
  init() {
    receive(HallConnection, {
      [CMD_HALL.KEFU_SEND_QUESTION]: on('loginServer.account.s2c.SendQuestion', this.setSendQuestion),
      [CMD_HALL.KEFU_COMMON_QUESTION]: on('loginServer.account.s2c.CommonQuestion', this.setCommonQuestion),
    });
  }

  sendQuestionRequest(question: Sent<'loginServer.account.c2s.SendQuestion'>) {
    HallConnection.send(CMD_HALL.KEFU_SEND_QUESTION, 'loginServer.account.c2s.SendQuestion', question);
  }

  sendCommonQuestionRequest = toHall(CMD_HALL.KEFU_COMMON_QUESTION, 'loginServer.account.c2s.CommonQuestion');
}
export const KefuInfo = new KefuInfoModel();
