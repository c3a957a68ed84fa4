/*
 * Builds the rescue popup and gives `rescueLayer` the three texts that its handlers fill in later;
 * the button only closes it.
 */
import { prefab } from '~/common/ui/prefab';
import { button, label, packPopup, rich, row, wellOf } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { rescueLayer } from './rescueLayer';

export default prefab(rescueLayer, (self) => {
  const line = { ...TEXT.caption, size: 34, bold: true };
  // No amount is shown before the hall has paid.
  self.m_rescueConinCount = rich('正在领取救济金…', { ...TEXT.body, size: 60, lineHeight: 72 });
  // Both lines stay empty until the totals arrive, which is also after a refused claim.
  self.m_receiveCount = label('', line);
  self.m_receiveAllCount = label('', line);
  return packPopup(
    { title: '救济金', hero: 'rescue' },
    wellOf(
      { gap: 20 },
      self.m_rescueConinCount,
      row({ gap: 10, height: 44 }, self.m_receiveCount, self.m_receiveAllCount),
    ),
    button('我知道了', 'green', () => self.onClickClose(), { size: 'large', width: 380, name: 'close' }),
  );
});
