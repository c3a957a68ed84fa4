/*
 * Builds the popup that lists the player's exchanges: a banner, a table head and a scroll area,
 * which the popup's class fills with rows of the same `COLUMNS`. The last function puts sample
 * records into the shared list.
 */
import { HallExternInfo } from '~/common/datamodel/hall/HallExternInfo';
import { prefab } from '~/common/ui/prefab';
import { banner, column, headline, inside, popup, scroll, tableHead, WIDE, wellOf } from '~/common/widget/kit';
import { COLUMNS, exchangeRecord } from './exchangeRecord';

const WIDTH = inside(WIDE);

export default prefab(
  exchangeRecord,
  (self) => {
    // The well's padding of 16 on both sides takes 32 from the width.
    self.m_contentRecord = scroll(WIDTH - 32, 908, column({ width: WIDTH - 32, gap: 10 }));
    return popup(
      { title: '兑换记录', width: WIDE, close: () => self.onClickClose() },
      banner('red', 'records', '每一笔都有记录', headline('红包已到账')),
      wellOf(
        { width: WIDTH, padding: 16, gap: 14 },
        tableHead(COLUMNS, '序号', '兑换物品', '日期'),
        self.m_contentRecord,
      ),
    );
  },
  () => {
    const opTime = 1_767_616_867;
    // A 0 becomes 300000 of goods type 1001; each record is 40000 seconds older than the one
    // before.
    const records = [1000, 200, 0, 5000, 1000, 500, 0, 200, 30].map((num, index) => ({
      id: 0,
      goodType: num ? 1 : 1001,
      num: num || 300_000,
      opTime: opTime - 40_000 * index,
    }));
    HallExternInfo.setExchangeRecordList(records);
  },
);
