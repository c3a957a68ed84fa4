import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { storage } from '~/engine/storage';
import type { Toggle } from '~/engine/widgets/toggle';

/** Says how a skin's skill is charged and released. */
export abstract class SkinSkillHelp extends PopupBaseLayer {
  /** Behind the player's id it begins what is remembered of the skill. */
  protected abstract readonly key: string;
  m_never!: Toggle;

  override onClickClose() {
    storage.set(`${AccountInfo.userId}${this.key}_help_active`, this.m_never.isChecked ? '1' : '0');
    super.onClickClose();
  }
}
