import { isAndroid } from '~/config/settings';
import { log } from '~/engine/log';
import { observable } from '~/engine/observable';
import { CMD_HALL } from '../define/CMD_HALL';
import { HallConnection, on, receive } from '../net/connections';
import type { Read } from '../net/ProtoBuilder';
import { showTips } from '../tool/ui';

// The types of system messages. The screens roll the text of any other type, too.
export const SMT_CHAT = 1;
/** Opens the notice board. */
export const SMT_EJECT = 2;
const SMT_TIP = 3;
export const SMT_GLOBAL = 4;
export const SMT_PROMPT = 8;
export const SMT_TABLE_ROLL = 16;
export const SMT_SEND_JIUJI = 32;
/** Shown nowhere. */
export const SMT_SEND_TITLE = 48;
export const broadcastBigFish = 64;
export const broadcastBigHB = 65;
export const SMT_PUSH_GLOBAL = 128;
/** The service stops: the player is sent back. */
export const SMT_CLOSE_ROOM = 256;
export const SMT_CLOSE_GAME = 512;
export const SMT_CLOSE_LINK = 1024;

/** What both servers tell everybody, kept by type until a screen takes it. */
class SystemMessageInfoModel extends observable('SystemMessageInfo', () => ({
  /** The type of the message that came last. */
  msgRresh: 0,
})) {
  /** The screens empty these lists. */
  messages: Record<number, string[]> = {};

  init() {
    // The code is the same on both connections, and so is its one receiver.
    receive(HallConnection, {
      [CMD_HALL.SYSTEM_MESSAGE]: on('common.misc.s2c.SystemMessage', (message) => this.take(message)),
    });
  }

  private take({ type, msg, is_urgent }: Read<'common.misc.s2c.SystemMessage'>) {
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
