import type { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import type { ListRow } from '~/common/widget/ListView';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';

/** An invited player, and his index in the list. */
export type Friend = NonNullable<typeof TaskSystemInfo.ShareInfo>['list'][number] & { index: number };

/** The row of an invited player. */
export class ShareItem extends Component implements ListRow<Friend> {
  serialLabel!: Label;
  idLabel!: Label;
  statusLabel!: Label;
  /** Darkens every other row. */
  stripe!: Node;

  setData({ id, name, state, index }: Friend) {
    this.serialLabel.text = id;
    this.idLabel.text = name;
    this.statusLabel.text = state ? '有效邀请' : '任务进行中';
    this.statusLabel.style = { color: state ? 0x61ff1c : 0xffce08 };
    this.stripe.active = index % 2 === 0;
  }
}
