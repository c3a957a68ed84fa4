import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { getDateNumber } from '~/common/tool/dayTimes';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { storage } from '~/engine/storage';
import type { Toggle } from '~/engine/widgets/toggle';

const keyOf = (skill: string) => `${AccountInfo.userId}${skill}_help_active`;

/** The day on which the player has ticked that he does not want to see it any more, as a number; 0 if he wants to. */
export const silencedOn = (skill: string) => Number(storage.get(keyOf(skill)));

/** Says how a skin's skill is charged and released. */
export abstract class SkinSkillHelp extends PopupBaseLayer {
  /** Begins what is remembered of the skill. */
  protected abstract readonly key: string;
  m_never!: Toggle;

  override onClickClose() {
    storage.set(keyOf(this.key), String(this.m_never.isChecked ? getDateNumber() : 0));
    super.onClickClose();
  }
}
