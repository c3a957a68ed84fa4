import { SkinSkillHelp } from '../SkinSkillHelp';

/** Opens when the energy is too low for a phoenix. */
export class PhoneixHelpNode extends SkinSkillHelp {
  protected readonly key = '_phoneix';
}
