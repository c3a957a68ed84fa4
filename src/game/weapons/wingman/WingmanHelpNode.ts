import { SkinSkillHelp } from '../SkinSkillHelp';

/** Opens when there is no energy for the wingmen. */
export class WingmanHelpNode extends SkinSkillHelp {
  protected readonly key = '_wingman';
}
