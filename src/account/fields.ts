import { button, input, label, node, type Part, row } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import type { Node } from '~/engine/node';
import { onClick } from '~/engine/widgets/button';
import type { EditBox } from '~/engine/widgets/editBox';
import { SEND_CODE, SmsCodeButton } from './SmsCodeButton';

// The lines that forms for accounts are made of

const CAPTION = 180;
const WIDTH = 590;
const CODE_BUTTON = 250;
const GAP = 16;

/** A caption and what stands behind it. */
export const field = (caption: string, ...parts: Part[]): Node =>
  row(
    { gap: GAP, height: 80 },
    node({ width: CAPTION, height: 80 }, label(caption, TEXT.body, { x: -CAPTION / 2, anchorX: 0 })),
    ...parts,
  );

export const textBox = (placeholder: string, options: Partial<EditBox> = {}) => input(WIDTH, placeholder, options);

export const phoneBox = () => textBox('请输入11位手机号', { keyboard: 'tel', maxLength: 11 });

/** Takes an SMS code, with the button that has one sent to the number in the phone box. */
export function codeField(codeBox: EditBox, phone: EditBox, type: 1 | 2 | 3) {
  const sender = new SmsCodeButton(phone, type);
  const send = button(SEND_CODE, 'blue', onClick(sender, 'onClickGetCode'), { size: 'small', width: CODE_BUTTON });
  send.node.addComponent(sender);
  return field('验证码', codeBox, send);
}
export const codeBox = () => input(WIDTH - CODE_BUTTON - GAP, '', { keyboard: 'numeric', maxLength: 6 });
