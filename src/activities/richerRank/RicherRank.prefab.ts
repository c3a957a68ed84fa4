/*
 * Lays out the ranking popup and gives `RicherRankLayer` both its widgets and the functions that
 * build its changing parts. The layer calls `makeCards` and `makeSelf` again whenever it shows a
 * ranking or a tab, while the list makes its rows with `item`. The generator at the end sets up
 * three states with invented players, passing them through `setMammonInfo` like an answer of the
 * hall.
 */
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { FormatNumToString } from '~/common/tool/format';
import { prefab } from '~/common/ui/prefab';
import {
  amount,
  banner,
  capsule,
  column,
  headline,
  inside,
  label,
  node,
  popup,
  row,
  rules,
  sprite,
  tab,
  tableRow,
  WIDE,
  well,
} from '~/common/widget/kit';
import { list } from '~/common/widget/ListView';
import { money, onEnamel, TEXT } from '~/common/widget/look';
import { RicherRankItem } from './RicherRankItem';
import { RicherRankLayer } from './RicherRankLayer';
import type { Ranked } from './ranked';
import { CARDS_SIZE, winnerCards } from './winnerCards';

const WIDTH = inside(WIDE);
/** The widths of place, name, points and reward. */
const COLUMNS = [132, 290, 266, 224];
/**
 * The outer columns are 20 wider than in `COLUMNS`, the inner ones equal. So the sums are 952 and
 * 912, and if both rows are centred, the name column starts 324 left of the middle in each.
 */
const OWN = [152, 290, 266, 244];
const LIST = 388;
const COIN = 'hall/common/icon_jinbi';

/**
 * The labels start empty and get their texts in `setData`. They have to be assigned here, since
 * the component doesn't look for them itself.
 */
function item(): RicherRankItem {
  const made = new RicherRankItem();
  const reward = amount(COIN, '', 36);
  made.rankLabel = label('', onEnamel(40, 'violet'));
  made.nameLabel = label('', { ...onEnamel(36, 'violet'), fit: COLUMNS[1]! - 16 });
  made.scoreLabel = label('', money(36));
  made.rewardLabel = reward.label;
  const line = tableRow(COLUMNS, [made.rankLabel, made.nameLabel, made.scoreLabel, reward], 0, 'violet', 78);
  return line.addComponent(made);
}

function ownReward({ gold, present }: Ranked) {
  // Two amounts share the height of the row, so they are smaller: 5000000 coins with 300 vouchers
  // take size 28, 200 vouchers alone take 36.
  const size = gold > 0 && present > 0 ? 28 : 36;
  return column(
    { align: 'start' },
    gold > 0 && amount(COIN, FormatNumToString(gold), size),
    present > 0 && amount('hall/goods/1003', FormatNumToString(present), size),
  );
}

/**
 * The index comes from `map`, so the headings must stand in the order of `COLUMNS`.
 */
const heading = (text: string, index: number) =>
  node({ width: COLUMNS[index]!, height: 56 }, label(text, { ...TEXT.caption, size: 30 }));

const layout = (self: RicherRankLayer) => {
  const time = capsule('');
  self.timeTipLabel = time.label;
  // The position is the index that `onClickTap` receives, so today must stay first. That method
  // also plays the click sound.
  self.tabs = ['今日排行', '昨日排行'].map((name, index) =>
    tab(name, () => self.onClickTap(index), 468, { silent: true }),
  );
  self.makeCards = winnerCards;
  self.rankNode = node(CARDS_SIZE);
  self.listView = list(WIDTH, LIST, item, { spacing: 14 });
  // `own` is missing if the player has no place; his name and points are shown all the same.
  self.makeSelf = (name, score, own) =>
    tableRow(
      OWN,
      [
        label(own?.rank ?? '未上榜', onEnamel(36, 'gold')),
        label(name, { ...onEnamel(40, 'gold'), fit: OWN[1]! - 16 }),
        label(score, onEnamel(42, 'gold', 0xfff3b0)),
        own ? ownReward(own) : label('暂无奖励', onEnamel(36, 'gold')),
      ],
      0,
      'gold',
      92,
    );
  // Keeps the place of the row free until the first ranking arrives.
  self.selfNode = node({ width: WIDTH, height: 92 });
  return popup(
    {
      title: '财神榜',
      width: WIDE,
      close: () => self.onClickClose(),
      help: rules(
        '1、积分获得：玩家击杀【财神】后会获得积分，积分等于获得金币的数量。',
        '2、奖励结算：每日0点进行奖励结算，排名奖励将在结算后一个小时内通过邮件发放。',
        '3、排行榜30分钟刷新一次。',
        '4、视运营状况开启和结束本活动，最终解释权归游戏运营官方所有。',
      ),
    },
    banner(
      'red',
      sprite('eff_planes/plane_0115', { x: 280, y: 26, scale: 0.58 }),
      '击杀财神 赢取积分',
      headline('每日瓜分大奖', 72),
      time,
    ),
    row({ width: WIDTH, pack: 'spread' }, ...self.tabs),
    self.rankNode,
    well(WIDTH, LIST + 64, {}, column({}, row({}, ...['排名', '昵称', '积分', '奖励'].map(heading)), self.listView)),
    self.selfNode,
    label('每30分钟刷新', TEXT.caption),
  );
};

export default prefab(RicherRankLayer, layout, function* (popup) {
  yield 0.5;
  // A ranking must have arrived by now. Its first player lends the invented ones all the fields
  // that aren't replaced below.
  const ranking = TaskSystemInfo.MammonInfo!;
  // The empty name shows the fallback of `rankedOf`: the fifth player appears as ID_10086.
  const names = ['雷霆战神', '天空女王', '老机长', '月下独酌', '', '机长小林', '白云苍狗'];
  const points = [8_860_000, 6_125_000, 3_980_000, 2_864_000, 2_150_000, 1_886_000, 1_200_000];
  const players = names.map((nickName, index) => ({
    ...ranking.todayDaylist[0]!,
    userID: 10_082 + index,
    nickName,
    mammon: points[index]!,
    faceID: index % 6,
  }));
  // `own` is the index that gets the player's own ID; -1 matches nobody, so he is unranked.
  // `show(1, 2)` leaves two players with him second, hence no third card and no rows.
  const show = (own: number, count = players.length) => {
    const todayDaylist = players
      .slice(0, count)
      .map((one, index) => (index === own ? { ...one, userID: AccountInfo.userId } : one));
    TaskSystemInfo.setMammonInfo({ ...ranking, todayMammon: 865_000, todayDaylist });
  };
  show(-1);
  yield 0.1;
  yield '';
  show(1, 2);
  yield 0.1;
  yield 'own-place';
  popup.onClickTap(1);
  yield 0.1;
  yield 'yesterday';
});
