/*
 * Shows the letter that noticeLayer passes to setData, and sends a claim back to that mailbox,
 * which owns the request and its answer. When userLogonMsg changes, refreshClaim reads the status
 * again. It reads the mail object it was given, so a new status shows only if it is written into
 * that same object.
 */
import { isClaimable, MessageInfo } from '~/common/datamodel/hall/MessageInfo';
import { goodsItem } from '~/common/goods/goodsCells';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { refill } from '~/common/widget/kit';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import { type Letter, titleOf } from './letters';
import type { noticeLayer } from './noticeLayer';

/** Shows one letter with its goods. */
export class noticeDescLayer extends PopupBaseLayer {
  m_kind!: Label;
  m_title!: Label;
  m_content!: Label;
  m_goods!: Node;
  weilinqu_btn!: Button;
  yilinqu_btn!: Node;
  private letter!: Letter;
  private mailbox!: noticeLayer;

  override onLoad() {
    // The refresh needs the letter, so setData must run before the first change arrives.
    this.bind(MessageInfo, 'userLogonMsg', () => this.refreshClaim());
  }

  setData(letter: Letter, mailbox: noticeLayer) {
    this.letter = letter;
    this.mailbox = mailbox;
    const { content, items } = letter.mail;
    this.m_kind.text = letter.kind;
    this.m_title.text = titleOf(letter);
    this.m_content.text = content;
    this.m_goods.active = items !== '';
    refill(this.m_goods, ...OnceGoldSplit(items).map((goods) => Object.assign(goodsItem(goods), { scale: 0.8 })));
    this.refreshClaim();
  }

  onClickBtn() {
    this.mailbox.claim(this.letter.mail, this.weilinqu_btn);
  }

  private refreshClaim() {
    const { mail } = this.letter;
    this.weilinqu_btn.node.active = isClaimable(mail);
    // Mail without goods never gets the stamp, even with a getStatus of 0.
    this.yilinqu_btn.active = mail.items !== '' && mail.getStatus === 0;
  }
}
