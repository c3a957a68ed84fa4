/*
 * Builds the rankings popup and hands `rankLayer` its tabs, an empty column and the function that
 * makes a row. The layer fills the column itself as soon as a ranking arrives. The generator then
 * puts eight invented players into `RankingInfo`, so they reach the rows the same way as a real
 * answer.
 */
import { RankingInfo } from '~/common/datamodel/hall/RankingInfo';
import { prefab } from '~/common/ui/prefab';
import { banner, column, headline, inside, popup, row, scrollWell, tab, WIDE } from '~/common/widget/kit';
import { rankItem } from './rankItem';
import { rankLayer } from './rankLayer';

export default prefab(
  rankLayer,
  (self) => {
    self.makeRow = rankItem;
    // The index counts from 0 but the types from 1: the third tab sends 3, which `rankLayer` turns
    // back into `list3`.
    self.tabs = ['富豪榜', '盈利榜', '红包榜'].map((name, index) => tab(name, () => self.onClickRank(index + 1), 324));
    self.m_layoutNode = column({ width: inside(WIDE), gap: 16, padding: [22, 24, 22, 24] });
    return popup(
      { title: '排行榜', width: WIDE, close: () => self.onClickClose() },
      banner('gold', 'ranking', headline('财富排行', 88), row({}, ...self.tabs)),
      scrollWell(1210, self.m_layoutNode),
    );
  },
  function* () {
    yield 0.5;
    const names = [
      '雷霆战神',
      '天空女王',
      '天空老机长王',
      '云端小飞侠',
      'ID_10086',
      '月下独酌',
      '机长小林',
      '白云苍狗',
    ];
    const scores = [886_000_000, 612_000_000, 398_000_000, 128_000_000, 98_605_000, 75_120_000, 52_883_600, 3_000_000];
    // Fields not named here come from the first player already loaded. The faces repeat after six:
    // index 6 gets face 0 again.
    const list1 = names.map((nickName, index) => ({
      ...RankingInfo.wealthRankList.list1[0]!,
      nickName,
      score: scores[index]!,
      faceID: index % 6,
      memberOrder: 9 - index,
    }));
    RankingInfo.setWealthRankList({ list1, list2: [], list3: [] });
    yield 0.1;
    yield '';
  },
);
