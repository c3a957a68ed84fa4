import { CONTENT } from '../node';
import { pictureOf } from '../resources';
import type { Sprite } from '../widgets/sprite';
import { paintingOf, remotePaintingOf } from './images';
import { gallery, type Painting, screen } from './paint';
import { type Area, Quad } from './quad';

const STEPS = 50;

/** Draws a picture over its node's rectangle. The old one stays until the new one is there. */
export class Picture extends Quad<Sprite> {
  refresh(area: Area) {
    const { node, path, address, grey, additive } = this.component;
    if (!path) return this.hide();
    this.sprite.blendMode = additive ? 'add' : 'inherit';
    const remote = address && remotePaintingOf(address, () => node.changed(CONTENT));
    const painting = remote || (pictureOf(path) ? paintingOf(path) : standIn(path, area));
    if (!painting) return;
    const { key, width, height, artwork } = painting;
    // From the bottom up, only a share of it shows, in steps that a bar on its way can reuse.
    const share = Math.ceil(this.component.share * STEPS) / STEPS;
    const cut = height * (1 - share);
    const shown = { ...area, top: area.top + area.height * (1 - share), height: area.height * share };
    this.show(shown, {
      key: nameOf(key, grey, share),
      width,
      height: height - cut,
      artwork: { ...artwork, y: -cut, grey },
    });
  }
}

const nameOf = (key: string, isGrey = false, share = 1) => `${key}|${isGrey}|${share}`;

/** Has a picture painted that will probably be shown soon. */
export function prepare(path: string) {
  const painting = paintingOf(path);
  if (painting) gallery.prepare({ ...painting, key: nameOf(painting.key) }, screen.density);
}

/** Stands for a picture that is missing. */
function standIn(path: string, { width, height }: Area): Painting {
  const name = path.slice(path.lastIndexOf('/') + 1);
  return { key: `missing:${name}|${width}|${height}`, width, height, artwork: { kind: 'standIn', name } };
}
