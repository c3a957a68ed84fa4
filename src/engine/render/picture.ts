import { CONTENT } from '../node';
import { pictureOf } from '../resources';
import type { Sprite } from '../widgets/sprite';
import { paintingOf, remotePaintingOf } from './images';
import { type Area, Quad } from './quad';
import { screen } from './screen';
import { type Painting, textures } from './textures';

/** A partly shown picture grows in this many steps, so that progress bars share their textures. */
const SHARE_STEPS = 50;

/** Draws a picture over its node's rectangle. Until a new picture is loaded, the old one stays. */
export class Picture extends Quad<Sprite> {
  refresh(area: Area) {
    const { node, path, address, grey, additive } = this.component;
    if (!path) return this.hide();
    this.sprite.blendMode = additive ? 'add' : 'inherit';
    const onLoad = () => node.changed(CONTENT);
    const remote = address && remotePaintingOf(address, onLoad);
    const painting = remote || (pictureOf(path) ? paintingOf(path, onLoad) : placeholder(path, area));
    if (!painting) return;
    const { key, width, height, artwork } = painting;
    // Only the lower part of the picture is shown, if its `share` is less than 1.
    const share = Math.ceil(this.component.share * SHARE_STEPS) / SHARE_STEPS;
    const cut = height * (1 - share);
    const shown = { ...area, top: area.top + area.height * (1 - share), height: area.height * share };
    this.show(shown, {
      key: keyOf(key, grey, share),
      width,
      height: height - cut,
      artwork: { ...artwork, y: -cut, grey },
    });
  }
}

const keyOf = (key: string, isGrey = false, share = 1) => `${key}|${isGrey}|${share}`;

/** Has a picture painted that will probably be shown soon. */
export function preparePicture(path: string) {
  const painting = paintingOf(path);
  if (painting) textures.prepare({ ...painting, key: keyOf(painting.key) }, screen.density);
}

/** A frame with the name of a picture that doesn't exist. */
function placeholder(path: string, { width, height }: Area): Painting {
  const name = path.slice(path.lastIndexOf('/') + 1);
  return { key: `missing:${name}|${width}|${height}`, width, height, artwork: { kind: 'placeholder', name } };
}
