import { SkinSkillHelp } from '../SkinSkillHelp';

export class PhoneixHelpNode extends SkinSkillHelp {
  protected readonly key = '_phoneix';
}
