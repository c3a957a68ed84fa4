/*
 * Builds the deposit popup: a notice, three numbered stages from deposit to reward, the agreement
 * row and the pay button. The check box and the hero picture are stored on the payDingjin
 * component, which reads the one before paying and changes the other for the chosen pack.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { prefab } from '~/common/ui/prefab';
import {
  card,
  checkBox,
  clickable,
  DIALOG,
  halo,
  inside,
  label,
  packPopup,
  payButton,
  picture,
  rich,
  row,
  sprite,
  step,
  wellOf,
} from '~/common/widget/kit';
import { golden, onEnamel, TEXT } from '~/common/widget/look';
import { payDingjin } from './payDingjin';

const NOTICE = `当前支付为${golden('定金价格')}，需${golden('双十一当日支付尾款')}才可以领取全部礼包奖励，若未支付尾款定金${golden('不予退还')}！`;

const stage = (number: number, image: string, text: string) =>
  card(
    240,
    220,
    'violet',
    {},
    halo(220, 160, '#ffffff', { y: 28 }),
    picture(image, 170, 130, { y: 26 }),
    label(text, onEnamel(34, 'violet'), { y: -74 }),
    step(number, { x: -94, y: 92 }),
  );
const arrow = () => sprite('hall/guide/jiantou_you', { scale: 0.42 });

export default prefab(
  payDingjin,
  (self) => {
    // Pack 1 is only the starting picture; setData replaces it through m_pack.
    self.m_pack = sprite('hall/double11/1', { scale: 1.45, name: 'hero' });
    self.checkBox = checkBox();
    // The notice wraps 72 short of the inner width, which is the well's padding of 36 on both
    // sides.
    return packPopup(
      { title: '温馨提示', hero: self.m_pack, close: () => self.onClickClose() },
      wellOf({ padding: 36 }, rich(NOTICE, { ...TEXT.body, size: 40, lineHeight: 64, wrap: inside(DIALOG) - 72 })),
      row(
        { gap: -3 },
        stage(1, 'hall/goods/1100', '付定金'),
        arrow(),
        stage(2, 'hall/icon/double-eleven', '付尾款'),
        arrow(),
        stage(3, 'hall/double11/3', '领全部礼包'),
      ),
      row(
        { gap: 16 },
        self.checkBox,
        clickable(label('同意', TEXT.line), () => self.checkBox.toggle(), { silent: true }),
        clickable(rich(golden('《预售协议》'), TEXT.line), () => self.onClickXieyi(), { silent: true }),
      ),
      payButton('确认支付', () => self.onClickPay()),
    );
  },
  (popup) => {
    // Uses the second pack of the sale as sample data. The binding is made before the request, so
    // the answer finds it in place.
    popup.bind(PayInfo, 'double11Gift', ({ value }) => value && popup.setData(value.payOrderItem[1]!));
    PayInfo.sendQueryDouble11GiftRequset();
  },
);
