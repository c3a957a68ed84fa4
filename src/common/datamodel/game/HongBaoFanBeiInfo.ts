import { CMD_FISH } from '~/common/define/CMD_FISH';
import { GameConnection, on, receive, toGame } from '~/common/net/connections';
import type { Read } from '~/common/net/ProtoBuilder';
import { observable } from '~/engine/observable';

/** The red-envelope doubling game: each opening doubles the envelope or loses it, as the server decides. */
class HongBaoFanBeiInfoModel extends observable('HongBaoFanBeiInfo', () => ({
  hongBaoDoubleSelect: null as Read<'game.fish.s2c.DoDoubleHongBao'> | null,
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
      [CMD_FISH.HONGBAO_DOUBLE_INIT]: on('game.fish.s2c.BackDoubleHongBao', (answer) =>
        this.setHongBaoDoubleInit({
          curNum: answer.curNum,
          curPot: answer.curPot,
          luckerName: answer.luckPlayerName,
          luckerNum: answer.luckPlayerNum,
          luckerFaceId: answer.faceID,
          luckerPlatformFace: answer.platformFace,
        }),
      ),
      [CMD_FISH.HONGBAO_DOUBLE_SELECT]: on('game.fish.s2c.DoDoubleHongBao', this.setHongBaoDoubleSelect),
    });
  }

  sendHongBaoDoubleInitRequest = toGame(CMD_FISH.HONGBAO_DOUBLE_INIT, 'game.fish.c2s.BackDoubleHongBao');

  /** Opens a chest; which of the two does not matter to the server. */
  sendHongBaoDoubleSelectRequest = toGame(CMD_FISH.HONGBAO_DOUBLE_SELECT, 'game.fish.c2s.DoDoubleHongBao');
}
export const HongBaoFanBeiInfo = new HongBaoFanBeiInfoModel();
