import { type FormAnswer, isDone } from '~/common/net/HttpHelper';
import type { Field } from '~/common/widget/kit';
import { to } from '~/engine/actions';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import { messageOf, showMessage } from '~/platform/web/WebHttpHelper';
import { AccountPopup } from './AccountPopup';
import type { Rule } from './rules';

const GOOD = 0x7bf05a;
const REFUSED = 0xffb0a0;

interface Line {
  field: Field;
  /** Shown if the line is empty. With '' it may be empty. */
  missing: string;
  rule: Rule | null;
  /** The player has left this line at least once. Before that it isn't checked. */
  wasLeft: boolean;
}

/**
 * The base of all forms. A line is checked when the player leaves it, the whole form when he sends it. Messages appear
 * below the lines, and what he typed is kept.
 */
export abstract class AccountForm extends AccountPopup {
  /** Shows the messages of the form and of the platform. */
  m_word!: Label;
  m_submit!: Button;
  closeBtnNode!: Node;
  /** In the order in which they are checked. */
  private readonly lines: Line[] = [];

  /** Sends the form, once everything in it is right. */
  protected abstract send(): void;

  /** A further reason not to send the form, once every line has a text; '' if there is none. */
  protected objection(): string {
    return '';
  }

  addLine(field: Field, missing: string, rule: Rule | null = null): Field {
    const line = { field, missing, rule, wasLeft: false };
    this.lines.push(line);
    field.input.onEnd = () => {
      line.wasLeft = true;
      this.check();
    };
    return field;
  }

  onClickSubmit() {
    const lines = this.lines.filter(({ field }) => field.input.node.active);
    const empty = lines.find(({ field, missing }) => missing && !field.input.text);
    const word = empty?.missing || this.objection() || (this.isRight(lines) ? '' : '请正确填写信息');
    this.say(word);
    if (!word) this.send();
  }

  /** Shows a message below the lines; '' removes it. */
  say(word: string, isGood = false) {
    const { node } = this.m_word;
    this.m_word.text = word;
    this.m_word.style = { color: isGood ? GOOD : REFUSED };
    node.active = word !== '';
    node.scale = 1.1;
    node.runAction(to(0.15, { scale: 1 }));
  }

  /** Shows the platform's answer in the form or, if that has closed, as a tip. */
  showMessage(answer: FormAnswer) {
    if (this.isValid) this.say(messageOf(answer), isDone(answer));
    else showMessage(answer);
  }

  /**
   * Makes the form's button ignore taps until the platform has answered or the request has timed out. Returns the
   * handler for both.
   */
  protected awaitAnswer() {
    this.m_submit.isDeaf = true;
    this.say('正在提交，请稍候…', true);
    return (answer: FormAnswer) => {
      this.m_submit.isDeaf = false;
      this.showMessage(answer);
    };
  }

  private isRight(lines: Line[]) {
    for (const line of lines) line.wasLeft = true;
    this.check();
    return lines.every(({ field }) => !field.tip.text);
  }

  /** Checks all lines again, since some of them are compared with others. */
  private check() {
    for (const { field, rule, wasLeft } of this.lines) if (wasLeft) field.tip.text = rule?.(field.input.text) ?? '';
  }
}
