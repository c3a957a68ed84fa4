import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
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
    this.bind(KefuInfo, 'commonQuestion', ({ value: { list } }) =>
      refill(this.questionContent, ...list.map(this.makeRow)),
    );
    ask(this, KefuInfo, 'commonQuestion', KefuInfo.sendCommonQuestionRequest);
    // Logged in again: the answer may have been lost with the connection.
    this.bind(AccountInfo, 'userInfoAccount', KefuInfo.sendCommonQuestionRequest);
  }
}
