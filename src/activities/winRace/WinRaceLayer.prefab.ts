/*
 * Builds the popup of the daily coin race and hands its changing parts to WinRaceLayer. The
 * builder sets labels, containers and small builder functions on `self`; with each new answer the
 * layer calls those functions and refills the containers with the result. Winners take another
 * path: the list makes its rows with `winnerRow`, and each WinRaceItem fills its own slots. The
 * generator at the end takes the finished popup through sample states: a crowded tier, the last
 * tier, a race without time left, and the rules.
 */
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { GOODS_TYPE_COIN, goodsList } from '~/common/define/goods';
import { FormatNumToString } from '~/common/tool/format';
import { prefab } from '~/common/ui/prefab';
import { ButtonExtend } from '~/common/widget/ButtonExtend';
import {
  amount,
  banner,
  capsule,
  card,
  closeButton,
  column,
  grid,
  head,
  headline,
  inside,
  label,
  node,
  on,
  popup,
  rich,
  row,
  rules,
  sprite,
  strip,
  tab,
  table,
  WIDE,
  well,
} from '~/common/widget/kit';
import { list } from '~/common/widget/ListView';
import { golden, money, onEnamel, TEXT } from '~/common/widget/look';
import { WinRaceItem } from './WinRaceItem';
import { TIERS, type Tier, WinRaceLayer } from './WinRaceLayer';
import { COLUMNS } from './winners';

const WIDTH = inside(WIDE);
const CARD = { width: 227, height: 150 };
const TAB = 115;
const ROW = { width: WIDTH, height: 186 };
const LIST = 612;
const HELP = [340, 200, 320];
const HELP_ROW = 92;

/**
 * Takes only the first goods of a reward. If the text yields none, the count is 0, so the builders
 * below needn't check for undefined.
 */
const rewardOf = ({ reward }: Tier) => goodsList(reward)[0] ?? { goodsID: 0, goodsCount: 0 };
const iconOf = (tier: Tier) =>
  rewardOf(tier).goodsID === GOODS_TYPE_COIN ? 'hall/common/icon_jinbi' : 'hall/common/icon_hongbao';

function tierCard(tier: Tier) {
  const { curNum, totalNum, targetGold } = tier;
  // At 13 of 20 the places are written in white, at 20 of 20 in light red. A count above the limit
  // also counts as full.
  const isFull = curNum >= totalNum;
  return card(
    CARD.width,
    CARD.height,
    'violet',
    {},
    strip(
      'violet',
      CARD.width - 16,
      42,
      { y: 46 },
      label(FormatNumToString(targetGold), onEnamel(34, 'violet', 0xfff3b0)),
    ),
    amount(iconOf(tier), FormatNumToString(rewardOf(tier).goodsCount), 36, { y: -1 }),
    label(`名额 ${curNum}/${totalNum}`, onEnamel(30, 'violet', isFull ? 0xffa08c : 0xffffff), { y: -48 }),
  );
}

/**
 * Builds a row without data. The slots enter `items` from left to right, because `setData` pairs
 * them with the winners by index.
 */
function winnerRow() {
  const self = new WinRaceItem();
  const slots = Array.from({ length: COLUMNS }, (_, index) => {
    const face = head('hall/head/head0', 112, 'gold', { y: 14 });
    const frame = sprite('hall/rank/frame1', { y: 18, scale: 0.6 });
    const name = label('', { ...TEXT.icon, size: 30, fit: 155 }, { y: -70 });
    // Centres the six slots on the row: index 0 lies at (0 - 2.5) * 159 = -397.5, index 5 at
    // 397.5.
    const slot = node({ x: (index - (COLUMNS - 1) / 2) * 159 }, face, frame, name);
    self.items.push({ node: slot, icon: face.picture, frame, label: name });
    return slot;
  });
  return on(self, ROW, ...slots);
}

export default prefab(
  WinRaceLayer,
  (self) => {
    // The layer passes these builders to `map` or calls them with new data each time, so they must
    // build fresh nodes on every call.
    self.indexPrefab = tierCard;
    // `index` is the tier's position in the layer's list. The click hands it back to `onClickTap`,
    // which finds the same tier with it.
    self.btnPrefab = (tier, index) =>
      tab(FormatNumToString(tier.targetGold), () => self.onClickTap(index), TAB, {
        icon: iconOf(tier),
        letters: 30,
      });
    // The rules show the whole count, such as 20000, where the card at the top shortens it to 2万.
    self.helpPrefab = (tiers) =>
      table(
        HELP,
        ['赢金目标', '名额', '奖励'],
        ...tiers.map((tier) => [
          label(FormatNumToString(tier.targetGold), money(36)),
          tier.totalNum,
          amount(iconOf(tier), rewardOf(tier).goodsCount, 36),
        ]),
      );
    // Reserves the height for all eight tiers in advance: 74 + 8 * 92 = 810. The width is the sum
    // of the columns in HELP: 340 + 200 + 320 = 860.
    self.helpRewardNode = node({ width: 860, height: 74 + TIERS * HELP_ROW });
    self.indexNode = grid({ width: WIDTH, columns: 4, gap: (WIDTH - 4 * CARD.width) / 3 });
    // The width that eight tabs leave free is divided among the seven gaps between them, so the
    // row fills WIDTH.
    self.btnNode = row({ gap: (WIDTH - TIERS * TAB) / (TIERS - 1) });
    self.myWinScoreLabel = headline(0);
    const time = capsule('剩余时间： --:--:--');
    self.leftTimeLabel = time.label;
    self.countLabel = label('', money(36));
    self.selfRankLabel = label('', money(36));
    self.emptyNode = label('虚位以待', TEXT.hint, { active: false }).node;
    self.listView = list(WIDTH - 4, LIST, winnerRow);
    const caption = (text: string) => label(text, { ...TEXT.caption, size: 32 });
    const close = closeButton(() => self.onClickClose());
    close.node.addComponent(new ButtonExtend());
    return popup(
      {
        title: '赢金争霸',
        width: WIDE,
        close,
        help: rules(
          label('规则', TEXT.heading),
          '1、活动期间，每日18点进行赢金结算。',
          '2、赢金争霸的每个档位上榜都有名额限制，先到先得。',
          '3、根据达成赢金目标的时间排名，越早完成，排名越高。',
          '4、奖励通过邮件发送。',
          '5、本活动仅统计游戏房间内赢取的金币。',
          self.helpRewardNode,
        ),
      },
      banner('gold', 'win-race', '我的赢金', self.myWinScoreLabel, time),
      rich(`数量有限 先到先得 每天${golden('18点')}发放奖励`, TEXT.line),
      node({ width: WIDTH, height: 2 * CARD.height + 15 }, self.indexNode),
      node({ width: WIDTH, height: 98 }, self.btnNode),
      well(
        WIDTH,
        LIST + 76,
        {},
        column(
          {},
          row(
            { width: WIDTH, height: 72, pack: 'spread', padding: [28, 0, 32, 0] },
            label('本期上榜', TEXT.line),
            row({ gap: 12 }, caption('成就达成人数:'), self.countLabel),
            row({ gap: 12 }, caption('本人排名:'), self.selfRankLabel),
          ),
          self.listView,
        ),
        self.emptyNode,
      ),
    );
  },
  function* (self) {
    yield 1;
    const race = TaskSystemInfo.WinRaceInfo!;
    const [first, ...others] = race.list;
    // Repeats the tier's users until there are 100, which gives 17 rows, the last with four
    // winners. The tier needs at least one user, since an index modulo 0 is NaN.
    const userList = Array.from({ length: 100 }, (_, index) => first!.userList[index % first!.userList.length]!);
    const full = { ...first!, userList, curNum: 100, selfIndex: 41 };
    TaskSystemInfo.setWinRaceInfo({ ...race, gold: 8_865_000, list: [full, ...others] });
    yield 0.2;
    yield '';
    // The last of eight tabs. The data must hold eight tiers, because `onClickTap` takes the tier
    // apart without a check.
    self.onClickTap(7);
    yield 0.1;
    yield 'empty';
    TaskSystemInfo.setWinRaceInfo({ ...race, leftTime: 0 });
    yield 0.1;
    yield 'over';
    self.node.getChild('rules')!.active = true;
    yield 0.1;
    yield 'rules';
  },
);
