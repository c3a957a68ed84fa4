import { observable } from '~/engine/observable';
import { CMD_HALL } from '../../define/CMD_HALL';
import type { Received } from '../../net/commands';
import { HallConnection, receive, toHall } from '../../net/connections';
import type { Read } from '../../net/ProtoBuilder';

/** The rankings by wealth. */
class RankingInfoModel extends observable('RankingInfo', () => ({
  /** The three rankings: the richest, the most coins won, the most red envelopes. */
  wealthRankList: { list1: [], list2: [], list3: [] } as Received<typeof CMD_HALL.QUERY_WEALTH_RANKING>,
  titleInfoList: [] as Read<'loginServer.ranking.s2c.SendTitleInfoItem'>[],
})) {
  init() {
    receive(HallConnection, {
      [CMD_HALL.QUERY_WEALTH_RANKING]: this.setWealthRankList,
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
