/*
 * Holds the notices as plain data and turns one of them into an HTML page. `noticePage` builds the
 * banner, the sections and a row of gifts, if there are any, and passes them to `page` together
 * with the name. The texts are inserted as markup, so a `<` or `&` in a notice has to be written
 * as an entity.
 */
import { image, page } from './page';

interface Notice {
  /** The text on its tab. */
  name: string;
  /** The names of the background and of the figure, a line and a headline. */
  banner: [scene: string, hero: string, line: string, headline: string];
  /** Each starts with its heading. */
  sections: string[][];
  gifts?: [id: number, text: string][];
}

/** The notices, by type. */
export const notices: Record<string, Notice> = {
  6: {
    name: '最新公告',
    banner: ['blue', 'service', '练习服务器开放中', '欢迎登机'],
    sections: [
      ['服务器说明', '所有玩法都可以在这台电脑上体验，充值不会产生真实费用。'],
      ['存档说明', '金币、道具和皮肤保存在这台电脑上，重启后依然有效。'],
      ['温馨提示', '适度娱乐，理性消费。祝各位机长武运昌隆！'],
    ],
  },
  7: {
    name: '热门活动',
    banner: ['red', 'sign-in', '每天都有惊喜', '登录领好礼'],
    sections: [
      ['活动时间', '每日 00:00 至 24:00'],
      ['活动内容', '每日登录游戏，即可在签到和每日任务中领取奖励；累计签到满7天，奖励更丰厚。'],
    ],
    gifts: [
      [1001, '金币'],
      [1002, '钻石'],
      [1201, '狂暴卡'],
      [1202, '瞄准卡'],
    ],
  },
  8: {
    name: '玩法攻略',
    banner: ['violet', 'tasks', '新手机长必读', '三招成为王牌'],
    sections: [
      ['开火', '按住自己的飞机即可开火，炮倍越高，击落目标的奖励越多。'],
      ['技能卡', '锁定、狂暴和散射卡可以在房间里使用。'],
      ['红包', '在红包战区开火积攒能量，能量满后即可开启红包。'],
    ],
  },
  9: {
    name: '防骗提醒',
    banner: ['green', 'password', '保护好您的账号', '谨防受骗'],
    sections: [
      ['官方承诺', '官方人员不会索要您的密码和验证码。'],
      ['账号安全', '请在个人中心绑定手机，不要与他人共用账号。'],
    ],
  },
};

export function noticePage({ name, banner: [scene, hero, line, headline], sections, gifts = [] }: Notice): string {
  // The first text of a section becomes the heading and each further one a paragraph, so a section
  // of one text is a heading alone.
  const texts = sections.map(
    ([heading, ...lines]) => `<h2>${heading}</h2>${lines.map((one) => `<p>${one}</p>`).join('')}`,
  );
  // The id also names the picture: 1001 shows `goods/1001`. Without gifts the joined text is
  // empty, and the test of `cells` below then leaves out the whole box.
  const cells = gifts.map(([id, text]) => `<div>${image(`goods/${id}`)}${text}</div>`).join('');
  return page(
    name,
    `<div class="banner">${image(`banner/${scene}`, 'width:100%')}${image(`hero/${hero}`, 'width:36%;right:4%;top:0')}
      <p style="top:18%">${line}</p><p class="headline">${headline}</p></div>
    <main>${texts.join('')}${cells && `<div class="gifts">${cells}</div>`}</main>`,
  );
}
