/*
 * Lays out the festival popup and drives it through a series of sample states. The layout fills
 * the fields that the component works with later: the list of pages, the tabs, the slogan, the
 * content node and the two labels for the period. No page is built here; onClickChoose calls the
 * page's builder when it is chosen. The generator puts sample data into TaskSystemInfo and
 * switches pages between its yields.
 */
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { prefab } from '~/common/ui/prefab';
import { banner, capsule, headline, label, node, popup, rules, tab, tabbed, WIDE } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { buyPage } from './buyPage';
import { loginPage } from './loginPage';
import { PAGE } from './pageSize';
import { section } from './section';
import { wordPage } from './wordPage';

const layout = (self: section) => {
  // The order is the numbering: onClickChoose(2) takes index 1, the packs. Moving an entry changes
  // what every caller's page number opens.
  self.pages = [
    { caption: '登录有礼', slogan: '登录就送 天天有礼', build: loginPage },
    { caption: '双节礼包', slogan: '超值礼包 买就送字卡', build: buyPage },
    { caption: '集字兑奖', slogan: '集齐字卡 兑换大奖', build: wordPage },
  ];
  self.tabs = self.pages.map(({ caption }, index) => tab(caption, () => self.onClickChoose(index + 1), 308));
  self.slogan = label('', TEXT.line);
  self.ShowContent = node(PAGE);
  // Empty until the component knows an end time; it then writes the fifth rule here, with its
  // number.
  self.helpTime = label('', TEXT.rule);
  const help = rules(
    '1、活动期间，每天登录领取登录奖励、在任意房间击落15倍以上敌机均有机会获得文字卡。',
    '2、活动期间，购买任意双节礼包可额外随机获得文字卡',
    '3、活动期间，不同组合的文字卡可以在活动界面兑换相应奖励',
    '4、活动结束后，未领取的奖励和文字卡将被清空，请及时领取奖励。',
    self.helpTime,
  );
  const dates = capsule('');
  self.timeLabel = dates.label;
  return popup(
    { title: '双节同庆', width: WIDE, close: () => self.onClickClose(), help },
    banner('red', 'festival', self.slogan, headline('中秋国庆'), dates),
    tabbed(self.tabs, self.ShowContent),
  );
};

/**
 * One row per set, one column per word card; 0 means that the card isn't needed.
 */
const NEEDS = [
  [5, 5, 5, 5, 5, 5, 5, 5],
  [5, 5, 0, 0, 0, 5, 5, 5],
  [0, 0, 5, 5, 0, 5, 5, 5],
  [5, 5, 0, 0, 0, 0, 5, 5],
  [0, 0, 0, 0, 0, 5, 5, 5],
];

export default prefab(section, layout, function* (hub) {
  yield 1;
  const festival = TaskSystemInfo.doubleSection!;
  const { loginEachDay, loginSumDays } = festival.login!;
  /** Five days; the fifth can be claimed. The first milestone is claimed, the second is reached. */
  const showLogin = (loginNum: number, isGet: boolean) =>
    TaskSystemInfo.setLoginItem({
      loginIndex: loginNum,
      loginNum,
      loginEachDay: loginEachDay.map((day) => ({ ...day, isGet: day.id < loginNum || isGet })),
      loginSumDays: loginSumDays.map((stone) => ({
        ...stone,
        canGet: stone.days <= loginNum,
        isGet: stone.days < loginNum || (isGet && stone.days === loginNum),
      })),
    });
  // Days with an id below 5 are claimed, day 5 is not.
  showLogin(5, false);
  yield 0.1;
  yield 'login';
  showLogin(5, true);
  yield 'login-claimed';
  showLogin(18, false);
  yield 'login-last';
  hub.onClickChoose(2);
  yield 'packs';
  // The fifth card is there 2 times, but the first set needs 5, so that set alone stays
  // incomplete.
  TaskSystemInfo.setCollectWordItem({
    word: [6, 8, 5, 7, 2, 9, 6, 5],
    asubitem: NEEDS.map((word, index) => ({ id: index + 1, rewardStr: '998:7|1001:1000000', word })),
  });
  hub.onClickChoose(3);
  yield '';
});
