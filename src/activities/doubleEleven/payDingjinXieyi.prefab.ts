/*
 * Lays out the presale agreement as a scrolling letter. It reuses payDingjin for closing, by the
 * button or when goods arrive, and sets neither m_pack nor checkBox.
 */
import { prefab } from '~/common/ui/prefab';
import { column, DIALOG, inside, label, letter, popup, scroll } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { payDingjin } from './payDingjin';

const AGREEMENT: [title: string, text: string][] = [
  ['一、预售时间', '支付定金：即日起至11月10日24点。支付尾款：11月11日0点至11月12日24点。'],
  ['二、定金', '支付定金后立即获得赠送金币，并可每日参与一次摇奖。未在规定时间内支付尾款的，定金不予退还。'],
  ['三、尾款与礼包', '支付尾款后，礼包内的全部奖励立即发放到您的账号，奖池内累计的金币可一并领取。'],
  ['四、购买次数', '每种礼包在活动期间限购一次，三种礼包可以同时预购。'],
  ['五、未成年人', '未成年人请在监护人同意并陪同下使用本服务，适度娱乐，理性消费。'],
];

const WIDTH = inside(DIALOG);
const HEIGHT = 1130;
/**
 * The 110 covers the 40 by which the page is narrower than the letter and twice its padding of 35.
 */
const text = { ...TEXT.letter, size: 34, lineHeight: 52, wrap: WIDTH - 110 };

export default prefab(payDingjin, (self) => {
  const lines = AGREEMENT.flatMap(([title, words]) => [
    label(title, { ...TEXT.letterTitle, size: 38 }),
    label(words, text),
  ]);
  const page = column({ width: WIDTH - 40, gap: 12, align: 'start', padding: [35, 30, 35, 30] }, ...lines);
  return popup(
    { title: '预购协议', close: () => self.onClickClose() },
    letter(WIDTH, HEIGHT, {}, scroll(WIDTH - 40, HEIGHT - 40, page)),
  );
});
