import { expect, test } from 'vitest';
import { Node } from '../node';
import { hiddenViews } from './hiddenViews';

test('after a tap that replaces a popup, the old one stays on the screen until the new one is painted', () => {
  const stage = new Node('stage');
  const popup = stage.addChild(new Node('popup'));
  popup.pausesWhileHidden = true;
  let isPainted = false;
  hiddenViews.add({ node: popup, show() {} }, () => isPainted);
  // The tap itself updates the views, but the old popup is removed only in the next frame.
  hiddenViews.update(stage, false);
  hiddenViews.update(stage, true);
  expect(hiddenViews.isReplacingPopup).toBe(true);
  isPainted = true;
  hiddenViews.update(stage, false);
  expect(hiddenViews.isReplacingPopup).toBe(false);
});
