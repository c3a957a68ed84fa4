import { CMD_FISH } from '../../define/CMD_FISH';
import { GameConnection, receive, toGame } from '../../net/connections';
import { gameModel } from '../model';

const ANSWERS = { hongBaoDoubleSelect: CMD_FISH.HONGBAO_DOUBLE_SELECT };

/** The game that doubles a red envelope. The server decides whether a try doubles or loses it. */
class HongBaoFanBeiInfoModel extends gameModel('HongBaoFanBeiInfo', ANSWERS, () => ({
  hongBaoDoubleInit: null as {
    curNum: number;
    curPot: number;
    luckerName: string;
    luckerNum: number;
    luckerFaceId: number;
    luckerPlatformFace: string;
  } | null,
})) {
  override init() {
    super.init();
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
    });
  }

  sendHongBaoDoubleInitRequest = toGame(CMD_FISH.HONGBAO_DOUBLE_INIT);

  /** Opens a chest. The server doesn't need to know which of the two. */
  sendHongBaoDoubleSelectRequest = toGame(CMD_FISH.HONGBAO_DOUBLE_SELECT);
}
export const HongBaoFanBeiInfo = new HongBaoFanBeiInfoModel();
