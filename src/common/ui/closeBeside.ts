import type { Component } from '~/engine/component';
import { PopupBaseLayer } from './PopupBaseLayer';

/**
 * For popups that the player did not ask for: a tap beside the panel closes them, so that he need not aim at the cross.
 */
export function closeBeside(screen: Component | undefined) {
  const [panel, dim] = ['panel', 'dim'].map((name) => screen?.node.getChild(name));
  if (panel && screen instanceof PopupBaseLayer)
    dim?.touchListeners.push({ start: (touch) => panel.contains(touch) || screen.onClickClose() });
  return screen;
}
