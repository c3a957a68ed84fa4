import { CMD_GAME } from '~/common/define/CMD_GAME';
import { GameConnection, on, receive } from '~/common/net/connections';
import type { Read } from '~/common/net/ProtoBuilder';
import { clock } from '~/engine/clock';
import { observable } from '~/engine/observable';
import { showTips } from '../../ui/screens';
import { AccountInfo } from '../hall/AccountInfo';

type TextEntry = Read<'gameServer.chat.s2c.UserChat'> & { chatType: 1 };
type ExpressionEntry = Read<'gameServer.chat.s2c.UserExpression'> & { chatType: 2 };
type MultimediaEntry = Read<'gameServer.chat.s2c.UserMultimedia'> & { chatType: 3 };
type ChatEntry = TextEntry | ExpressionEntry | MultimediaEntry;

/** Older entries go when a long evening of chat passes this. */
const MAX_ENTRIES = 200;

/** Chat at the table: texts, expressions and multimedia. A text that came back once is not sent again in that room. */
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
      [CMD_GAME.USER_CHAT]: on('gameServer.chat.s2c.UserChat', (message) => {
        const entry = this.append<TextEntry>({ ...message, chatType: 1 });
        if (entry.sendNickname === AccountInfo.nickName && this.cheackChatText(entry.content))
          this.ownTexts.push(entry.content);
        this.setChatMsg(entry);
        this.setChatList(this.chatList);
        this.setChatMsgData(entry);
      }),
      [CMD_GAME.USER_EXPRESSION]: on('gameServer.chat.s2c.UserExpression', (message) => {
        const entry = this.append<ExpressionEntry>({ ...message, chatType: 2 });
        this.setChatFace(entry);
        this.setChatList(this.chatList);
        this.setChatMsgData(entry);
      }),
      [CMD_GAME.USER_MULTIMEDIA]: on('gameServer.chat.s2c.UserMultimedia', (message) => {
        this.setChatMultimedia(this.append<MultimediaEntry>({ ...message, chatType: 3 }));
        this.setChatList(this.chatList);
      }),
    });
  }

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
    GameConnection.send(CMD_GAME.USER_CHAT, 'gameServer.chat.c2s.UserChat', { color, content });
  }

  sendUserExpressionRequest(expressID: number) {
    GameConnection.send(CMD_GAME.USER_EXPRESSION, 'gameServer.chat.c2s.UserExpression', { expressID });
  }

  sendUserMultimediaRequest(type: number, url: string) {
    GameConnection.send(CMD_GAME.USER_MULTIMEDIA, 'gameServer.chat.c2s.UserMultimedia', { type, url });
  }

  /** Forgets the own texts, so that they can be sent again; what was received stays. */
  clearChatList() {
    this.ownTexts = [];
  }

  /** Whether a chat text holds words, not only spaces. */
  cheackChatText(text: string) {
    return text.trim() !== '';
  }

  private append<T extends ChatEntry>(entry: T): T {
    this.chatList.push(entry);
    if (this.chatList.length > MAX_ENTRIES) this.chatList.shift();
    return entry;
  }
}
export const ChatInfo = new ChatInfoModel();
