import { CMD_FISH } from '~/common/define/CMD_FISH';
import type { Received } from '~/common/net/commands';
import { GameConnection, receive, toGame } from '~/common/net/connections';
import { observable } from '~/engine/observable';

/** The red-envelope doubling game: each opening doubles the envelope or loses it, as the server decides. */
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

  /** Opens a chest; which of the two does not matter to the server. */
  sendHongBaoDoubleSelectRequest = toGame(CMD_FISH.HONGBAO_DOUBLE_SELECT);
}
export const HongBaoFanBeiInfo = new HongBaoFanBeiInfoModel();
