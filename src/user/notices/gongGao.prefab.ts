/*
 * Builds the notice board: a strip of tabs that scrolls sideways above a web page. gongGao creates
 * the tabs through makeTab once their names have arrived, and loads pages into the web view stored
 * here.
 */
import { prefab } from '~/common/ui/prefab';
import { closeButton, column, inside, on, popup, row, tab, WIDE, webPage } from '~/common/widget/kit';
import { ScrollView } from '~/engine/widgets/scrollView';
import { gongGao } from './gongGao';

const WIDTH = inside(WIDE);
const TABS = 104;

export default prefab(
  gongGao,
  (self) => {
    // At this width the last visible tab is cut off, which shows that more follow.
    self.makeTab = (name, select) => tab(name, select, 206);
    // Anchored at its left edge, the row grows to the right as tabs are added.
    self.itemParent = row({ gap: 8, height: TABS, anchorX: 0, x: -WIDTH / 2, padding: [8, 0, 8, 0] });
    const strip = new ScrollView(self.itemParent, { horizontal: true, vertical: false });
    const { view, node } = webPage(WIDTH, 1260);
    self.webview = view;
    self.m_close = closeButton(() => self.onClickClose());
    return popup(
      { title: '公告', width: WIDE, close: self.m_close },
      column({ gap: 2 }, on(strip, { width: WIDTH, height: TABS }, self.itemParent), node),
    );
  },
  function* (board) {
    yield 0.3;
    yield '';
    board.setCloseNode(false);
    yield 'locked';
  },
);
