import { POP_LAYER_ZORDER, TOP_LAYER_ZORDER } from '~/config/state';
import { call, forever, sequence, to, wait } from '~/engine/actions';
import { clock, type Timer } from '~/engine/clock';
import { director } from '~/engine/director';
import { log } from '~/engine/log';
import { Node } from '~/engine/node';
import { presence } from '~/engine/presence';
import { touches } from '~/engine/touch';
import { view } from '~/engine/view';
import { PopupBaseLayer } from './PopupBaseLayer';
import type { Prefab } from './prefab';
import type { ScreenName, Screens } from './screenNames';
import type { prefabs_tips } from './tips/prefabs_tips';

export type { ScreenName };

const prefabs = new Map<string, Prefab>();

/** Makes screens known, by the names of their files. */
export function addPrefabs(modules: Record<string, { default: Prefab }>) {
  for (const [path, module] of Object.entries(modules))
    prefabs.set(path.slice(path.lastIndexOf('/') + 1, -'.prefab.ts'.length), module.default);
}
export const prefabNames = () => [...prefabs.keys()].sort();
export const prefabOf = (name: string) => prefabs.get(name);

interface OpenOptions<T> {
  order?: number;
  /** Runs on the screen before it is added to the tree, so before its `onLoad`. */
  before?(screen: T): void;
}

/** Builds a screen without adding it anywhere. */
export const buildPrefab = <N extends ScreenName>(name: N) => prefabs.get(name)?.build() as Screens[N] | undefined;

/**
 * Opens a screen by its prefab's name under a parent, the running scene's canvas without one. It has loaded when this
 * returns, and starts with the next frame: `openPrefab(…)?.init(…)` comes in time for its `start`.
 */
export function openPrefab<N extends ScreenName>(
  name: N,
  parent?: Node | null,
  options: OpenOptions<Screens[N]> = {},
): Screens[N] | undefined {
  const screen = buildPrefab(name);
  const target = parent ?? canvas();
  if (!screen || !target?.isValid) return undefined;
  // These two count from the bottom left.
  if (target === director.scene || target === director.stage) toMiddle(screen.node);
  options.before?.(screen);
  if (!screen.isValid) return undefined;
  // What stands over the whole scene is there for the player, and closes by itself only before his eyes.
  screen.node.waitsForEyes = [canvas(), director.scene, director.stage].includes(target);
  target.addChild(screen.node, options.order ?? POP_LAYER_ZORDER);
  if (name !== 'tip' && (screen.node.waitsForEyes || screen instanceof PopupBaseLayer)) {
    touches.rest();
    screen.atEnd(() => touches.rest());
  }
  return screen;
}

/** The node at the middle of the running scene, under which its screens stand. */
export const canvas = (): Node | undefined => director.scene?.getChild('Canvas');
const toMiddle = (node: Node) => node.setPosition(view.width / 2, view.height / 2);

const REWARD = 'reward';
let coming: Timer | undefined;
/** Replaces the running scene with the next frame: whoever asks for it may finish. An unknown name leaves it as it is. */
export function loadScene(name: ScreenName): boolean {
  const prefab = prefabs.get(name);
  if (!prefab) {
    log.error(`no scene "${name}"`);
    return false;
  }
  // The scene that was asked for last is the one that comes.
  coming?.cancel();
  coming = clock.after(0, () => {
    const { node } = prefab.build();
    node.name = 'Canvas';
    const root = new Node(name).setSize(view.width, view.height).setAnchor(0, 0);
    root.addChild(toMiddle(node));
    // What the player has just got stays before his eyes, and so does a word that he could not read yet.
    const isKept = ({ name, isValid }: Node) => isValid && (name === REWARD || (name === TIP && presence.isHidden));
    const kept = director.scene?.children.filter(isKept) ?? [];
    for (const node of kept) node.removeFromParent();
    director.runScene(root);
    touches.rest();
    for (const node of kept) root.addChild(node);
  });
  return true;
}

/** Whether something stands over the scene that waits for the player, be it at an order of its own; tips go by themselves. */
export const isCovered = () => [canvas(), director.scene].some((node) => node?.children.some(covers));
function covers(node: Node): boolean {
  if (!node.isValid || node.name === TIP || node === canvas()) return false;
  return node.order >= POP_LAYER_ZORDER || node.getComponent(PopupBaseLayer) !== undefined;
}

// What the player is told. All of it stands on the running scene and goes with it.

type TipCallback = (node: Node, tip: prefabs_tips) => void;

const TIP = 'showTips';
/** Characters that are read in a second: longer words stay for as long as they take. */
const READING = 8;
/** How far below the upper edge a tip ends over something open: the titles of the tallest popups begin there. */
const TIP_FOOT = 100;

/** A short text that goes by itself: in the middle of the screen, or above what is open or opens meanwhile. */
export function showTips(word: string, lastTime?: number, callback?: TipCallback, perfromCallback?: TipCallback) {
  // A server may refuse without a word.
  const tip = word || '操作失败，请稍后重试！';
  openPrefab('tip', director.scene, {
    order: TOP_LAYER_ZORDER + 1,
    before: (layer) => {
      const { node } = layer;
      layer.setString(tip);
      // All stand in one place: only the newest can be read.
      for (const older of director.scene!.children) if (older.name === TIP) older.opacity = 0;
      node.name = TIP;
      const makeWay = () => {
        const half = layer.m_capsule.node.height / 2;
        // A longer one still stays on the screen.
        if (isCovered()) node.y = view.height - Math.max(half, TIP_FOOT - half);
      };
      makeWay();
      layer.schedule(makeWay, 0.05);
      callback?.(node, layer);
      node.runAction(
        sequence(
          to(0.2, { scale: 1.5 }),
          to(0.1, { scale: 1 }),
          wait(Math.max(lastTime || 3, tip.length / READING)),
          call(() => {
            node.active = false;
            node.destroy();
            perfromCallback?.(node, layer);
          }),
        ),
      );
    },
  });
}

interface Busy {
  /** After so long it goes by itself, and `onTimeout` is called. */
  seconds?: number;
  onTimeout?(): void;
}

/** A text with moving dots that keeps all touches until its caller destroys it. */
export function showBusy(text: string, { seconds, onTimeout }: Busy = {}): Node | undefined {
  const layer = buildPrefab('tip');
  if (!layer || !director.scene) return undefined;
  let dots = 0;
  const tick = () => {
    dots = (dots % 3) + 1;
    layer.setString(text + '.'.repeat(dots));
  };
  layer.setString(text);
  layer.setTouchEnable(true);
  layer.node.runAction(forever(sequence(wait(1), call(tick))));
  const end = () => {
    layer.node.destroy();
    onTimeout?.();
  };
  if (seconds) layer.scheduleOnce(end, seconds);
  return director.scene.addChild(toMiddle(layer.node), TOP_LAYER_ZORDER);
}

let lastLoss = Number.NEGATIVE_INFINITY;
/** The same until a lost connection is back. */
export function showReconnecting(): Node | undefined {
  lastLoss = clock.now;
  return showBusy('网络重连中');
}
/** Whether the player has seen since then that the connection was lost: an answer that is missing is no news to him. */
export const hasSeenLoss = (since: number) => lastLoss >= since;

/** What a message window shows; a button is there when it has a text. */
export interface NormalWindowData {
  /** May be marked up: `<color=#ffd23e>…</color>`, `<br/>`. */
  contentText?: string;
  titleText?: string;
  /** A text, or the path of a picture. */
  rightBtnText?: string;
  /** A result of 1000, here and below, keeps the window open. */
  rightBtnCallBack?: () => unknown;
  leftBtnText?: string;
  /** Also runs when the window is closed at its cross. */
  leftBtnCallBack?: () => unknown;
  hideCloseBtn?: boolean;
}

export function showPopNormalWindow(data: NormalWindowData): Node | undefined {
  const options = { order: TOP_LAYER_ZORDER, before: (layer: Screens['popNormalWindow']) => layer.init(data) };
  return openPrefab('popNormalWindow', director.scene, options)?.node;
}

/** One kind of goods that the player got; 6666 stands for a skin, 9999 for activity points. */
export interface RewardGoodsEntry {
  goodsID: number | string;
  /** -1 is a skin for good. */
  goodsCount: number | string;
  /** A picture of its own: the entry is then shown as it stands, not looked up in the goods table. */
  spIcon?: string;
  /** In place of name and count. */
  desp?: string;
  goodsName?: string;
}

/** The popup that shows what the player got. `onEnd` is called once, when it is gone or could not be shown. */
export function showRewardLayer(list: RewardGoodsEntry[], onEnd = () => {}) {
  const layer = openPrefab('getRewardLayer', director.scene, {
    order: TOP_LAYER_ZORDER,
    before: (layer) => {
      layer.node.name = REWARD;
      layer.setData(list);
      layer.callback = onEnd;
    },
  });
  if (!layer) onEnd();
}
