import { SkinSkillHelp } from '../SkinSkillHelp';

/** Opens when the energy is too low for the wingmen. */
export class WingmanHelpNode extends SkinSkillHelp {
  protected readonly key = '_wingman';
}
