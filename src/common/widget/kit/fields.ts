// What the player fills in or switches.

import { EditBox } from '~/engine/widgets/editBox';
import { Toggle } from '~/engine/widgets/toggle';
import { box, pillSteps } from '../look';
import { drawing, type Place } from './parts';

export function checkBox(place?: Place): Toggle {
  const points = [10, 22, 19, 32, 35, 11];
  const mark = drawing(44, 44, [{ kind: 'poly', open: true, points, stroke: { width: 7, color: '#7BF05A' } }]).node;
  const face = box(44, 44, 12, { fill: '#0B1040', stroke: { width: 4, color: '#C8D4FF' } });
  return drawing(44, 44, [face], place, mark).node.addComponent(Object.assign(new Toggle(), { mark }));
}

export const input = (width: number, placeholder: string, options: Partial<EditBox> = {}): EditBox =>
  drawing(width, 80, pillSteps(width, 80, 24)).node.addComponent(
    Object.assign(new EditBox(), { placeholder, ...options }),
  );
