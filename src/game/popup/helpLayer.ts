import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { selectTab, type Tab } from '~/common/widget/kit';
import type { Node } from '~/engine/node';
import type { ClickEvent } from '~/engine/widgets/button';

/** The catalogue of targets, with a page for each tab. */
export class helpLayer extends PopupBaseLayer {
  tabs: Tab[] = [];
  pages: Node[] = [];

  override onLoad() {
    this.select(0);
  }

  btnClickBtn({ target }: ClickEvent) {
    this.select(this.tabs.findIndex(({ node }) => node === target));
  }

  btnCloseClick() {
    this.onClickClose();
  }

  private select(current: number) {
    selectTab(this.tabs, current);
    for (const [index, page] of this.pages.entries()) page.active = index === current;
  }
}
