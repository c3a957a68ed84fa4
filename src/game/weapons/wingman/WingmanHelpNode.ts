import { SkinSkillHelp } from '../SkinSkillHelp';

export class WingmanHelpNode extends SkinSkillHelp {
  protected readonly key = '_wingman';
}
