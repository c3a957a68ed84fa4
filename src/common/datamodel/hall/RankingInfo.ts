import { CMD_HALL } from '../../define/CMD_HALL';
import { HallConnection, receive, toHall } from '../../net/connections';
import type { Read } from '../../net/ProtoBuilder';
import { hallModel } from '../model';

/** The rankings by wealth. */
class RankingInfoModel extends hallModel('RankingInfo', { wealthRankList: CMD_HALL.QUERY_WEALTH_RANKING }, () => ({
  /** The three rankings: the richest, the most coins won, the most red envelopes. */
  wealthRankList: { list1: [], list2: [], list3: [] },
  titleInfoList: [] as Read<'loginServer.ranking.s2c.SendTitleInfoItem'>[],
})) {
  override init() {
    super.init();
    receive(HallConnection, {
      [CMD_HALL.QUERY_TITLE_INFO]: ({ list }) => this.setTitleInfoList(list),
    });
  }

  sendScoreActivityRequest = toHall(CMD_HALL.QUERY_WEALTH_RANKING);

  // For callers outside the game: the phone app, host pages and the console

  /** The rankings by charm and boxes share their codes with newer ones. `TaskSystemInfo` receives those answers. */
  sendQueryLoveLinesActivityRequest = () => HallConnection.sendOther(CMD_HALL.QUERY_LOVELINESS_RANKING);

  sendQueryBoxRankingRequest = () => HallConnection.sendOther(CMD_HALL.QUERY_BOXRANKING);
  sendQueryQueryTitleInfoRequest = toHall(CMD_HALL.QUERY_TITLE_INFO);
}
export const RankingInfo = new RankingInfoModel();
