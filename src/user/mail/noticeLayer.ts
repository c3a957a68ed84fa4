import { type MailInfo, MessageInfo } from '~/common/datamodel/hall/MessageInfo';
import type { GoodsCount } from '~/common/define/goods';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import { ask } from '~/common/ui/ask';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab, showRewardLayer, showTips } from '~/common/ui/screens';
import { refill } from '~/common/widget/kit';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import { allLetters, isClaimable, isUnread, type Letter } from './letters';

/** The player's mailbox: he reads his mail, and claims the goods in it one by one or in a chain. */
export class noticeLayer extends PopupBaseLayer {
  m_descLayerContent!: Node;
  not_email!: Node;
  AllItembtn!: Button;
  makeRow!: (letter: Letter) => Node;
  private noticeListInfoList: Letter[] = [];

  override onLoad() {
    this.bind(MessageInfo, 'userLogonMsg', () => this.refreshMessageInfo());
    this.bind(MessageInfo, 'systemLogonMsg', () => this.refreshMessageInfo());
    this.bind(MessageInfo, 'readLogonMsg', ({ value }) => value?.code && showTips(value.msg));
    // What has come so far is there at once; whether the box is empty the answer has to say.
    if (allLetters().length) this.refreshMessageInfo();
    MessageInfo.sendRequestMessageRequest();
  }

  onClickItem(letter: Letter) {
    const { mail } = letter;
    if (isUnread(mail)) {
      MessageInfo.sendReadtMessageRequest(mail.mailId);
      mail.readStatus = 1;
      // The hall's red dot goes by this mark, too.
      MessageInfo.setUserLogonMsg(MessageInfo.userLogonMsg);
    }
    openPrefab('noticeDescLayer', this.node, { before: (layer) => layer.setData(letter, this) });
  }

  /** Claims the next mail with goods; the popup that shows them leads on to the one behind it. */
  onClickAllItems() {
    const next = this.noticeListInfoList.find(({ mail }) => isClaimable(mail));
    if (!next) return;
    this.claim(next.mail, this.AllItembtn, (goods) => {
      openPrefab('noticeGetRewardLayer', this.node, {
        before: (layer) => {
          layer.setData(goods);
          layer.onContinue = () => this.onClickAllItems();
        },
      });
    });
  }

  claimOne(mail: MailInfo, button: Button) {
    this.claim(mail, button, showRewardLayer);
  }

  /** The mail counts as claimed once the hall says so: a refused one can be claimed again. */
  private claim({ mailId }: MailInfo, button: Button, show: (goods: GoodsCount[]) => void) {
    ask(this, MessageInfo, 'recvGoods', () => MessageInfo.sendExchangeEmailRequest(mailId), {
      button,
      isMine: (answer) => answer.code !== 0 || answer.mailId === mailId,
      onAnswer: ({ code, msg, items }) => (code === 0 ? show(OnceGoldSplit(items)) : showTips(msg)),
    });
  }

  private refreshMessageInfo() {
    this.noticeListInfoList = allLetters();
    this.not_email.active = !this.noticeListInfoList.length;
    this.AllItembtn.node.active = this.noticeListInfoList.some(({ mail }) => isClaimable(mail));
    refill(this.m_descLayerContent, ...this.noticeListInfoList.map(this.makeRow));
  }
}
