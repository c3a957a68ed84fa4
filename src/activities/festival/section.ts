import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab } from '~/common/ui/screens';
import { refill, selectTab, type Tab } from '~/common/widget/kit';
import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import type { Prize } from './prizes';

/** One of the festival's pages: what a tab says, what the banner says to it, and how the page is built. */
interface FestivalPage {
  caption: string;
  slogan: string;
  build(hub: Component): Node;
}

/** The double festival: gifts for each login, packs with word cards, and what whole sets of words bring. */
export class section extends PopupBaseLayer {
  override isAni = true;
  pages: FestivalPage[] = [];
  tabs: Tab[] = [];
  slogan!: Label;
  ShowContent!: Node;

  override onLoad() {
    this.listen('getLoginPrize', (prize) => this.getLoginPrize(prize));
    this.onClickChoose(null, 1);
  }

  override start() {
    TaskSystemInfo.sendDoubleSectionQuery();
  }

  /** Turns to a page, counted from 1. */
  onClickChoose(_: unknown, mode: number) {
    const page = this.pages[mode - 1];
    if (!page) return;
    selectTab(this.tabs, mode - 1);
    this.slogan.text = page.slogan;
    refill(this.ShowContent, page.build(this));
  }

  private getLoginPrize(prize: Prize) {
    openPrefab('openBox', this.node)?.init(prize);
  }
}
