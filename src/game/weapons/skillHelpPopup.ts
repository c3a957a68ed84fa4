/*
 * Lays out the help popup that the skin skills share: a stage with pictures, a numbered list of
 * rules, and a check box. The caller passes only the content, and the close button goes back to
 * the help component.
 */
import { checkBox, inside, label, node, type Part, plated, popup, row, sprite, wellOf } from '~/common/widget/kit';
import { onEnamel, TEXT } from '~/common/widget/look';
import type { SkinSkillHelp } from './SkinSkillHelp';

const WIDTH = 940;
const STAGE = { width: inside(WIDTH), height: 320 };
const BADGE = 52;

interface Help {
  /** The background, and the pictures in front of it that show the skill. */
  sky: 'red' | 'night';
  heroes: Part[];
  rules: string[];
  /** The text of the check box. */
  never: string;
}

/**
 * The text wraps 150 pixels short of the inner width, which covers the badge (52) and the gap (20)
 * and leaves 78 to spare.
 */
const rule = (text: string, index: number) =>
  row(
    { gap: 20, align: 'start' },
    plated(
      'gold',
      { r: BADGE / 2, drop: 3, line: 4, gloss: false },
      { width: BADGE, height: BADGE },
      label(index + 1, onEnamel(30, 'gold')),
    ),
    label(text, { ...TEXT.body, size: 33, lineHeight: 48, bold: false, wrap: inside(WIDTH) - 150 }),
  );

export function skillHelpPopup(self: SkinSkillHelp, { sky, heroes, rules, never }: Help) {
  self.m_never = checkBox();
  const stage = node(STAGE, sprite(`hall/banner/${sky}`, STAGE, { stretch: true }), ...heroes);
  // Cuts off what is larger than the stage, such as a burst of 620 on a height of 320.
  stage.clips = true;
  return popup(
    { title: '玩法说明', width: WIDTH, close: () => self.onClickClose() },
    stage,
    wellOf({ width: inside(WIDTH), align: 'start' }, ...rules.map(rule)),
    row({ gap: 20, padding: [0, 16, 0, 20] }, self.m_never, label(never)),
  );
}
