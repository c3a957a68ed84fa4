import { languages } from '~/common/define/languages';
import { clock } from '../core/clock';
import type { Page } from '../core/web';
import { noticePage, notices } from './notices';
import { plainPage } from './page';
import { accept, grant, signedForm } from './replies';

const GAME = languages.zh.label_text[433];

/** The configuration that the client loads at its start. Tests may change it. */
export const onlineConfig = {
  ...accept(),
  /** 1: the service is stopped, and `content` contains the reason. */
  state: 0,
  content: '',
  wx_pay: 1,
  zfb_pay: 1,
  yi_pay: 0,
  game_download: 0,
  /** 1: the hall greets the player with the notices. */
  news_open: 0,
  forward_content: `${GAME}官方公众号`,
};

interface Text {
  title: string;
  lines: string[];
}

/** The agreements of the login scene, by type. */
const AGREEMENTS: Record<string, Text> = {
  3: {
    title: '用户协议',
    lines: ['这是练习服务器，仅供开发和试玩使用。', '游戏中的金币、红包券和道具没有任何现实价值，也不能兑换。'],
  },
  4: {
    title: '家长监护',
    lines: ['未满18周岁的玩家不能充值。', '请合理安排孩子的游戏时间。'],
  },
  5: {
    title: '隐私政策',
    lines: ['帐号资料只保存在这台电脑上。', '密码只以加盐摘要的形式保存。'],
  },
};

const paragraphs = (lines: string[]) => lines.map((line) => `<p>${line}</p>`).join('');

/** Configuration and texts. */
export const texts: Record<string, Page> = {
  '/patch.php': signedForm(() => ({ ...accept(), is_update: 0 })),
  '/onlineconfig.php': () => onlineConfig,
  '/service/sync/time': () => grant({ ts: clock.date() }),
  // Changes no icon in the hall.
  '/game_nav.php': () => accept(),
  '/game_news_cate.php': () => Object.entries(notices).map(([type, { name }]) => ({ type: Number(type), name })),
  '/game_news.php': ({ query, form }) => {
    const type = query.type ?? form.type ?? '';
    const notice = notices[type];
    const { title, lines } = AGREEMENTS[type] ?? { title: '公告', lines: notice?.sections.flat() ?? ['暂无内容'] };
    if (!query.type) return { ...accept(), content: lines.join('\n') };
    return notice ? noticePage(notice) : plainPage(title, paragraphs(lines));
  },
  '/chat.html': () => plainPage('在线客服', '<p>练习服务器没有客服人员。</p>'),
  '/share_download.html': () => plainPage(GAME, '<p>请在电脑上打开练习服务器的页面开始游戏。</p>'),
};
