import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { getDateNumber } from '~/common/tool/dayTimes';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { storage } from '~/engine/storage';
import type { Toggle } from '~/engine/widgets/toggle';

const keyOf = (skill: string) => `${AccountInfo.userId}${skill}_help_active`;

/** The day on which the player has ticked "don't show again", as YYYYMMDD, or 0. */
export const silencedOn = (skill: string) => Number(storage.get(keyOf(skill)));

/** Explains how to charge and use a skin's skill. */
export abstract class SkinSkillHelp extends PopupBaseLayer {
  /** The skill's part of its keys in the store. */
  protected abstract readonly key: string;
  m_never!: Toggle;

  override onClickClose() {
    storage.set(keyOf(this.key), String(this.m_never.isChecked ? getDateNumber() : 0));
    super.onClickClose();
  }
}
