import { opens } from '~/common/ui/opens';
import { type Activity, PANEL } from './activity';

/** The official account in WeChat. */
export default {
  id: 2,
  type: PANEL,
  sort: 10,
  picture: 'wechat',
  caption: '公众号',
  dot: 'none',
  open: opens('copyWechat'),
  isThereFromStart: true,
} satisfies Activity;
