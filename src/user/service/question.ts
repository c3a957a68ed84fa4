import { KefuInfo } from '~/common/datamodel/hall/KefuInfo';
import { ask } from '~/common/ui/ask';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { refill } from '~/common/widget/kit';
import type { Node } from '~/engine/node';

export type Common = (typeof KefuInfo.commonQuestion.list)[number];

/** Common questions of players, with the answers. */
export class question extends PopupBaseLayer {
  questionContent!: Node;
  makeRow!: (entry: Common) => Node;

  override onLoad() {
    ask(this, KefuInfo, 'commonQuestion', () => KefuInfo.sendCommonQuestionRequest(), {
      onAnswer: ({ list }) => refill(this.questionContent, ...list.map(this.makeRow)),
    });
  }
}
