import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { goodsCounter } from '~/common/goods/currencyLayer';
import { FormotGameNickName } from '~/common/tool/format';
import { showHead } from '~/common/widget/assets';
import { clickable, drawing, label, node, redDot, row, sprite } from '~/common/widget/kit';
import { onEnamel, plate } from '~/common/widget/look';
import { redPointAnimation } from '~/common/widget/redPointAnimation';
import { isReviewed } from '~/config/settings';
import { session } from '~/config/state';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { fromTop } from '~/engine/view';
import type { Label } from '~/engine/widgets/label';
import type { Sprite } from '~/engine/widgets/sprite';
import { openUserCentre } from './openers';

/** A kind of goods in the header. */
interface Counter {
  goodsID: number;
  format(count: number): string;
  /** Called by a tap, to get more of it. */
  more?: () => void;
}

interface Options {
  /** The largest width of the name, at first and after a change. */
  nameWidths: [number, number];
  /** The pictures of the VIP levels: their path without the level. */
  badge: { path: string; scale: number };
  counters: Counter[];
}

/** The player's picture, name, VIP level and goods. */
class PlayerHeader extends Component {
  m_nameLabel!: Label;
  m_userIcon!: Sprite;
  m_vip!: Sprite;
  purses!: Node[];

  constructor(private readonly options: Options) {
    super();
  }

  override onLoad() {
    const { nameWidths } = this.options;
    this.showName(AccountInfo.nickName, nameWidths[0]);
    showHead(this.m_userIcon, AccountInfo.faceId, session.WX_HEAD_URL);
    if (isReviewed()) for (const hidden of [this.m_vip.node, ...this.purses.slice(1)]) hidden.active = false;

    this.bind(AccountInfo, 'nickName', ({ value }) => this.showName(value, nameWidths[1]));
    this.watch(AccountInfo, 'menberOrder', (level) => {
      if (level > 0) this.m_vip.path = this.options.badge.path + level;
    });
    this.bind(AccountInfo, 'faceId', ({ value }) => showHead(this.m_userIcon, value));
  }

  private showName(name: string, width: number) {
    if (name) this.m_nameLabel.text = FormotGameNickName(name, width);
  }
}

/** The header of both halls, at the top of the screen. `dot` is the red dot of the player's picture. */
export function playerHeader(options: Options): { node: Node; dot: Node } {
  const self = new PlayerHeader(options);
  const dot = redDot({ x: 62, y: 62, active: false });
  dot.addComponent(new redPointAnimation());
  self.m_userIcon = sprite('hall/head/head0', { width: 118, height: 118 }, { stretch: true });
  const frame = plate(140, 140, 'gold', { r: 30, drop: 4, gloss: false });
  const head = clickable(drawing(140, 140, frame, { x: -450, y: -92 }, self.m_userIcon, dot), openUserCentre);

  self.m_nameLabel = label('', onEnamel(38, 'panel'));
  self.m_vip = sprite('', { scale: options.badge.scale });
  const name = row({ gap: 8, height: 84, anchorX: 0, x: -356, y: -62 }, self.m_nameLabel, self.m_vip);

  self.purses = options.counters.map(({ goodsID, format, more }) => goodsCounter(goodsID, 320, format, more));
  const riches = row({ gap: 20, height: 66, y: -216 }, ...self.purses);
  const made = node({ y: fromTop(0) }, head, name, riches);
  made.addComponent(self);
  return { node: made, dot };
}
