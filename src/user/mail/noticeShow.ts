import { timeFtt } from '~/common/tool/time';
import {
  buttonFace,
  type Clicked,
  clickable,
  type Labelled,
  label,
  listRow,
  node,
  paint,
  picture,
  redDot,
} from '~/common/widget/kit';
import { onEnamel } from '~/common/widget/look';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { isClaimable, isUnread, type Letter, titleOf } from './letters';

/** A line of the mailbox. */
export class noticeShow extends Component {
  letter!: Letter;
  /** The closed envelope and the open one. */
  weiduMsg!: Node;
  dakaiMsg!: Node;
  xiaohondian!: Node;
  tubiao_lihe!: Node;
  face!: Labelled<Node>;

  refreshUI() {
    const { mail } = this.letter;
    const isNew = isUnread(mail);
    this.weiduMsg.active = this.xiaohondian.active = isNew;
    this.dakaiMsg.active = !isNew;
    this.tubiao_lihe.active = isClaimable(mail);
    this.face.label.text = isNew ? '阅读' : '已读';
    paint(this.face, isNew ? 'green' : 'grey');
    paint(this, isNew ? 'violet' : 'lilac');
  }
}

export function mailRow(width: number, letter: Letter, click: (row: noticeShow) => Clicked): noticeShow {
  const row = new noticeShow();
  row.letter = letter;
  row.weiduMsg = picture('hall/icon/mail', 100).node;
  row.dakaiMsg = picture('hall/icon/mail-open', 100).node;
  row.tubiao_lihe = picture('hall/icon/gift', 60, 60, { x: 38, y: -26 }).node;
  row.xiaohondian = redDot({ x: 46, y: 40 });
  row.face = buttonFace('', 'green', { width: 190 });
  const line = listRow(
    width,
    'violet',
    node({}, row.weiduMsg, row.dakaiMsg, row.tubiao_lihe, row.xiaohondian),
    label(titleOf(letter), onEnamel(38, 'violet')),
    label(timeFtt('yyyy-MM-dd', new Date(letter.mail.beginTime * 1000)), onEnamel(30, 'violet', 0xfff3b0)),
    row.face,
  );
  line.addComponent(row).refreshUI();
  return clickable(row, click(row));
}
