import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection, receive } from '~/common/net/connections';
import type { Read } from '~/common/net/ProtoBuilder';
import { observable } from '~/engine/observable';

/** A public board of short messages. No screen shows it yet. */
class MessageBoardInfoModel extends observable('messageBoardInfo', () => ({
  /** The result of the last post: 0 success, 1 VIP level too low, 2 too few diamonds, 3 wrong length. */
  sendMesageCode: null as number | null,
  messageBoardInfoList: [] as Read<'loginServer.messageBoard.s2c.MessageBoardItemInfo'>[],
})) {
  init() {
    receive(HallConnection, {
      [CMD_HALL.HALL_SEND_MESSAGE_BOARD_INFO]: ({ code }) => this.setSendMesageCode(code),
      [CMD_HALL.HALL_MESSAGE_BOARD_INFO_LIST]: (board) => this.setMessageBoardInfoList(board.messageBoardItemInfo),
    });
  }

  sendMessageBoardInfoRequest(content: string) {
    HallConnection.send(CMD_HALL.HALL_SEND_MESSAGE_BOARD_INFO, { content });
  }
}
export const MessageBoardInfo = new MessageBoardInfoModel();
