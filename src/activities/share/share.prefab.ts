/*
 * Builds the popup for invitations and two hidden parts above it: the full-screen picture to share
 * and the list of friends. The builder puts labels, buttons and nodes into the fields of
 * ShareLayer, whose methods fill, show and hide them later. Sky and clouds continue the poster, so
 * that the picture also covers tall phones. The generator at the end leads the popup through its
 * states with sample data.
 */
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { languages } from '~/common/define/languages';
import { prefab } from '~/common/ui/prefab';
import { HoldButton } from '~/common/widget/HoldButton';
import {
  banner,
  button,
  card,
  closeButton,
  column,
  dim,
  drawing,
  halo,
  headline,
  inside,
  label,
  node,
  on,
  picture,
  popup,
  row,
  rules,
  sprite,
  step,
  tab,
  tabbed,
  tableHead,
  tableRow,
  WIDE,
  well,
  wellOf,
} from '~/common/widget/kit';
import { list } from '~/common/widget/ListView';
import { box, gradient, money, onEnamel, TEXT } from '~/common/widget/look';
import { settings } from '~/config/settings';
import type { Node } from '~/engine/node';
import { BEYOND, fromTop, view } from '~/engine/view';
import { ShareItem } from './ShareItem';
import { ShareLayer } from './ShareLayer';

const WIDTH = inside(WIDE);
const TABS = ['好友分享', '任务领奖励', '收徒赚现金'];
const STEPS = [
  ['hall/icon/wechat', '分享二维码', '截图发给好友'],
  ['hall/exchangeNew/icon_2', '好友兑换红包', '任意红包一次'],
  ['hall/exchangeNew/icon_5', '领取红包券', '上不封顶'],
] as const;
/**
 * The cards stand 18 apart, so their centres are 292 + 18 = 310 from each other and the gaps are
 * centred 155 to the left and right of the middle. The arrows are placed there by hand: a new
 * width or gap has to move them too.
 */
const STEP = { width: 292, height: 346 };

/**
 * Builds one card from its entry in STEPS. The index starts at 0, the number on the card at 1.
 */
const stepCard = (index: number) => {
  const [image, title, info] = STEPS[index]!;
  return card(
    STEP.width,
    STEP.height,
    'violet',
    {},
    halo(STEP.width - 20, 220, '#ffffff', { y: 46 }),
    picture(image, 200, 170, { y: 46 }),
    step(index + 1, { x: -114, y: 140 }),
    label(title, { ...TEXT.line, fit: STEP.width - 24 }, { y: -76 }),
    label(info, { ...onEnamel(30, 'violet', 0xfff3b0), fit: STEP.width - 24 }, { y: -126 }),
  );
};
const arrow = (x: number) => sprite('hall/guide/jiantou_you', { x, scale: 0.42, floats: true });

/** The distance from the middle of the poster to its upper and its lower edge. */
const EDGE = 960;
/** How much a phone shows above the poster, and below it. */
const spare = () => view.height / 2 + BEYOND - EDGE;

/** The sky above the poster, visible on tall phones. It fades into the poster's upper edge. */
const FADE = 110;
/**
 * The sky is solid down to the poster's edge and turns transparent over the last FADE units, which
 * lie on the poster. With 290 to spare it is 400 high, and the fade begins at 290 / 400 = 0.725.
 * It stands on its lower edge at EDGE - FADE = 850 and grows upwards with the phone.
 */
const night = () => {
  const [width, height] = [view.width, spare() + FADE];
  const fill = gradient([0, '#2A1F66'], [spare() / height, '#352A7A'], [1, '#352A7A00']);
  return drawing(width, height, [box(width, height, 0, { fill })], { y: EDGE - FADE, anchorY: 0 });
};
/** The clouds below the poster, also for tall phones. */
const clouds = () =>
  drawing(view.width, spare(), [box(view.width, spare(), 0, { fill: gradient([0, '#744AB7'], [1, '#1A1440']) })], {
    y: 1 - EDGE,
    anchorY: 1,
  });

/** The picture to share. Its code leads to the game. */
function poster(self: ShareLayer): Node {
  // Empty on purpose: showSharePicture draws the code only while there are no steps, and takes its
  // size from the width given here.
  self.qrcodeNode = drawing(380, 380, [], { y: -220 });
  const close = closeButton(() => self.showSharePicture(false));
  close.node.setPosition(470, fromTop(80));
  // Holding saves the picture, and a double click closes it, like the close button.
  const hold = Object.assign(new HoldButton(), {
    longTouchEvent: () => self.saveSharePic(),
    doubleClickEvent: () => self.showSharePicture(false),
  });
  // As large as the view, so that a press beside the poster counts as well.
  const page = on(
    hold,
    { width: view.width, height: view.height },
    sprite('hall/share/poster'),
    night(),
    clouds(),
    label(languages.zh.label_text[433], { ...TEXT.title, size: 60 }, { y: 124 }),
    self.qrcodeNode,
    label(settings.isNative ? '长按图片保存到相册' : '截图发给好友', { ...TEXT.title, size: 42 }, { y: -526 }),
  );
  // Hidden until showSharePicture. The close button is a sibling of the page and comes last, so it
  // lies above the picture.
  return node({ active: false }, dim(), page, close);
}

/**
 * The widths of the columns, used by the head and by the rows, so that both line up. They add up
 * to 800, the width of ROW; change them together.
 */
const COLUMNS = [240, 320, 240];
const ROW = { width: 800, height: 98 };

/**
 * Builds a row without texts, which come with setData. The stripe belongs to every row and is only
 * switched on or off there.
 */
function friendRow(): ShareItem {
  const self = new ShareItem();
  self.serialLabel = label('', { ...TEXT.cell, color: 0xc8d4ff });
  self.idLabel = label('', { ...TEXT.cell, fit: 300 });
  self.statusLabel = label('', TEXT.cell);
  self.stripe = drawing(ROW.width, ROW.height, [box(ROW.width, ROW.height, 20, { fill: '#8C9CFF24' })]).node;
  const texts = [self.serialLabel, self.idLabel, self.statusLabel];
  return on(self, ROW, self.stripe, tableRow(COLUMNS, texts, 1, undefined, ROW.height));
}

function friends(self: ShareLayer): Node {
  self.listView = list(ROW.width, 860, friendRow, { spacing: 10 });
  // Shares the well with the list. showShareList activates it when there are no friends.
  self.emptyNode = label('还没有邀请好友', TEXT.hint, { floats: true }).node;
  const made = popup(
    { title: '分享明细', close: () => self.showShareList(false) },
    wellOf({ padding: 16, gap: 4 }, tableHead(COLUMNS, '游戏ID', '昵称', '状态'), self.listView, self.emptyNode),
  );
  // Keeps the popup's title visible above it.
  made.getChild('panel')!.y = -86;
  // Starts hidden. It has to be opened with showShareList, because only that puts the friends into
  // the list.
  return Object.assign(made, { active: false });
}

/**
 * Returns the number apart from its line: the line goes into the layout, while the layer writes
 * new amounts to the number alone.
 */
const sum = (caption: string, size: number) => {
  const value = label(0, money(size));
  return { line: row({ gap: 14 }, label(caption, TEXT.line), value), value };
};

export default prefab(
  ShareLayer,
  (self) => {
    self.tabBtnList = TABS.map((text, index) => tab(text, () => self.onClickTab(index), (WIDTH - 28) / 3));
    self.takeBtn = button('领 取', 'gold', () => self.onClickTake(), { size: 'large', width: 272 });
    const [valid, total] = [sum('可领取红包券：', 72), sum('累积获取红包券：', 48)];
    self.validScoreLabel = valid.value;
    self.totalScoreLabel = total.value;
    const reward = row({ gap: 16 }, picture('hall/goods/1003', 110), headline('x100', 104));
    const root = popup(
      {
        title: '邀请好友',
        width: WIDE,
        close: () => self.onClickClose(),
        help: rules(
          '1.每邀请一个有效用户将奖励100个红包券，上不封顶',
          '2.有效用户定义：被邀请的新用户成功在游戏内兑换过任意红包一次',
          '3.如发现作弊、刷号行为的一律封号处理，奖励全部取消',
        ),
      },
      banner('blue', 'invite', '每邀请一个有效用户奖励', reward),
      tabbed(
        self.tabBtnList,
        well(
          WIDTH,
          STEP.height + 48,
          {},
          row({ gap: 18 }, ...STEPS.map((_, index) => stepCard(index))),
          arrow(-155),
          arrow(155),
        ),
      ),
      card(
        WIDTH,
        250,
        'violet',
        {},
        row(
          { width: WIDTH, pack: 'spread', padding: [32, 0, 28, 0] },
          column({ gap: 16, align: 'start' }, valid.line, total.line),
          column(
            { gap: 20 },
            self.takeBtn,
            button('分享明细', 'blue', () => self.showShareList(true), { size: 'small', width: 272 }),
          ),
        ),
      ),
      button('截图分享', 'green', () => self.showSharePicture(true), { size: 'large', width: 500 }),
    );
    // Added after the popup's own content, so that both cover it when they are shown.
    self.shareNode = root.addChild(poster(self));
    self.shareListNode = root.addChild(friends(self));
    return root;
  },
  function* (self) {
    yield 1;
    // Relies on the server's answer having arrived during the pause before.
    const info = TaskSystemInfo.ShareInfo!;
    // Repeats the server's friends until there are nine, so at least one is needed. The ids fall
    // by 211, from 88013307 to 88013096 and so on, which makes them differ.
    const list = Array.from({ length: 9 }, (_, index) => ({
      ...info.list[index % info.list.length]!,
      id: 88_013_307 - 211 * index,
    }));
    TaskSystemInfo.setShareInfo({ spreadPresentAll: 1300, spreadPresent: 300, list });
    yield 0.1;
    yield '';
    // Opened after the data is set, since the list takes its friends at the moment it opens.
    self.showShareList(true);
    yield 'list';
    self.showShareList(false);
    self.showSharePicture(true);
    yield 'picture';
    self.showSharePicture(false);
    // The total stays while nothing is left to claim, which turns the button grey.
    TaskSystemInfo.setShareInfo({ spreadPresentAll: 1300, spreadPresent: 0, list });
    yield 0.1;
    yield 'claimed';
  },
);
