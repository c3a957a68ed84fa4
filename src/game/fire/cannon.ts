import { Node } from '~/engine/node';

/** A seat's plane. */
export class cannon extends Node {
  getCoolDownState() {
    return false;
  }
  cannonUpdate(_dt: number) {}
  setPaoOption(_option: number) {}
  addUpgradeEffect() {}
  showSpeicalMark(_isShown: boolean) {}
}
