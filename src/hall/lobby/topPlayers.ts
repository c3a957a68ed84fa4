/*
 * Builds the hall's leaderboard panel, which opens the full ranking on a tap. The head sprites
 * start with a stock picture and are shared with a component, which swaps in the players' faces
 * when the ranking arrives.
 */
import { RankingInfo } from '~/common/datamodel/hall/RankingInfo';
import { opens } from '~/common/ui/opens';
import { headPicture } from '~/common/widget/assets';
import { clickable, drawing, label, node, type Place, sprite } from '~/common/widget/kit';
import { pillSteps, TEXT } from '~/common/widget/look';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Sprite } from '~/engine/widgets/sprite';

/** The pictures of the three richest players. */
class TopPlayers extends Component {
  constructor(private readonly heads: Sprite[]) {
    super();
  }

  override onLoad() {
    // `list1` is read by position: its first entry goes to the head in `frame1`. If it has fewer
    // than three entries, the remaining heads keep their picture.
    this.bind(RankingInfo, 'wealthRankList', ({ value: { list1 } }) => {
      for (const [place, head] of this.heads.entries()) if (list1[place]) head.path = headPicture(list1[place].faceID);
    });
  }
}

export function topPlayers(place?: Place): Node {
  const heads = [1, 2, 3].map(() => sprite('hall/head/head0', { width: 86, height: 86 }, { stretch: true }));
  // The centres lie 116 apart, at x = -8, 108 and 224.
  const places = heads.map((head, at) =>
    node({ x: at * 116 - 8, y: 4 }, head, sprite(`hall/rank/frame${at + 1}`, { y: 2, scale: 0.54 })),
  );
  const panel = drawing(
    600,
    112,
    pillSteps(600, 112, 28),
    place,
    sprite('hall/icon/ranking', { x: -236, scale: 108 / 128 }),
    label('排行榜', TEXT.icon, { x: -136 }),
    ...places,
  );
  panel.node.addComponent(new TopPlayers(heads));
  return clickable(panel.node, opens('rankLayer'));
}
