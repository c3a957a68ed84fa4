import { AccountPopup } from '~/account/form/AccountPopup';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { FormatNumToString, FormotGameNickName } from '~/common/tool/format';
import { ask, PATIENCE } from '~/common/ui/ask';
import { showTips } from '~/common/ui/screens';
import { headPicture } from '~/common/widget/assets';
import { refill, selectTab, type Tab } from '~/common/widget/kit';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import type { Sprite } from '~/engine/widgets/sprite';

/** The data on a player's card. */
interface PlayerRecord {
  faceID?: number;
  memberOrder: number;
  nickName: string;
  userID: number;
  /** The id that players see, and that names the receiver of a gift. */
  gameID: number;
  score: number;
  signature?: string;
  /** 1: his signature is hidden. */
  signatureIsHide?: number;
}
type GiftRecord = (typeof HallGoodsInfo.giveHistory)[number];

const RESULTS = [
  '赠送已成功，对方可以在邮箱中查看领取！',
  '赠送失败！',
  '需要蓝钻以上等级才可以赠送!',
  '被赠送用户ID不存在！',
  '物品不可以赠送给自己！',
];
/** Signatures with more characters than this are written smaller. */
const SHORT = 18;

/** Another player's card: who he is, gifts for him, and the history of gifts between the two. */
export class personInfo extends AccountPopup {
  m_headNode!: Sprite;
  m_vipNode!: Sprite;
  m_nameLabel!: Label;
  m_IDLabel!: Label;
  m_coinLabel!: Label;
  m_signatureLabel!: Label;
  m_bubble!: Node;
  tabs: Tab[] = [];
  /** Goods, VIP cards and history, one for each tab. */
  pages: Node[] = [];
  m_listView!: Node;
  m_nothing!: Node;
  /** Makes a row of the history. `isReceived` is true for a gift from the other player. */
  makeRow!: (gift: GiftRecord, isReceived: boolean) => Node;
  private player!: PlayerRecord;

  override onLoad() {
    this.bind(HallGoodsInfo, 'giveHistory', () => this.showHistory());
    this.onClickShowType(1);
  }

  setData(player: PlayerRecord) {
    this.player = player;
    HallGoodsInfo.sendQueryGiveHistory();
    const { faceID = 0, memberOrder, nickName, gameID, score, signature = '', signatureIsHide } = player;
    this.m_headNode.path = headPicture(faceID);
    this.m_vipNode.node.active = memberOrder > 0;
    if (memberOrder > 0) this.m_vipNode.path = `hall/vip/vip_small_${memberOrder}`;
    this.m_nameLabel.text = FormotGameNickName(nickName, 6);
    this.m_IDLabel.text = `ID:${gameID}`;
    this.m_coinLabel.text = FormatNumToString(score);
    const words = signatureIsHide === 1 ? '' : signature;
    this.m_bubble.active = words !== '';
    this.m_signatureLabel.text = words;
    this.m_signatureLabel.style = words.length > SHORT ? { size: 24, lineHeight: 32 } : { size: 32, lineHeight: 46 };
  }

  /** 1 goods, 2 VIP cards, 3 the history. */
  onClickShowType(type: number) {
    selectTab(this.tabs, type - 1);
    for (const [index, page] of this.pages.entries()) page.active = index === type - 1;
  }

  onClickGive(goodsID: number) {
    const send = () => GoodsInfoDataCache.sendGiveGoodsRequest(this.player.gameID, goodsID, 1);
    ask(this, HallGoodsInfo, 'giveGoodsInfo', send, {
      seconds: PATIENCE,
      onAnswer: ({ code, msg }) => showTips(RESULTS[code] ?? msg),
      query: HallGoodsInfo.sendQueryGiveHistory,
    });
  }

  /**
   * The hall sends all gifts that the player has given and received. Shows those to and from the player of this card.
   * One end of each gift is the player himself: his id there tells whether the hall lists user ids or game ids.
   */
  private showHistory() {
    const { userID, gameID } = this.player;
    const gifts = HallGoodsInfo.giveHistory;
    const names = (id: number) => (gift: GiftRecord) => [gift.userId, gift.targetUserId].includes(id);
    const his = gifts.every(names(AccountInfo.userId)) ? userID : gameID;
    const shared = gifts.filter(names(his));
    this.m_nothing.active = !shared.length;
    refill(this.m_listView, ...shared.map((gift) => this.makeRow(gift, gift.userId === his)));
  }
}
