import { RoomFeature } from '../room/RoomFeature';

/** The berserk, lock and scatter cards. */
export class SkillCards extends RoomFeature {
  /** All automatic fire of the own seat ends. */
  stopAllSkillUse() {}
  pauseAllSkillUse() {}
  resumeAllSkillUse() {}
  setSkillLockState(_goodsID: number, _isUsable: boolean) {}
  /** The counts on the cards, and the time that auto-fire has left. */
  refreshSkillUi() {}
}
