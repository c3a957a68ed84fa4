/*
 * Builds the mailbox popup: a well that grows with its rows, a picture for an empty mailbox, and
 * the button that claims all. noticeLayer gets makeRow from here, so it can refill the list
 * without knowing how a row looks, and a tap on a row returns to its onClickItem.
 */
import { MessageInfo } from '~/common/datamodel/hall/MessageInfo';
import { prefab } from '~/common/ui/prefab';
import { button, column, growingWell, inside, label, popup, sprite, WIDE } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { noticeLayer } from './noticeLayer';
import { noticeShow } from './noticeShow';

const WIDTH = inside(WIDE);
const PADDING = 24;
const GAP = 28;
/**
 * Each row is 128 high, with a gap between rows and padding at both ends. Four rows take 4 * 156 -
 * 28 + 48 = 644, eight take 1268.
 */
const heightOf = (rows: number) => rows * (128 + GAP) - GAP + 2 * PADDING;

export default prefab(
  noticeLayer,
  (self) => {
    self.makeRow = (letter) => noticeShow(WIDTH - 44, letter, () => self.onClickItem(letter));
    self.m_descLayerContent = column({ width: WIDTH, gap: GAP, padding: PADDING });
    const box = growingWell(heightOf(8), self.m_descLayerContent, heightOf(4));
    self.not_email = column(
      { gap: 8, active: false },
      sprite('hall/hero/no-mail', { scale: 1.3 }),
      label('暂时没有邮件', TEXT.hint),
    );
    box.node.addChild(self.not_email);
    self.AllItembtn = button('一键领取', 'gold', () => self.onClickAllItems(), { size: 'large', width: 400 });
    // Stays hidden until refreshMessageInfo finds a letter that can be claimed.
    self.AllItembtn.node.active = false;
    return popup({ title: '邮件', width: WIDE, close: () => self.onClickClose() }, box, self.AllItembtn);
  },
  function* () {
    const day = 86_400;
    const today = 1_767_600_000;
    const mail = (title: string, age: number, readStatus: number, items = '', getStatus = 1) => ({
      mailId: 100 + age,
      title,
      content: '',
      beginTime: today - age * day,
      overTime: 0,
      items,
      getStatus,
      readStatus,
    });
    yield 0.2;
    MessageInfo.setSystemLogonMsg([{ id: 1, type: 3, startTime: today - 3 * day, msg: '', title: '' }]);
    // Mixes unread, read, claimed and untitled mail, so that the different looks of a row appear
    // together.
    MessageInfo.setUserLogonMsg([
      mail('维护补偿发放通知', 0, 0, '1001:50000|'),
      mail('欢迎登机，机长！', 0, 0),
      mail('赢金争霸第3名奖励', 1, 0, '1001:50000|'),
      mail('新人补给', 2, 1, '1001:50000|'),
      mail('首充礼包到账通知', 2, 1),
      mail('元旦庆典礼物', 4, 1, '1001:50000|', 0),
      mail('', 6, 1, '', 0),
    ]);
    yield 0.1;
    yield '';
    // Both lists have to be emptied, as a single notice would keep the picture for an empty
    // mailbox hidden.
    MessageInfo.setSystemLogonMsg([]);
    MessageInfo.setUserLogonMsg([]);
    yield 'empty';
  },
);
