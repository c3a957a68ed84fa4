import { POP_LAYER_ZORDER, TOP_LAYER_ZORDER } from '~/config/state';
import { call, forever, sequence, to, wait } from '~/engine/actions';
import { clock, type Timer } from '~/engine/clock';
import { director } from '~/engine/director';
import { log } from '~/engine/log';
import { Node } from '~/engine/node';
import { presence } from '~/engine/presence';
import { touches } from '~/engine/touch';
import { fitView, view } from '~/engine/view';
import { PopupBaseLayer } from './PopupBaseLayer';
import type { Prefab } from './prefab';
import type { ScreenName, Screens } from './screenNames';
import type { prefabs_tips } from './tips/prefabs_tips';

export type { ScreenName };

const prefabs = new Map<string, Prefab>();

/** Registers screens by the names of their files. */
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
 * Opens a screen by its prefab's name, under a parent or on the running scene's canvas. Its `onLoad` has run when this
 * returns; its `start` follows in the next frame, after `openPrefab(…)?.init(…)`.
 */
export function openPrefab<N extends ScreenName>(
  name: N,
  parent?: Node | null,
  options: OpenOptions<Screens[N]> = {},
): Screens[N] | undefined {
  const screen = buildPrefab(name);
  const target = parent ?? canvas();
  if (!screen || !target?.isValid) return undefined;
  // The origin of these two is at the bottom left.
  if (target === director.scene || target === director.stage) toMiddle(screen.node);
  options.before?.(screen);
  if (!screen.isValid) return undefined;
  // A screen over the whole scene is meant to be read, so it never closes by itself while the game is hidden.
  screen.node.pausesWhileHidden = [canvas(), director.scene, director.stage].includes(target);
  target.addChild(screen.node, options.order ?? POP_LAYER_ZORDER);
  if (name !== 'tip' && (screen.node.pausesWhileHidden || screen instanceof PopupBaseLayer)) {
    touches.pause();
    screen.atEnd(() => touches.pause());
  }
  return screen;
}

/** The node in the middle of the running scene. Screens are opened on it. */
export const canvas = (): Node | undefined => director.scene?.getChild('Canvas');
const toMiddle = (node: Node) => node.setPosition(view.width / 2, view.height / 2);

const REWARD = 'reward';
let coming: Timer | undefined;
/** Replaces the running scene in the next frame, so that the caller can finish. An unknown name changes nothing. */
export function loadScene(name: ScreenName): boolean {
  const prefab = prefabs.get(name);
  if (!prefab) {
    log.error(`no scene "${name}"`);
    return false;
  }
  // If several scenes are requested, the last one counts.
  coming?.cancel();
  coming = clock.after(0, () => {
    fitView();
    const { node } = prefab.build();
    node.name = 'Canvas';
    const root = new Node(name).setSize(view.width, view.height).setAnchor(0, 0);
    root.addChild(toMiddle(node));
    // The reward popup stays open until the player signs out, and so does a tip that came while the game was hidden.
    const keptNames = [name !== 'login' && REWARD, presence.isHidden && TIP];
    const kept = director.scene?.children.filter((child) => child.isValid && keptNames.includes(child.name)) ?? [];
    for (const node of kept) node.removeFromParent();
    director.runScene(root);
    touches.pause();
    // The new scene may be higher.
    for (const node of kept) root.addChild(toMiddle(node));
  });
  return true;
}

/** Whether a popup covers the scene. Tips don't count, since they disappear by themselves. */
export const isCovered = () => [canvas(), director.scene].some((node) => node?.children.some(covers));
function covers(node: Node): boolean {
  if (!node.isValid || !node.active || node.name === TIP || node === canvas()) return false;
  return node.order >= POP_LAYER_ZORDER || node.getComponent(PopupBaseLayer) !== undefined;
}

// Messages to the player. They stand on the running scene and are removed with it.

type TipCallback = (node: Node, tip: prefabs_tips) => void;

const TIP = 'showTips';
/** Characters that a player reads in a second: longer tips stay longer. */
const READING = 8;
/**
 * Over an open popup, a tip ends this many pixels below the upper edge, where the titles of the tallest popups begin.
 */
const TIP_FOOT = 100;

/** Tips for more seconds than this show again when a newer one has gone. Others would repeat old news. */
const LASTING = 10;
const lasting = new WeakSet<Node>();

const tips = () => director.scene?.children.filter(({ name, isValid }) => name === TIP && isValid) ?? [];

/** Shows a short text that disappears by itself, in the middle of the screen, or at the top while a popup is open. */
export function showTips(word: string, lastTime?: number, callback?: TipCallback, perfromCallback?: TipCallback) {
  // A server may refuse without a text, or with a number.
  const tip = String(word || '操作失败，请稍后重试！');
  openPrefab('tip', director.scene, {
    order: TOP_LAYER_ZORDER + 1,
    before: (layer) => {
      const { node } = layer;
      layer.setString(tip);
      // All tips stand in the same place, so only the newest is shown.
      for (const older of tips()) older.opacity = 0;
      node.name = TIP;
      if (lastTime && lastTime > LASTING) lasting.add(node);
      layer.atEnd(() => {
        const newest = tips().at(-1);
        if (newest && lasting.has(newest)) newest.opacity = 255;
      });
      const makeWay = () => {
        const half = layer.m_capsule.node.height / 2;
        // A tip of several lines must not leave the screen.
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
  /** After these seconds it closes by itself and calls `onTimeout`. */
  seconds?: number;
  onTimeout?(): void;
}

/** Shows a text with moving dots and keeps all touches, until the caller destroys it. */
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
/** The same for a lost connection. */
export function showReconnecting(): Node | undefined {
  lastLoss = clock.now;
  return showBusy('网络重连中');
}
/**
 * Whether the player has seen since then that the connection was lost. He then needs no message about a missing answer.
 */
export const hasSeenLoss = (since: number) => lastLoss >= since;

/** The contents of a message window. A button is shown if it has a text. */
export interface NormalWindowData {
  /** May be marked up: `<color=#ffd23e>…</color>`, `<br/>`. */
  contentText?: string;
  titleText?: string;
  /** A text, or the path of a picture. */
  rightBtnText?: string;
  /** The window stays open if this, or the other callback, returns 1000. */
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
  /** For a skin, -1 means for ever. */
  goodsCount: number | string;
  /** A picture of its own. The entry is then shown as it is, without a look into the goods table. */
  spIcon?: string;
  /** A text that replaces name and count. */
  desp?: string;
  goodsName?: string;
}

/**
 * The popup that shows what the player got. Only `RewardDesk` opens it, so that each win is shown once. `onEnd` is called
 * once: when the popup has closed, or if it can't be opened.
 */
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
