import { SkinSkillHelp } from '../SkinSkillHelp';

/** Opens when there is no energy for a phoenix. */
export class PhoneixHelpNode extends SkinSkillHelp {
  protected readonly key = '_phoneix';
}
