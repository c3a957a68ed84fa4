/*
 * Builds one row of a ranking from a player's entry and his rank, which counts from 1. The first
 * three ranks get a larger card with a medal look and a framed head, while the others share one
 * plain look with the rank as a number. The ranking's type only decides which goods icon stands
 * beside the score.
 */
import { FormatNumToString, FormotGameNickName } from '~/common/tool/format';
import { headPicture } from '~/common/widget/assets';
import { card, column, currency, head, inside, label, node, row, sprite, swept, WIDE } from '~/common/widget/kit';
import { type Enamel, onEnamel } from '~/common/widget/look';
import type { Node } from '~/engine/node';
import { ENVELOPES, type Ranked } from './rankLayer';

const WIDTH = inside(WIDE) - 44;

/** The titles for ranks 1 to 10. Lower ranks have none. */
const TITLES = [
  '富垺陶白',
  '腰缠万贯',
  '堆金积玉',
  '富贵逼人',
  '招财进宝',
  '财运亨通',
  '八方来财',
  '运开时泰',
  '金币满堂',
  '时来运转',
];
/** The looks of the first three ranks. */
const MEDALS: Enamel[] = ['gold', 'lilac', 'bronze'];

/** A row of a ranking. */
export function rankItem({ nickName, score, memberOrder, faceID }: Ranked, rank: number, type: number): Node {
  // Rank 1 reads MEDALS[0]. From rank 4 on there is no entry, and this missing medal selects the
  // smaller sizes below.
  const medal = MEDALS[rank - 1];
  const set = medal ?? 'violet';
  const amount = currency(type === ENVELOPES ? 'hall/goods/1003' : 'hall/goods/1001', medal ? 282 : 278);
  amount.amount.text = FormatNumToString(score);
  if (medal) amount.amount.style = { size: 42 };
  const face = medal
    ? node(
        { width: 180, height: 180 },
        head(headPicture(faceID), 104),
        sprite(`hall/rank/frame${rank}`, { width: 180, height: 180 }, { stretch: true }),
      )
    : row({ gap: 22 }, node({ width: 66, height: 92 }, label(rank, onEnamel(52, set))), head(headPicture(faceID), 92));
  // A memberOrder of 0 gives no badge.
  const name = row(
    { gap: 16, height: medal ? 54 : 46 },
    label(FormotGameNickName(nickName, 8), onEnamel(medal ? 42 : 36, set)),
    memberOrder > 0 && sprite(`hall/vip/vip_small_${memberOrder}`, { scale: medal ? 1 : 0.85 }),
  );
  // Rank 11 reads past the end of TITLES and gets an empty label.
  const title = label(TITLES[rank - 1] ?? '', onEnamel(medal ? 34 : 30, set, 0xfff3b0));
  const who = row({ gap: medal ? 18 : 22 }, face, column({ align: 'start' }, name, title));
  const line = row({ width: WIDTH, pack: 'spread', padding: [medal ? 20 : 18, 0, 18, 0] }, who, amount.node);
  const made = card(WIDTH, medal ? 168 : 126, set, {}, line);
  return medal ? swept(made) : made;
}
