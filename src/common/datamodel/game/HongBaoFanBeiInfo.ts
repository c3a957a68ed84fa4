import { observable } from '~/engine/observable';
import { CMD_FISH } from '../../define/CMD_FISH';
import type { Received } from '../../net/commands';
import { GameConnection, receive, toGame } from '../../net/connections';

/** The game that doubles a red envelope. The server decides whether a try doubles or loses it. */
class HongBaoFanBeiInfoModel extends observable('HongBaoFanBeiInfo', () => ({
  hongBaoDoubleSelect: null as Received<typeof CMD_FISH.HONGBAO_DOUBLE_SELECT> | null,
  hongBaoDoubleInit: null as {
    curNum: number;
    curPot: number;
    luckerName: string;
    luckerNum: number;
    luckerFaceId: number;
    luckerPlatformFace: string;
  } | null,
})) {
  init() {
    receive(GameConnection, {
      [CMD_FISH.HONGBAO_DOUBLE_INIT]: (answer) =>
        this.setHongBaoDoubleInit({
          curNum: answer.curNum,
          curPot: answer.curPot,
          luckerName: answer.luckPlayerName,
          luckerNum: answer.luckPlayerNum,
          luckerFaceId: answer.faceID,
          luckerPlatformFace: answer.platformFace,
        }),
      [CMD_FISH.HONGBAO_DOUBLE_SELECT]: this.setHongBaoDoubleSelect,
    });
  }

  sendHongBaoDoubleInitRequest = toGame(CMD_FISH.HONGBAO_DOUBLE_INIT);

  /** Opens a chest. The server doesn't need to know which of the two. */
  sendHongBaoDoubleSelectRequest = toGame(CMD_FISH.HONGBAO_DOUBLE_SELECT);
}
export const HongBaoFanBeiInfo = new HongBaoFanBeiInfoModel();
