// Inputs and switches. `field` is a whole line of a form: icon, caption, input and its red tip.

import { to } from '~/engine/actions';
import type { Node } from '~/engine/node';
import { Button } from '~/engine/widgets/button';
import { EditBox } from '~/engine/widgets/editBox';
import type { Label } from '~/engine/widgets/label';
import { Toggle } from '~/engine/widgets/toggle';
import { AudioManager } from '../../audio/AudioManager';
import { box, gradient, onEnamel, pillSteps, plate, TEXT } from '../look';
import { row } from './lines';
import { drawing, isPart, label, node, nodeOf, type Part, type Place, picture } from './parts';
import { Plate, plated } from './plate';
import { inside, WIDE } from './surfaces';

export function checkBox(place?: Place): Toggle {
  const points = [10, 22, 19, 32, 35, 11];
  const mark = drawing(44, 44, [{ kind: 'poly', open: true, points, stroke: { width: 7, color: '#7BF05A' } }]).node;
  const face = box(44, 44, 12, { fill: '#0B1040', stroke: { width: 4, color: '#C8D4FF' } });
  return drawing(44, 44, [face], place, mark).node.addComponent(Object.assign(new Toggle(), { mark }));
}

const KNOB = 56;
const KNOB_LOOKS = { fill: gradient([0, '#FFFFFF'], [1, '#CFD9F6']), stroke: { width: 4, color: '#2C4A5E' } };
/** A switch whose white knob slides to the side that is on: 开, 关. */
export class Switch extends Toggle {
  knob!: Node;
  label!: Label;

  override get isChecked() {
    return super.isChecked;
  }
  override set isChecked(isChecked: boolean) {
    super.isChecked = isChecked;
    if (!this.knob) return;
    this.node.getComponent(Plate)!.grey = !isChecked;
    this.label.text = isChecked ? '开' : '关';
    this.label.node.x = isChecked ? -KNOB : KNOB;
    this.knob.stopAllActions();
    if (this.node.isLive) this.knob.runAction(to(0.1, { x: isChecked ? KNOB : -KNOB }));
    else this.knob.x = isChecked ? KNOB : -KNOB;
  }

  /** Plays the click sound by itself, like a button. */
  override toggle() {
    AudioManager.playEffect('audio/click');
    super.toggle();
  }
}
export function onOff(place?: Place): Switch {
  const knob = drawing(68, 68, [box(68, 68, 34, KNOB_LOOKS)]).node;
  const words = label('', onEnamel(34, 'green'));
  const made = plated('green', { r: 40, drop: 4 }, { width: 200, height: 80, ...place }, words, knob);
  const toggle = made.addComponent(Object.assign(new Switch(), { knob, label: words }));
  toggle.isChecked = false;
  return toggle;
}

export function input(width: number, placeholder: string, options: Partial<EditBox> = {}, height = 80): EditBox {
  const made = Object.assign(new EditBox(), {
    placeholder,
    onEnter: () => goOn(made),
    onTab: (isBack: boolean) => goRound(made, isBack ? -1 : 1),
    ...options,
  });
  return drawing(width, height, pillSteps(width, height, 24)).node.addComponent(made);
}

/** The panel around an input, and all of its inputs. */
function formOf(line: EditBox) {
  let form = line.node;
  while (form.parent && form.name !== 'panel') form = form.parent;
  const lines = form.getComponentsInChildren(EditBox).filter(({ node }) => node.isLive);
  return { form, lines };
}

/** A form's main button is at least this high, in pixels. */
const MAIN = 104;
/** The Enter key leads to the form's next input, and in the last one it clicks the main button. */
function goOn(from: EditBox) {
  const { form, lines } = formOf(from);
  const next = lines[lines.indexOf(from) + 1];
  if (next) next.begin();
  else
    form
      .getComponentsInChildren(Button)
      .find(({ node }) => node.isLive && node.height >= MAIN)
      ?.click();
}

/** The Tab key leads to the next input, with Shift to the one before, and from one end of the form to the other. */
function goRound(from: EditBox, step: 1 | -1) {
  const { lines } = formOf(from);
  lines.at((lines.indexOf(from) + step) % lines.length)!.begin();
}

interface FieldOptions extends Omit<Partial<EditBox>, 'end'> {
  /** The width of the whole line. The default fits into a `cardOf`. */
  width?: number;
  /** A part after the input, for instance the button that sends a code. */
  end?: Part;
}
export interface Field extends Node {
  input: EditBox;
  /** Says what is wrong; '' hides it. */
  tip: Label;
}
/** A line of a form. The tip hangs on the input's lower edge, so that nothing moves when it appears. */
export function field(icon: string, caption: string, placeholder: string, options: FieldOptions = {}): Field {
  const { width = inside(inside(WIDE)), end, ...box } = options;
  const room = width - 228 - (isPart(end) ? nodeOf(end).width + 16 : 0);
  const edit = input(room, placeholder, box);
  const tip = label('', { ...onEnamel(26, 'red'), fit: room - 60 });
  const capsule = (w: number, h: number) =>
    w > 44 ? plate(w, h, 'red', { r: 20, drop: 4, line: 4, gloss: false }) : [];
  edit.node.addChild(
    row({ anchorX: 1, x: room / 2 - 18, y: -38, height: 40, padding: [22, 0, 22, 0], face: capsule }, tip),
  );
  const line = row(
    { width, pack: 'start', gap: 16 },
    node({ width: 212, height: 80 }, picture(icon, 66, 66, { x: -73 }), caption && words(caption)),
    edit,
    end,
  );
  return Object.assign(line, { input: edit, tip });
}
const words = (caption: string) => label(caption, { ...TEXT.line, size: 32, fit: 136 }, { x: -28, anchorX: 0 });
