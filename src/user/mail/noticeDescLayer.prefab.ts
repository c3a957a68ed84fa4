/*
 * Builds the popup for one letter: a sheet with title and text that scrolls, the goods below it,
 * and then the claim button and the claimed stamp. The parts are stored on noticeDescLayer, whose
 * setData fills them and whose refreshClaim picks between button and stamp. The samples at the end
 * run through the same setData.
 */
import { prefab } from '~/common/ui/prefab';
import {
  button,
  column,
  DIALOG,
  drawing,
  grid,
  inside,
  label,
  letter,
  popup,
  ribbon,
  scroll,
  sprite,
  stamp,
} from '~/common/widget/kit';
import { TEXT, wellSteps } from '~/common/widget/look';
import type { DrawStep } from '~/engine/widgets/drawing';
import { noticeDescLayer } from './noticeDescLayer';

const WIDTH = inside(DIALOG);
const SHEET = { width: WIDTH, height: 588 };
const TEXTS = 740;

const DASH = 18;
/**
 * 740 / 18 gives 41 whole dashes. The last starts at 720 and ends at 730, so the line stays within
 * the text width.
 */
const dashes = Array.from({ length: Math.floor(TEXTS / DASH) }, (_, index): DrawStep => {
  return { kind: 'roundRect', x: index * DASH, y: 0, w: 10, h: 3, r: 1, fill: '#E8A848' };
});

export default prefab(
  noticeDescLayer,
  (self) => {
    const title = ribbon('个人邮件');
    self.m_kind = title.label;
    self.m_title = label('', TEXT.letterTitle);
    // The text wraps at the page width, so a long letter grows downwards and scrolls inside the
    // sheet.
    self.m_content = label('', { ...TEXT.letter, wrap: TEXTS });
    const page = column(
      { width: TEXTS, gap: 20, align: 'start', padding: [0, 24, 0, 24] },
      self.m_title,
      drawing(TEXTS, 3, dashes),
      self.m_content,
    );
    self.m_goods = grid({
      width: WIDTH,
      columns: 4,
      gap: 30,
      align: 'center',
      padding: [0, 14, 0, 10],
      face: wellSteps,
    });
    self.weilinqu_btn = button('领取', 'gold', () => self.onClickBtn(), { size: 'large', width: 400 });
    self.yilinqu_btn = stamp('已领取');
    return popup(
      { title: title.node, close: () => self.onClickClose() },
      letter(
        SHEET.width,
        SHEET.height,
        {},
        sprite('hall/newPlayer7day/envelope/seal', { x: 292, y: -184 }),
        scroll(TEXTS, SHEET.height - 40, page),
      ),
      self.m_goods,
      self.weilinqu_btn,
      self.yilinqu_btn,
    );
  },
  function* (layer) {
    const mail = {
      mailId: 1,
      title: '维护补偿发放通知',
      content:
        '亲爱的机长：\n为了带来更稳定的飞行体验，我们于1月5日凌晨进行了停机维护。感谢您的耐心等待，特送上补给一份，请点击下方按钮领取。\n祝您武运昌隆！',
      beginTime: 0,
      overTime: 0,
      items: '1001:50000|1201:5|1202:3|',
      getStatus: 1,
      readStatus: 1,
    };
    // The sample has no mailbox to claim from.
    const mailbox = { claim: () => {} } as never;
    // setData comes before each yield, so that the named state is already filled in.
    layer.setData({ mail, kind: '个人邮件' }, mailbox);
    yield '';
    layer.setData({ mail: { ...mail, getStatus: 0 }, kind: '个人邮件' }, mailbox);
    yield 'claimed';
    // Without a title the kind is shown in its place, and empty items hide the goods and the
    // stamp.
    layer.setData({ mail: { ...mail, title: '', items: '' }, kind: '系统公告' }, mailbox);
    yield 'notice';
  },
);
