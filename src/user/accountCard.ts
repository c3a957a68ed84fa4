import { button, card, column, dotOf, dotted, halo, type Labelled, label, picture, row } from '~/common/widget/kit';
import { type Enamel, onEnamel } from '~/common/widget/look';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';

const SIZE = { width: 304, height: 270 };

/**
 * A card for one matter of the account. Its button has a red dot; once the matter is done, a green mark replaces it.
 */
export class AccountCard extends Component {
  button!: Labelled<Button>;
  mark!: Node;

  set isDone(isDone: boolean) {
    this.button.node.active = !isDone;
    this.mark.active = isDone;
    dotOf(this.button).active = !isDone;
  }
}

export function accountCard(icon: string, text: string, set: Enamel, click: () => void, done = ''): AccountCard {
  const made = new AccountCard();
  made.button = dotted(button(text, set, click, { size: 'small', width: 248 }));
  made.mark = row(
    { gap: 16, height: 72, active: false },
    picture('hall/common/taken', 44),
    label(done, onEnamel(34, 'violet', 0xb8ff9a)),
  );
  const face = column({ ...SIZE, gap: 14, pack: 'center' }, picture(icon, 136), made.button, made.mark);
  return card(SIZE.width, SIZE.height, 'violet', {}, halo(280, 200, '#ffffff', { y: 40 }), face).addComponent(made);
}
/** The cards in a row, below everything else in their popup. */
export const accountCards = (...all: AccountCard[]) => row({ gap: 20 }, ...all);
