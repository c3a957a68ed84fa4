import { POP_LAYER_ZORDER, TOP_LAYER_ZORDER } from '~/config/state';
import { call, forever, sequence, to, wait } from '~/engine/actions';
import type { Component } from '~/engine/component';
import { director } from '~/engine/director';
import { log } from '~/engine/log';
import { Node } from '~/engine/node';
import { view } from '~/engine/view';
import { loadPictures } from '../widget/assets';
import type { Prefab } from './prefab';
import type { Prefabs } from './prefabs';
import type { prefabs_tips } from './tips/prefabs_tips';

const modules = import.meta.glob<{ default: Prefab }>('/src/**/*.prefab.ts');
const loaders = new Map(
  Object.entries(modules).map(([path, load]) => [path.slice(path.lastIndexOf('/') + 1, -'.prefab.ts'.length), load]),
);
const loaded = new Map<string, Prefab>();

export type ScreenName = keyof Prefabs | (string & {});
type Screen<N> = N extends keyof Prefabs ? Prefabs[N] : Component;

interface OpenOptions<T> {
  order?: number;
  /** Runs on the screen before it is added to the tree, so before its `onLoad`. */
  before?(screen: T): void;
  /** Runs right behind the add, before its `start`. */
  after?(screen: T): void;
}

const hasPrefab = (name: string) => loaders.has(name);
export const prefabNames = () => [...loaders.keys()].sort();

/** Loads a screen's module, so that the next opening happens inside its call. */
export async function preloadPrefab(name: string): Promise<Prefab | undefined> {
  const known = loaded.get(name);
  const load = loaders.get(name);
  if (known || !load) return known;
  const { default: prefab } = await load();
  loaded.set(name, prefab);
  return prefab;
}

/** Builds a screen that is loaded, without adding it anywhere. */
export function buildPrefab<N extends ScreenName>(name: N): Screen<N> | undefined {
  return loaded.get(name)?.build() as Screen<N> | undefined;
}

/**
 * Opens a screen by its prefab's name under a parent, the running scene's canvas without one. Once the module is
 * loaded, all of it happens inside this call. What does not exist yet is told to the player.
 */
export function openPrefab<N extends ScreenName>(name: N, parent?: Node | null, options: OpenOptions<Screen<N>> = {}) {
  if (!hasPrefab(name)) {
    showTips('敬请期待');
    return;
  }
  const { scene, stage } = director;
  const target = parent ?? canvas();
  const open = () => {
    // The player may have gone elsewhere while the module was loading.
    if (!target?.isValid || director.scene !== scene) return;
    const screen = buildPrefab(name)!;
    // These two count from the bottom left.
    if (target === scene || target === stage) toMiddle(screen.node);
    options.before?.(screen);
    if (!screen.isValid) return;
    target.addChild(screen.node, options.order ?? POP_LAYER_ZORDER);
    options.after?.(screen);
  };
  if (loaded.has(name)) open();
  else
    preloadPrefab(name).then(open, (error) => {
      log.error(`载入预制资源失败, 原因:${name}`, error);
    });
}

/** The same for what nobody asked for: a screen that does not exist yet is passed over in silence. Gives whether it does. */
export function openUnasked<N extends ScreenName>(name: N, parent?: Node | null, options?: OpenOptions<Screen<N>>) {
  const isThere = hasPrefab(name);
  if (isThere) openPrefab(name, parent, options);
  return isThere;
}

/** The node at the middle of the running scene, under which its screens stand. */
export const canvas = (): Node | undefined => director.scene?.getChild('Canvas');
const toMiddle = (node: Node) => node.setPosition(view.width / 2, view.height / 2);

let wanted = 0;
/** Replaces the running scene. An unknown name leaves it as it is. */
export async function loadScene(name: string): Promise<boolean> {
  const turn = ++wanted;
  const prefab = await preloadPrefab(name).catch((error: unknown) =>
    log.error(`scene "${name}" can't be loaded:`, error),
  );
  if (!hasPrefab(name)) log.error(`no scene "${name}"`);
  if (!prefab) return false;
  const { node } = prefab.build();
  node.name = 'Canvas';
  await loadPictures(node);
  // The scene that was asked for last is the one that comes.
  if (turn !== wanted) {
    node.destroy();
    return false;
  }
  const root = new Node(name).setSize(view.width, view.height).setAnchor(0, 0);
  root.addChild(toMiddle(node));
  director.runScene(root);
  return true;
}

// What the player is told. All of it stands on the running scene and goes with it.

type TipCallback = (node: Node, tip: prefabs_tips) => void;

/** A short text in the middle of the screen that goes by itself. */
export function showTips(tip: string, lastTime?: number, callback?: TipCallback, perfromCallback?: TipCallback) {
  openPrefab('tip', director.scene, {
    order: TOP_LAYER_ZORDER + 1,
    before: (layer) => {
      const { node } = layer;
      layer.setString(tip);
      // All stand in one place: only the newest can be read.
      for (const older of director.scene!.children) if (older.name === 'showTips') older.opacity = 0;
      node.name = 'showTips';
      callback?.(node, layer);
      node.runAction(
        sequence(
          to(0.2, { scale: 1.5 }),
          to(0.1, { scale: 1 }),
          wait(lastTime || 3),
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

/** A text with moving dots that keeps all touches until its caller destroys it. */
export function showNetworkState(text: string): Node | undefined {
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
  return director.scene.addChild(toMiddle(layer.node), TOP_LAYER_ZORDER);
}

/** What a message window shows; a button is there when it has a text. */
export interface NormalWindowData {
  /** May be marked up: `<color=#ffd23e>…</color>`, `<br/>`. */
  contentText?: string;
  titleText?: string;
  /** A text, or the path of a picture. */
  rightBtnText?: string;
  /** A result of 1000 keeps the window open. */
  rightBtnCallBack?: () => unknown;
  leftBtnText?: string;
  /** Also runs when the window is closed at its cross. */
  leftBtnCallBack?: () => void;
  hideCloseBtn?: boolean;
}

export function showPopNormalWindow(data: NormalWindowData) {
  openPrefab('popNormalWindow', director.scene, { order: TOP_LAYER_ZORDER, before: (layer) => layer.init(data) });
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

/** The popup that shows what the player got. */
export function showRewardLayer(list: RewardGoodsEntry[], callback?: (layer: Prefabs['getRewardLayer']) => void) {
  openPrefab('getRewardLayer', director.scene, {
    order: TOP_LAYER_ZORDER,
    before: (layer) => {
      layer.setData(list);
      callback?.(layer);
    },
  });
}
