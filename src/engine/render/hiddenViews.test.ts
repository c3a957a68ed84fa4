/*
 * Drives the shared `hiddenViews` through a view's addition, an old node's removal and the end of
 * painting, and checks at which point it reports a replacement.
 */
import { expect, test } from 'vitest';
import { Node } from '../node';
import { hiddenViews } from './hiddenViews';

const popupOn = (parent: Node) => Object.assign(parent.addChild(new Node('popup')), { pausesWhileHidden: true });

test.each([
  ['a popup', true, (stage: Node) => [popupOn(stage), popupOn(stage), stage]],
  ['the page of a popup', true, (stage: Node) => pagesOn(popupOn(stage))],
  ['a target in the sky', false, (stage: Node) => pagesOn(stage)],
] as const)('%s stays on the screen until what replaces it is painted: %s', (_, stays, build) => {
  const stage = new Node('stage');
  const [old, next, parent] = build(stage) as [Node, Node, Node];
  let isPainted = false;
  hiddenViews.add({ node: next, show() {} }, () => isPainted);
  // A tap updates the views at once, but a popup that it closes is removed only in the next frame.
  hiddenViews.update(stage);
  // The old node stays in the tree: only this report counts. With the stage as parent, a plain
  // node has no popup around it, so nothing is replaced.
  hiddenViews.noteRemoval(old, parent);
  hiddenViews.update(stage);
  expect(hiddenViews.isReplacing).toBe(stays);
  isPainted = true;
  // Also empties the shared `hiddenViews` for the next case.
  hiddenViews.update(stage);
  expect(hiddenViews.isReplacing).toBe(false);
});

/**
 * Neither node is a popup itself, so `parent` decides the result.
 */
function pagesOn(parent: Node) {
  return [parent.addChild(new Node('old')), parent.addChild(new Node('new')), parent];
}
