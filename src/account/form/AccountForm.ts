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
  /** Told when it is empty; without a word it may be. */
  missing: string;
  rule: Rule | null;
  /** The player was there: only then what is wrong with it is his fault. */
  wasLeft: boolean;
}

/**
 * The base of all forms. A line is checked once the player leaves it, the whole form when he sends it. What there is to
 * say stands below the lines; what he typed stays.
 */
export abstract class AccountForm extends AccountPopup {
  /** What the form, or the platform, has to say. */
  m_word!: Label;
  m_submit!: Button;
  closeBtnNode!: Node;
  /** In the order in which they are asked for. */
  private readonly lines: Line[] = [];

  /** Sends the form: all that it needs is there. */
  protected abstract send(): void;

  /** What else keeps it from being sent, once every line has a text. */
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

  /** Says something below the lines; nothing takes the last word away. */
  say(word: string, isGood = false) {
    const { node } = this.m_word;
    this.m_word.text = word;
    this.m_word.style = { color: isGood ? GOOD : REFUSED };
    node.active = word !== '';
    node.scale = 1.1;
    node.runAction(to(0.15, { scale: 1 }));
  }

  /** Says what the platform has answered; once the form is closed, by a tip. */
  showMessage(answer: FormAnswer) {
    if (this.isValid) this.say(messageOf(answer), isDone(answer));
    else showMessage(answer);
  }

  /** For a request of the form: its button is deaf until the platform has answered, or kept silent. */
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

  /** All of them: some have to be like others, or unlike them. */
  private check() {
    for (const { field, rule, wasLeft } of this.lines) if (wasLeft) field.tip.text = rule?.(field.input.text) ?? '';
  }
}
