import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { timeSpan } from '~/common/tool/time';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab } from '~/common/ui/screens';
import { refill, selectTab, type Tab } from '~/common/widget/kit';
import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import type { Prize } from './prizes';

/** A page of the festival, with the texts of its tab and banner. */
interface FestivalPage {
  caption: string;
  slogan: string;
  build(hub: Component): Node;
}

/** The double festival: gifts for logins, packs with word cards, and rewards for sets of words. */
export class section extends PopupBaseLayer {
  override isAni = true;
  pages: FestivalPage[] = [];
  tabs: Tab[] = [];
  slogan!: Label;
  ShowContent!: Node;
  /** The festival's period, on the banner and in the rules. */
  timeLabel!: Label;
  helpTime!: Label;

  override onLoad() {
    this.listen('getLoginPrize', (prize) => this.getLoginPrize(prize));
    this.onClickChoose(1);
  }

  override start() {
    // A pack brings word cards, wherever it was bought.
    this.bind(PayInfo, 'paymentNofity', ({ value }) => value?.length && TaskSystemInfo.sendDoubleSectionQuery());
    this.watch(TaskSystemInfo, 'doubleSection', ({ startTime, endTime }) => {
      if (!endTime) return;
      const period = `活动时间：${timeSpan('yyyy.MM.dd', startTime, endTime)}`;
      this.timeLabel.text = period;
      this.helpTime.text = `5、${period}`;
    });
    TaskSystemInfo.sendDoubleSectionQuery();
  }

  /** Shows a page, from 1. */
  onClickChoose(mode: number) {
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
