import { Node } from '~/engine/node';
import type { Skeleton } from '~/engine/widgets/skeleton';
import { Sprite } from '~/engine/widgets/sprite';

const HEADS = 6;
/** The picture of a player's head. Only the first six exist; the first one replaces all others. */
export const headPicture = (faceId: number) => `hall/head/head${faceId < HEADS ? faceId : 0}`;

const SKINS = 5;
/** The folder with the pictures of a plane's skin. The first skin replaces those that have none. */
export const skinFolder = (id: number) => `hall/skins/skin_${id > 0 && id <= SKINS ? id : 1}`;

/** Shows a player's own picture from the web, and a built-in head until it is loaded or if it can't be. */
export function showHead(sprite: Sprite, faceId: number, address?: string) {
  sprite.path = headPicture(faceId);
  if (address) sprite.address = address;
}

/** Shows a picture on a node or a sprite, by its path; without one nothing changes. */
export function updateImage(target: Node | Sprite, path: string | null | undefined) {
  if (!path || !target.isValid) return;
  const sprite = target instanceof Node ? target.getComponent(Sprite) : target;
  if (sprite) sprite.path = path;
  else if (target instanceof Node) target.addComponent(new Sprite(path));
}

/**
 * Gives a skeleton its animation and plays a clip of it. `onComplete` is called at the end of each round, even if the
 * clip is missing.
 */
export function loadSkeleton(
  skeleton: Skeleton,
  path: string,
  clip = '',
  onComplete?: (clip: string) => void,
  loop = true,
) {
  if (!skeleton.isValid) return;
  skeleton.path = path;
  skeleton.onComplete = onComplete;
  if (clip) skeleton.setAnimation(0, clip, loop);
}

/** Shows a skeleton for the length of one clip. */
export function showOnce(skeleton: Skeleton, clip: string, onEnd?: () => void) {
  skeleton.node.active = true;
  skeleton.onComplete = () => {
    skeleton.node.active = false;
    onEnd?.();
  };
  skeleton.setAnimation(0, clip);
}
