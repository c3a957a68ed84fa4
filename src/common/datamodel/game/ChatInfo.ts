import { clock } from '~/engine/clock';
import { observable } from '~/engine/observable';
import { CMD_GAME } from '../../define/CMD_GAME';
import type { Received } from '../../net/commands';
import { GameConnection, receive } from '../../net/connections';
import { showTips } from '../../ui/screens';
import { AccountInfo } from '../hall/AccountInfo';

type TextEntry = Received<typeof CMD_GAME.USER_CHAT> & { chatType: 1 };
type ExpressionEntry = Received<typeof CMD_GAME.USER_EXPRESSION> & { chatType: 2 };
type MultimediaEntry = Received<typeof CMD_GAME.USER_MULTIMEDIA> & { chatType: 3 };
type ChatEntry = TextEntry | ExpressionEntry | MultimediaEntry;

/** When the list is longer, the oldest entries are removed. */
const MAX_ENTRIES = 200;

/** Chat at the table: texts, expressions and multimedia. The same text can't be sent twice in a room. */
class ChatInfoModel extends observable('ChatInfo', () => ({
  chatList: [] as ChatEntry[],
  chatMsg: null as TextEntry | null,
  chatFace: null as ExpressionEntry | null,
  chatMultimedia: null as MultimediaEntry | null,
  chatMsgData: null as TextEntry | ExpressionEntry | null,
  /** False for 3 seconds after a text was sent. */
  checksendData: null as boolean | null,
  chatText: '',
  ownTexts: [] as string[],
})) {
  init() {
    receive(GameConnection, {
      [CMD_GAME.USER_CHAT]: (message) => {
        const entry = this.append<TextEntry>({ ...message, chatType: 1 });
        if (entry.sendNickname === AccountInfo.nickName && this.cheackChatText(entry.content))
          this.ownTexts.push(entry.content);
        this.setChatMsg(entry);
        this.setChatList(this.chatList);
        this.setChatMsgData(entry);
      },
      [CMD_GAME.USER_EXPRESSION]: (message) => {
        const entry = this.append<ExpressionEntry>({ ...message, chatType: 2 });
        this.setChatFace(entry);
        this.setChatList(this.chatList);
        this.setChatMsgData(entry);
      },
      [CMD_GAME.USER_MULTIMEDIA]: (message) => {
        this.setChatMultimedia(this.append<MultimediaEntry>({ ...message, chatType: 3 }));
        this.setChatList(this.chatList);
      },
    });
  }

  /** Allows the own texts to be sent again. Received messages stay. */
  clearChatList() {
    this.ownTexts = [];
  }

  /** Whether a text contains more than spaces. */
  cheackChatText(text: string) {
    return text.trim() !== '';
  }

  private append<T extends ChatEntry>(entry: T): T {
    this.chatList.push(entry);
    if (this.chatList.length > MAX_ENTRIES) this.chatList.shift();
    return entry;
  }

  // For callers outside the game: the phone app, host pages and the console

  sendUserChatRequest(color: number, content: string) {
    if (this.ownTexts.includes(content)) {
      showTips('不允许同样内容重复发送！');
      return;
    }
    this.checksendData = false;
    this.chatText = content;
    clock.after(3, () => {
      this.checksendData = true;
    });
    GameConnection.send(CMD_GAME.USER_CHAT, { color, content });
  }

  sendUserExpressionRequest(expressID: number) {
    GameConnection.send(CMD_GAME.USER_EXPRESSION, { expressID });
  }

  sendUserMultimediaRequest(type: number, url: string) {
    GameConnection.send(CMD_GAME.USER_MULTIMEDIA, { type, url });
  }
}
export const ChatInfo = new ChatInfoModel();
