import { BindTool, observable } from '~/engine/observable';
import { storage } from '~/engine/storage';
import { CMD_HALL } from '../../define/CMD_HALL';
import { goodsList } from '../../define/goods';
import type { Received } from '../../net/commands';
import { HallConnection, receive, toHall } from '../../net/connections';
import type { RewardGoodsEntry } from '../../ui/screens';
import { AccountInfo } from './AccountInfo';

/** One step of the tutorial. Offsets are relative to the node that it points at. */
export interface GuideStep {
  /** 1 to 8, also used in the names of its pictures. */
  point: number;
  guideName: string;
  des: string;
  /** The sound file that reads it aloud. */
  voice?: string;
  textPos: [number, number];
  fingerPos: [number, number];
  /** The red envelopes that can be won, in yuan. */
  hongbaoList?: number[];
  btnText?: string;
  /** The reward of the step, once the server has sent it. */
  goodsList?: RewardGoodsEntry[];
}

const steps = (): GuideStep[] => [
  {
    point: 1,
    guideName: 'newPlayerReward',
    des: '点击领取新手物质',
    voice: 'audio/guide_start',
    textPos: [0, 150],
    fingerPos: [100, -100],
    hongbaoList: [10, 20, 50],
  },
  {
    point: 2,
    guideName: 'clickHongbaoRoom',
    des: '点击赚取红包券',
    voice: 'audio/guide_entrance',
    textPos: [0, 630],
    fingerPos: [70, -100],
  },
  {
    point: 3,
    guideName: 'clickMyPlane',
    des: '长按拖动飞机发炮',
    voice: 'audio/guide_move',
    textPos: [-170, 200],
    fingerPos: [90, -120],
  },
  {
    point: 4,
    guideName: 'hitFivePlaneReward',
    des: '太厉害了，恭喜您获得隐藏大奖',
    voice: 'audio/guide_hidepackage',
    textPos: [0, 0],
    fingerPos: [0, 0],
    btnText: '我知道了',
  },
  {
    point: 5,
    guideName: 'autoFire',
    des: '开启自动发炮\n赢红包吧',
    voice: 'audio/guide_automatic',
    textPos: [-150, 120],
    fingerPos: [80, -70],
  },
  {
    point: 6,
    guideName: 'clickHongbaoBtn',
    des: '红包能量已满，\n点击领取吧',
    voice: 'audio/guide_red',
    textPos: [270, 160],
    fingerPos: [90, -100],
  },
  {
    point: 7,
    guideName: 'clickExchangeBtn',
    des: '点击立即兑换红包',
    voice: 'audio/guide_exchange',
    textPos: [-130, 150],
    fingerPos: [115, -85],
  },
  {
    point: 8,
    guideName: 'clickExchange0dian3',
    des: '点击可兑换红包至\n微信/支付宝\n如有其他疑问\n请联系在线客服',
    textPos: [230, 250],
    fingerPos: [100, -100],
  },
];

/** The names of the steps, in order. Screens use them to refer to a step. */
export const guideName = steps().map((step) => step.guideName);

/** The tutorial: its steps, the last completed one, and the gift of the first one. */
class GuideInfoModel extends observable('GuideInfo', () => ({
  guideInfo: { list: [] as GuideStep[], completeGuidePoint: 0 },
  guideComplete: { code: 0, guidePoint: 0 },
  firstGift: { code: 0, msg: '', items: '', list: [] } as Received<typeof CMD_HALL.FIRST_GIFT_INFO>,
})) {
  init() {
    receive(HallConnection, {
      [CMD_HALL.FIRST_GIFT_INFO]: (answer) => {
        const first = this.guideInfo.list[0];
        if (answer.code === 0 && first) first.goodsList = goodsList(answer.items);
        this.setFirstGift(answer);
      },
    });
    let last: typeof AccountInfo.userInfoAccount = null;
    BindTool.bind(AccountInfo, 'userInfoAccount', ({ value: account }) => {
      // A step that was done without a connection has not reached the hall.
      if (account && account.userID === last?.userID && account.noviceStep < last.noviceStep)
        this.report(last.noviceStep);
      last = account;
    });
  }

  /** Publishes the steps, with the progress that the hall has stored. */
  sendGuideInfo() {
    const completeGuidePoint = AccountInfo.userInfoAccount?.noviceStep ?? 0;
    storage.set('guide', String(completeGuidePoint));
    this.setGuideInfo({ list: steps(), completeGuidePoint });
  }

  /** Completes a step at once, since the hall doesn't answer. A step before the last completed one changes nothing. */
  sendGuidePointComplete(guidePoint: number) {
    if (guidePoint < this.guideInfo.completeGuidePoint) return;
    this.report(guidePoint);
    storage.set('guide', String(guidePoint));
    this.guideInfo.completeGuidePoint = guidePoint;
    this.setGuideInfo(this.guideInfo);
    this.setGuideComplete({ code: 1, guidePoint });
  }

  sendRecvFirstGift = toHall(CMD_HALL.FIRST_GIFT_INFO);

  private report(guidePoint: number) {
    HallConnection.send(CMD_HALL.GUIDECOMPLETE, { guidePoint });
    if (AccountInfo.userInfoAccount) AccountInfo.userInfoAccount.noviceStep = guidePoint;
  }
}
export const GuideInfo = new GuideInfoModel();
