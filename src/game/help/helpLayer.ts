/*
 * Shows one catalogue page at a time. A click is traced back to its tab by the node it hit, and
 * the index of that tab picks the page, so tabs and pages must be filled in the same order before
 * onLoad.
 */
import { AudioManager } from '~/common/tool/AudioManager';
import { PopupBaseLayer } from '~/common/tool/PopupBaseLayer';
import { setTab } from '~/common/widget/kit';
import type { Node } from '~/engine/node';
import type { Button, ClickEvent } from '~/engine/widgets/button';

/** The room's catalogue of targets: a page for each tab. */
export class helpLayer extends PopupBaseLayer {
  tabs: Button[] = [];
  pages: Node[] = [];

  override onLoad() {
    this.p_begin(false);
    this.select(this.tabs[0]!);
  }

  btnClickBtn({ target }: ClickEvent) {
    this.select(this.tabs.find(({ node }) => node === target)!);
  }

  btnCloseClick() {
    AudioManager.playEffect('audio/click');
    this.p_finish();
  }

  private select(selected: Button) {
    for (const [index, tab] of this.tabs.entries()) {
      setTab(tab, tab === selected);
      // The open page's tab takes no further clicks.
      tab.interactable = tab !== selected;
      this.pages[index]!.active = tab === selected;
    }
  }
}
