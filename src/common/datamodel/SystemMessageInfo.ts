import { isAndroid } from '~/config/settings';
import { log } from '~/engine/log';
import { observable } from '~/engine/observable';
import { CMD_HALL } from '../define/CMD_HALL';
import { SMT_EJECT, SMT_GLOBAL, SMT_TIP } from '../define/systemMessages';
import type { Received } from '../net/commands';
import { HallConnection, receive } from '../net/connections';
import { showTips } from '../ui/screens';

/** Messages of both servers to all players, kept by type until a screen takes them. */
class SystemMessageInfoModel extends observable('SystemMessageInfo', () => ({
  /** The type of the latest message. */
  msgRresh: 0,
})) {
  /** Screens remove the messages that they show. */
  messages: Record<number, string[]> = {};

  init() {
    // Both connections use the same code, and so the same receiver.
    receive(HallConnection, {
      [CMD_HALL.SYSTEM_MESSAGE]: (message) => this.take(message),
    });
  }

  private take({ type, msg, is_urgent }: Received<typeof CMD_HALL.SYSTEM_MESSAGE>) {
    if (type === SMT_TIP) {
      showTips(msg);
      return;
    }
    const kind = isAndroid() && type === SMT_GLOBAL && is_urgent === 1 ? SMT_EJECT : type;
    this.messages[kind] ??= [];
    this.messages[kind].push(msg);
    this.setMsgRresh(kind);
    log.debug('系统消息', kind, msg);
  }
}
export const SystemMessageInfo = new SystemMessageInfoModel();
