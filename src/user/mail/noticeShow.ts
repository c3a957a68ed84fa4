import { isClaimable, isUnread } from '~/common/datamodel/hall/MessageInfo';
import { timeFtt } from '~/common/tool/time';
import { buttonFace, clickable, label, listRow, node, picture, redDot } from '~/common/widget/kit';
import { onEnamel } from '~/common/widget/look';
import type { Node } from '~/engine/node';
import { type Letter, titleOf } from './letters';

/** A row of the mailbox. New mail has a closed envelope. Mail with goods shows a gift, and is lit until they are claimed. */
export function noticeShow(width: number, letter: Letter, click: () => void): Node {
  const { mail } = letter;
  const isNew = isUnread(mail);
  const isLit = isNew || isClaimable(mail);
  const set = isLit ? 'violet' : 'lilac';
  const line = listRow(
    width,
    set,
    node(
      {},
      picture(isNew ? 'hall/icon/mail' : 'hall/icon/mail-open', 100),
      isClaimable(mail) && picture('hall/icon/gift', 60, 60, { x: 38, y: -26 }),
      isLit && redDot({ x: 46, y: 40 }),
    ),
    label(titleOf(letter), onEnamel(38, set)),
    label(timeFtt('yyyy-MM-dd', new Date(mail.beginTime * 1000)), onEnamel(30, set, 0xfff3b0)),
    buttonFace(isNew ? '阅读' : isLit ? '领取' : '已读', isLit ? 'green' : 'grey', { width: 190 }),
  );
  return clickable(line, click);
}
