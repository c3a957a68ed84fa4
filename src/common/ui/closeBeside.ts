import type { Component } from '~/engine/component';
import { PopupBaseLayer } from './PopupBaseLayer';

/** Whoever has seen enough need not aim at the cross: a tap beside the panel closes what he did not ask for. */
export function closeBeside(screen: Component | undefined) {
  const [panel, dim] = ['panel', 'dim'].map((name) => screen?.node.getChild(name));
  if (panel && screen instanceof PopupBaseLayer)
    dim?.touchListeners.push({ start: (touch) => panel.contains(touch) || screen.onClickClose() });
  return screen;
}
