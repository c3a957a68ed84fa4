import { images, pictures } from 'virtual:resources';
import '~/engine/older';
import { by } from '~/engine/actions';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { ports } from '~/engine/ports';
import { presence } from '~/engine/presence';
import { startPage } from '~/engine/render/page';
import { view } from '~/engine/view';
import { Button } from '~/engine/widgets/button';
import { Drawing } from '~/engine/widgets/drawing';
import { EditBox } from '~/engine/widgets/editBox';
import { Label } from '~/engine/widgets/label';
import { Sprite } from '~/engine/widgets/sprite';

/** The events so far, for the test to read. */
export const events: string[] = [];

function square(color: string, x: number, y: number, size: number, parent: Node) {
  const node = new Node(color).setSize(size, size).setPosition(x, y);
  node.addComponent(new Drawing([{ kind: 'roundRect', x: 0, y: 0, w: size, h: size, r: 0, fill: color }]));
  return parent.addChild(node);
}

const scene = new Node('scene').setSize(view.width, view.height).setAnchor(0, 0);
/** Whether a finger or the mouse button is down on the ground. */
const ground = { isHeld: false };
const hold = (isHeld: boolean) => () => Object.assign(ground, { isHeld });
square('#ffffff', 540, 960, 1920, scene).touchListeners.push({
  start: hold(true),
  end: hold(false),
  cancel: hold(false),
});

// Off until a test shows it: it is too large to be painted within one frame.
const disc = scene.addChild(new Node('disc').setSize(900, 900).setPosition(540, 960));
disc.addComponent(new Drawing([{ kind: 'circle', x: 450, y: 450, r: 450, fill: '#00ffff' }]));
disc.runAction(by(60, { angle: 360 }));
disc.active = false;

square('#ff0000', 100, 100, 200, scene);
square('#00ff00', 980, 1820, 200, scene).addComponent(new Button(() => events.push('click')));

// The clip hides the lower half of the blue square. An inactive node is not drawn.
const clip = scene.addChild(new Node('clip').setSize(400, 200).setPosition(540, 1060));
clip.clips = true;
square('#0000ff', 0, -100, 400, clip);
square('#ff00ff', 540, 600, 200, scene).active = false;
square('#000000', 540, 400, 200, scene).opacity = 128;

// More pictures than are uploaded at once after the graphics context was lost.
for (let at = 0; at < 24; at++)
  square(`#00${at % 2 ? 'ff' : '00'}${(231 + at).toString(16)}`, 30 + 44 * at, 1300, 40, scene);

function field(y: number, options: Partial<EditBox>) {
  const node = scene.addChild(new Node('field').setSize(600, 100).setPosition(540, y));
  const onChange = (text: string) => events.push(text);
  return node.addComponent(Object.assign(new EditBox(), { onChange, onEnd: () => events.push('end'), ...options }));
}
const letter = field(1650, { isMultiline: true });
field(1500, { onEnter: () => letter.begin() });
field(1850, { maxLength: 3, onEnter: () => events.push('enter') });

const plate = scene.addChild(new Node('plate').setPosition(540, 700)).addComponent(new Drawing());
const writing = scene.addChild(new Node('writing').setPosition(540, 1750)).addComponent(new Label('', { size: 300 }));

/** Shows pictures from the web side by side, each instead of a placeholder. */
function showRemote(addresses: string[]) {
  for (const [at, address] of addresses.entries()) {
    const sprite = new Sprite('placeholder', { stretch: true });
    sprite.address = address;
    scene.addChild(new Node('remote').setSize(100, 100).setPosition(100 + 120 * at, 800)).addComponent(sprite);
  }
}

/** Shows a PNG file as if it were in the resource folder. */
function showFile(address: string) {
  Object.assign(pictures, { file: [100, 100] });
  Object.assign(images, { file: address });
  scene.addChild(new Node('file').setPosition(100, 600)).addComponent(new Sprite('file.png'));
}

director.runScene(scene);
await startPage(document.getElementById('game')!);
Object.assign(globalThis, { clock, disc, ground, events, plate, ports, presence, showFile, showRemote, writing });
