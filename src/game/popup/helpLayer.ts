/*
 * Switches the catalogue between its pages. Tabs and pages belong together by index, so both
 * arrays must be filled in the same order before onLoad opens page 0.
 */
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { selectTab, type Tab } from '~/common/widget/kit';
import type { Node } from '~/engine/node';

/** The catalogue of targets, with a page for each tab. */
export class helpLayer extends PopupBaseLayer {
  tabs: Tab[] = [];
  pages: Node[] = [];

  override onLoad() {
    this.btnClickBtn(0);
  }

  btnClickBtn(current: number) {
    selectTab(this.tabs, current);
    for (const [index, page] of this.pages.entries()) page.active = index === current;
  }

  btnCloseClick() {
    this.onClickClose();
  }
}
