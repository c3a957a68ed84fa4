import { isClaimable, type MailInfo, MessageInfo } from '~/common/datamodel/hall/MessageInfo';
import type { GoodsCount } from '~/common/define/goods';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab, showTips } from '~/common/ui/screens';
import { refill } from '~/common/widget/kit';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import { allLetters, type Letter } from './letters';

/** The player's mailbox. He reads his mail, and claims the goods mail by mail or all in a row. */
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
    // Shows known letters at once. Only the answer can say that the mailbox is empty.
    if (allLetters().length) this.refreshMessageInfo();
    MessageInfo.sendRequestMessageRequest();
  }

  onClickItem(letter: Letter) {
    const { mail } = letter;
    if (mail.readStatus === 0) {
      MessageInfo.sendReadtMessageRequest(mail.mailId);
      mail.readStatus = 1;
      // The hall's red dot depends on this status, too.
      MessageInfo.setUserLogonMsg(MessageInfo.userLogonMsg);
    }
    openPrefab('noticeDescLayer', this.node, { before: (layer) => layer.setData(letter, this) });
  }

  onClickAllItems() {
    this.claimAll(this.noticeListInfoList);
  }

  /**
   * Claims the first mail with goods. The popup that shows them continues with the next mail, and so does a refusal.
   */
  private claimAll(letters: Letter[]) {
    const [next, ...others] = letters.filter(({ mail }) => isClaimable(mail));
    if (!next) return;
    const goOn = () => this.claimAll(others);
    const show = (goods: GoodsCount[]) =>
      openPrefab('noticeGetRewardLayer', this.node, {
        before: (layer) => {
          layer.setData(goods);
          layer.onContinue = goOn;
        },
      });
    this.claim(next.mail, this.AllItembtn, show, goOn);
  }

  /** A mail counts as claimed only when the hall says so. After a refusal it can be claimed again. */
  claim(
    { mailId, items: attached }: MailInfo,
    button: Button,
    show?: (goods: GoodsCount[]) => void,
    refused = () => {},
  ) {
    // The answer may leave them out.
    const goodsOf = ({ items }: { items: string }) => OnceGoldSplit(items || attached);
    RewardDesk.claim(this, MessageInfo, 'recvGoods', () => MessageInfo.sendExchangeEmailRequest(mailId), {
      button,
      isMine: (answer) => answer.code !== 0 || answer.mailId === mailId,
      gives: (answer) => (answer.code === 0 ? goodsOf(answer) : []),
      isShown: show !== undefined,
      onAnswer: (answer) => {
        if (answer.code === 0) {
          show?.(goodsOf(answer));
          return;
        }
        showTips(answer.msg);
        refused();
      },
    });
  }

  private refreshMessageInfo() {
    this.noticeListInfoList = allLetters();
    this.not_email.active = !this.noticeListInfoList.length;
    this.AllItembtn.node.active = this.noticeListInfoList.some(({ mail }) => isClaimable(mail));
    refill(this.m_descLayerContent, ...this.noticeListInfoList.map(this.makeRow));
  }
}
