import { online } from '~/config/state';
import { Component } from '~/engine/component';
import { bus } from '~/engine/events';
import { SystemMessageInfo } from '../datamodel/SystemMessageInfo';
import {
  broadcastBigFish,
  broadcastBigHB,
  SMT_CLOSE_ROOM,
  SMT_EJECT,
  SMT_GLOBAL,
  SMT_SEND_TITLE,
} from '../define/systemMessages';
import { openNoticeBoard } from './noticeBoard';
import { MESSAGE_GLOBAL, MESSAGE_ROLL, MESSAGE_WIN, ScrollMessageManager } from './ScrollMessageManager';

declare module '~/engine/events' {
  interface Events {
    /** The service stops, and the player leaves. */
    stopServer: true;
  }
}

/** The kind of broadcast for each type of message; all others are `MESSAGE_ROLL`. */
const KINDS: Record<number, number> = {
  [SMT_GLOBAL]: MESSAGE_GLOBAL,
  [broadcastBigFish]: MESSAGE_WIN,
  [broadcastBigHB]: MESSAGE_WIN,
};

/** Leaves a scene after some seconds, in which the player can read the reason. */
interface Exit {
  leave(seconds: number, reason: string): void;
}

/** Shows the servers' messages on the broadcast line, and leaves the scene when the service stops. */
export class SystemMessages extends Component {
  constructor(
    private readonly exit: Exit,
    /** The red-envelope hall does not open the notice board by itself. */
    private readonly hasNoticeBoard: boolean,
  ) {
    super();
  }

  override onLoad() {
    this.bind(SystemMessageInfo, 'msgRresh', ({ value: kind }) => this.take(kind));
  }

  /** Takes what came while no scene did. */
  override start() {
    for (const [kind, texts] of Object.entries(SystemMessageInfo.messages)) if (texts.length) this.take(Number(kind));
  }

  private take(kind: number) {
    if (kind === SMT_SEND_TITLE) return;
    const texts = SystemMessageInfo.messages[kind]?.splice(0) ?? [];
    if (kind === SMT_CLOSE_ROOM) this.closeService();
    else if (kind === SMT_EJECT && this.hasNoticeBoard) openNoticeBoard(this.node);
    else for (const text of texts) ScrollMessageManager.showScrollMessage(text, KINDS[kind] ?? MESSAGE_ROLL);
  }

  private closeService() {
    online.isStopService = true;
    // Scheduled first, so that listeners outside the game hear it before the scene ends.
    this.scheduleOnce(() => bus.fire('stopServer', true), 3);
    this.exit.leave(3, '游戏即将停服维护，请稍后登录游戏！');
  }
}
