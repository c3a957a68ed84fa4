/*
 * Builds the settings popup and stores in `setingLayer` each part that depends on the player, the
 * room or the sound settings. The parts are made without their final state: `refreshUI` fills in
 * the head, the text and the switches, and decides what is visible. The switches call
 * `AudioManager` directly, while the cards and the buttons go through the layer. The generator
 * shows the popup as it is in the hall and then as it is in a room.
 */
import { AudioManager } from '~/common/audio/AudioManager';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { prefab } from '~/common/ui/prefab';
import {
  banner,
  button,
  card,
  column,
  dotOf,
  head,
  inside,
  label,
  onOff,
  picture,
  pill,
  popup,
  row,
  type Switch,
  sprite,
  WIDE,
  wellOf,
} from '~/common/widget/kit';
import { onEnamel, TEXT } from '~/common/widget/look';
import { accountCard, accountCards } from '../accountCard';
import { setingLayer } from './setingLayer';

const WIDTH = inside(WIDE);

/**
 * Returns the switch next to its card, because the layer needs the one and the popup the other.
 */
function line(icon: string, name: string, change: () => void): [Switch, ReturnType<typeof card>] {
  const made = onOff();
  made.onToggle = change;
  const words = row({ gap: 38 }, picture(icon, 100), label(name, onEnamel(46, 'violet')));
  const content = row({ width: WIDTH - 44, pack: 'spread', padding: [26, 0, 36, 0] }, words, made);
  return [made, card(WIDTH - 44, 124, 'violet', {}, content)];
}

export default prefab(
  setingLayer,
  (self) => {
    const face = head('hall/head/head0', 190, 'gold');
    self.headIcon = face.picture;
    // Empty until `refreshUI` writes it. `fit` keeps the text within the pill, which is 328 wide.
    self.m_versionLabel = label('', { ...TEXT.reward, size: 30, outline: undefined, fit: 290 });
    const version = column(
      { gap: 12, align: 'start' },
      label('版本号', { ...TEXT.line, size: 34 }),
      pill(328, 56, {}, self.m_versionLabel),
    );
    const lines = [
      line('hall/icon/music', '音乐', () => AudioManager.switchMusicFunc()),
      line('hall/icon/sound', '音效', () => AudioManager.switchEffectFunc()),
      line('hall/icon/vibrate', '震动', () => AudioManager.setPhoneVibrate()),
    ] as const;
    // The order must match `lines`: music, sound, vibration.
    [self.m_music, self.m_musicEffect, self.m_phone] = [lines[0][0], lines[1][0], lines[2][0]];

    const help = accountCard('hall/icon/service', '联系客服', 'blue', () => self.onClickKefu());
    // There is nothing to be done on this card, so its dot is hidden. The other two get their
    // marks from `setingLayer`.
    dotOf(help.button).active = false;
    self.m_bindPhone = accountCard('hall/icon/phone', '绑定手机', 'green', () => self.onClickBindPhone(), '已绑定');
    self.m_shiming = accountCard(
      'hall/new_Hall/anniu_shimingrenzheng',
      '实名认证',
      'green',
      () => self.onClickShimingRenzheng(),
      '已认证',
    );
    // One node around all three cards, so that the layer can hide them together.
    self.m_cards = accountCards(help, self.m_bindPhone, self.m_shiming);
    const leave = button('切换账号', 'blue', () => self.onClickExitGame(), { size: 'large', width: 400 });
    self.exchange = leave.node;
    return popup(
      { title: '设置', width: WIDE, close: () => self.onClickClose() },
      banner('blue', sprite('hall/skins/skin_1/skin', { x: 330, angle: -35 }), row({ gap: 28 }, face, version)),
      wellOf({ width: WIDTH, padding: 22, gap: 24 }, ...lines.map(([, node]) => node)),
      self.m_cards,
      leave,
    );
  },
  function* (popup) {
    yield '';
    // `refreshUI` reads this shared flag only while it runs. The popup therefore keeps its look
    // for a room after the flag is set back, and the flag must be set back because other code
    // reads it too.
    GoodsInfoDataCache.isGame = true;
    popup.refreshUI();
    GoodsInfoDataCache.isGame = false;
    yield 'room';
  },
);
