/*
 * Fills the popup's scroll area with one table row per exchange, and builds all rows anew when the
 * watched list changes. The prefab must have set the scroll area before records are shown, because
 * the rows go into its content.
 */
import { HallExternInfo } from '~/common/datamodel/hall/HallExternInfo';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { label, picture, refill, row, tableRow } from '~/common/widget/kit';
import { money, TEXT } from '~/common/widget/look';
import type { ScrollView } from '~/engine/widgets/scrollView';
import { recordTexts } from './records';

/** Number, goods and date. */
export const COLUMNS = [100, 410, 410];
const DATE = { ...TEXT.cell, size: 30, bold: false };

/** The player's own exchanges. */
export class exchangeRecord extends PopupBaseLayer {
  m_contentRecord!: ScrollView;

  override start() {
    // The exchange requests the list, whose answer may be late.
    this.watch(HallExternInfo, 'ExchangeRecordList', (records) => this.show(records));
  }

  private show(records: typeof HallExternInfo.ExchangeRecordList) {
    const rows = records.map((record, index) => {
      const { icon, content, date } = recordTexts(record);
      // The text gets what the picture and the gap leave of the row: 330 - 72 - 14 = 244.
      const goods = row(
        { gap: 14, width: 330, pack: 'start' },
        picture(icon, 72),
        label(content, { ...money(36), fit: 244 }),
      );
      // The index counts from 0, but the number that the player sees starts at 1.
      return tableRow(COLUMNS, [index + 1, goods, label(date, DATE)], index, undefined, 92);
    });
    // An empty list shows a hint instead of a blank area.
    refill(this.m_contentRecord.content, ...(rows.length ? rows : [label('暂无兑换记录', TEXT.hint)]));
  }
}
