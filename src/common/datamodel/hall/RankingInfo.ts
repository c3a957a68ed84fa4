import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection, on, receive, toHall } from '~/common/net/connections';
import type { Read } from '~/common/net/ProtoBuilder';
import { observable } from '~/engine/observable';

/** The rankings by wealth. */
class RankingInfoModel extends observable('RankingInfo', () => ({
  /** In order of rank: the richest, those who won most, those with most red envelopes. */
  wealthRankList: { list1: [], list2: [], list3: [] } as Read<'loginServer.ranking.s2c.WealthRanking'>,
  titleInfoList: [] as Read<'loginServer.ranking.s2c.SendTitleInfoItem'>[],
})) {
  init() {
    receive(HallConnection, {
      [CMD_HALL.QUERY_WEALTH_RANKING]: on('loginServer.ranking.s2c.WealthRanking', this.setWealthRankList),
      [CMD_HALL.QUERY_TITLE_INFO]: on('loginServer.ranking.s2c.SendTitleInfo', ({ list }) =>
        this.setTitleInfoList(list),
      ),
    });
  }

  sendScoreActivityRequest = toHall(CMD_HALL.QUERY_WEALTH_RANKING, 'loginServer.ranking.c2s.QueryWealthRanking');

  /** The rankings by charm and by boxes share their codes with newer ones, whose answers `TaskSystemInfo` takes. */
  sendQueryLoveLinesActivityRequest = toHall(
    CMD_HALL.QUERY_LOVELINESS_RANKING,
    'loginServer.ranking.c2s.QueryLoveLinesRanking',
  );
  sendQueryBoxRankingRequest = toHall(CMD_HALL.QUERY_BOXRANKING, 'loginServer.ranking.c2s.QueryBoxRanking');
  sendQueryQueryTitleInfoRequest = toHall(CMD_HALL.QUERY_TITLE_INFO, 'loginServer.ranking.c2s.QueryTitleInfo');
}
export const RankingInfo = new RankingInfoModel();
