import { CONTENT } from '../node';
import { isRemote, pictureOf } from '../resources';
import type { Sprite } from '../widgets/sprite';
import { paintingOf } from './images';
import { empty } from './paint';
import { type Area, type Painting, Quad } from './quad';
import { FONT } from './writing';

const STEPS = 50;

/** Draws a picture over its node's rectangle. The old one stays until the new one is there. */
export class Picture extends Quad<Sprite> {
  refresh(area: Area) {
    const { node, path, grey, additive } = this.component;
    if (!path) return this.hide();
    this.sprite.blendMode = additive ? 'add' : 'inherit';
    const isKnown = isRemote(path) || pictureOf(path);
    const painting = isKnown ? paintingOf(path, () => node.changed(CONTENT)) : standIn(path, area);
    if (!painting) return;
    const { key, width, height, paint } = painting;
    // From the bottom up, only a share of it shows, in steps that a bar on its way can reuse.
    const share = Math.ceil(this.component.share * STEPS) / STEPS;
    const cut = height * (1 - share);
    const shown = { ...area, top: area.top + area.height * (1 - share), height: area.height * share };
    this.show(shown, {
      key: `${key}|${grey}|${share}`,
      width,
      height: height - cut,
      paint(context) {
        context.translate(0, -cut);
        paint(context);
        if (grey) fade(context, width, height);
      },
    });
  }
}

/** Takes the colours out of what was painted. */
function fade(context: CanvasRenderingContext2D, width: number, height: number) {
  const { canvas } = context;
  const shape = document.createElement('canvas');
  shape.width = canvas.width;
  shape.height = canvas.height;
  shape.getContext('2d')!.drawImage(canvas, 0, 0);
  context.globalCompositeOperation = 'saturation';
  context.fillStyle = '#808080';
  context.fillRect(0, 0, width, height);
  // The grey has also filled what was clear.
  context.globalCompositeOperation = 'destination-in';
  context.setTransform(1, 0, 0, 1, 0, 0);
  context.drawImage(shape, 0, 0);
  empty(shape);
}

/** Shows whoever draws the pictures that one is missing, and which. */
function standIn(path: string, { width, height }: Area): Painting {
  const name = path.slice(path.lastIndexOf('/') + 1);
  return {
    key: `missing:${name}|${width}|${height}`,
    width,
    height,
    paint(context) {
      context.fillStyle = '#8c9cff55';
      context.strokeStyle = '#ffffff';
      context.setLineDash([8, 6]);
      context.fillRect(0, 0, width, height);
      context.strokeRect(1, 1, width - 2, height - 2);
      context.font = `${Math.min(28, (1.6 * width) / name.length)}px ${FONT}`;
      context.fillStyle = '#ffffff';
      context.textAlign = 'center';
      context.fillText(name, width / 2, height / 2 + 8, width);
    },
  };
}
