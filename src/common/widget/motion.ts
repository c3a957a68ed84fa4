import type { Ease } from '~/engine/actions';
import { clamp } from '~/engine/clamp';
import { clock } from '~/engine/clock';
import { Node } from '~/engine/node';
import type { TextStyle } from '~/engine/text';
import { Label } from '~/engine/widgets/label';
import type { AnimationSpec, Clip, Parts } from '~/engine/widgets/skeleton';
import { Sprite, type SpriteOptions } from '~/engine/widgets/sprite';
import { scattered } from '../tool/random';
import { label, node, type Place, sprite } from './kit';
import { rays as turningRays } from './rays';

/**
 * Animations as tables. An animation consists of pieces, and each of its clips lists the moves of these pieces. A move
 * is a function that says, for a time of the clip, how a piece differs from its rest pose. Several moves of one piece
 * add up. Pieces that a clip doesn't name are hidden while it plays.
 */

/** How a piece differs from its rest pose. The angle is counter-clockwise, scales and opacity are factors. */
interface Pose {
  x: number;
  y: number;
  scaleX: number;
  scaleY: number;
  angle: number;
  opacity: number;
}
export type Move = (pose: Pose, time: number, piece: Node) => void;
type Moves = Record<string, Move | Move[]>;

// Moves

export const still: Move = () => {};

type Key = Partial<Pose> & { scale?: number };
/** Moves from pose to pose at the given times. Values that a key leaves out stay as they were. */
export function keys(...frames: [time: number, key: Key, ease?: Ease][]): Move {
  let last: Pose = { x: 0, y: 0, scaleX: 1, scaleY: 1, angle: 0, opacity: 1 };
  const poses = frames.map(([, { scale, ...key }]) => {
    last = { ...last, ...(scale !== undefined && { scaleX: scale, scaleY: scale }), ...key };
    return last;
  });
  return (pose, time) => {
    let next = 0;
    while (next < frames.length && frames[next]![0] <= time) next++;
    const from = poses[Math.max(0, next - 1)]!;
    const to = poses[Math.min(next, poses.length - 1)]!;
    let share = 0;
    if (from !== to) {
      const start = frames[next - 1]![0];
      const [end, , ease] = frames[next]!;
      share = (time - start) / (end - start);
      if (ease) share = ease(share);
    }
    pose.x += from.x + (to.x - from.x) * share;
    pose.y += from.y + (to.y - from.y) * share;
    pose.scaleX *= from.scaleX + (to.scaleX - from.scaleX) * share;
    pose.scaleY *= from.scaleY + (to.scaleY - from.scaleY) * share;
    pose.angle += from.angle + (to.angle - from.angle) * share;
    pose.opacity *= from.opacity + (to.opacity - from.opacity) * share;
  };
}

export const pop = (at = 0): Move => keys([at, { scale: 0 }], [at + 0.2, { scale: 1.15 }], [at + 0.3, { scale: 1 }]);
export const out = (at: number): Move => keys([at, { scale: 1 }], [at + 0.2, { scale: 0 }]);
export const fade = (from: number, to: number): Move => keys([from, { opacity: 1 }], [to, { opacity: 0 }]);
export const appear = (from: number, to: number): Move => keys([from, { opacity: 0 }], [to, { opacity: 1 }]);

/**
 * Turns clockwise, once in `seconds`. It follows the clock, not the clip, so that it doesn't jump when the clip starts
 * again.
 */
export const spin =
  (seconds: number): Move =>
  (pose) => {
    pose.angle -= (360 * (clock.now % seconds)) / seconds;
  };

/** Grows to `size` and shrinks back within `round` seconds; endless without `times`. */
export const beat =
  (size: number, round: number, at = 0, times = Number.POSITIVE_INFINITY): Move =>
  (pose, time) => {
    const rounds = (time - at) / round;
    if (rounds < 0 || rounds > times) return;
    const scale = 1 + (size - 1) * Math.sin(Math.PI * rounds) ** 2;
    pose.scaleX *= scale;
    pose.scaleY *= scale;
  };

/** Fades to the opacity `low` and back, again and again. */
export const glow =
  (low: number, round: number): Move =>
  (pose, time) => {
    pose.opacity *= low + (1 - low) * Math.cos((Math.PI * time) / round) ** 2;
  };

/** Swings to both sides by these amounts, once in `round` seconds. */
export const sway =
  (round: number, { x = 0, y = 0, angle = 0 }: Partial<Pose>): Move =>
  (pose, time) => {
    const swing = Math.sin((2 * Math.PI * time) / round);
    pose.x += x * swing;
    pose.y += y * swing;
    pose.angle += angle * swing;
  };

/** The same for a limited time. */
export const shake = (from: number, seconds: number, times: number, amount: Partial<Pose>): Move => {
  const swing = sway(seconds / times, amount);
  return (pose, time, piece) => {
    if (time >= from && time < from + seconds) swing(pose, time - from, piece);
  };
};

/**
 * Moves each picture of a `swarm`. `turn` is its place in the swarm, `luck` a random number that it keeps; both are 0
 * to 1.
 */
export const each =
  (move: (one: Node, time: number, turn: number, luck: number) => void): Move =>
  (_, time, piece) => {
    const { children } = piece;
    for (let i = 0; i < children.length; i++) move(children[i]!, time, i / children.length, scattered(i));
  };

/** The pictures fly from the middle in all directions, turning and slowing down. */
export const flyOut = (distance: number, seconds: number, at = 0) =>
  each((one, time, turn, luck) => {
    const passed = clamp((time - at) / seconds, 0, 1);
    const way = distance * (0.75 + 0.25 * luck) * (1 - (1 - passed) ** 2);
    const angle = turn * 2 * Math.PI + 0.3 * luck;
    one.setPosition(way * Math.cos(angle), way * Math.sin(angle));
    one.angle = (luck - 0.5) * 540 * passed;
    one.opacity = passed > 0 ? 255 : 0;
  });

/** The pictures fly up as from a fountain, and fall. */
export const fountain = (from = -200, at = 0) =>
  each((one, time, turn, luck) => {
    const passed = time - at - turn * 0.25;
    const angle = ((luck * 80 - 40) * Math.PI) / 180;
    const speed = 900 + 600 * ((luck * 7) % 1);
    one.setPosition(speed * Math.sin(angle) * passed, from + speed * Math.cos(angle) * passed - 900 * passed ** 2);
    one.angle = (luck - 0.5) * 1400 * passed;
    one.opacity = passed > 0 ? 255 : 0;
  });

/** The pictures fall from one height to another, one after the other. */
export const drop = (from: number, to: number, seconds: number) =>
  each((one, time, turn, luck) => {
    const passed = (time / seconds + turn) % 1;
    one.setPosition((luck - 0.5) * 180, from + (to - from) * passed ** 2);
    one.opacity = 255 * Math.min(1, 4 - 4 * passed);
  });

// Pieces

/** Builds a piece. If it returns two nodes, these are the piece and its mirrored twin. */
export type Piece = () => Node | [Node, Node];

/** One picture. */
export const single =
  (path: string, x = 0, y = 0, place: Place = {}, options?: SpriteOptions): Piece =>
  () =>
    sprite(path, { x, y, ...place }, options).node;

/** The picture on the right, and its mirror image on the left. */
export const twins =
  (path: string, x: number, y = 0, place: Place = {}): Piece =>
  () => {
    const [right, left] = [sprite(path, { x, y, ...place }).node, sprite(path, { x: -x, y, ...place }).node];
    left.scaleX *= -1;
    return [right, left];
  };

/** A text, which `setWords` can change. */
export const words =
  (text: string, style: TextStyle, x = 0, y = 0): Piece =>
  () =>
    label(text, style, { x, y }).node;

/** Pieces that move as one. */
export const group =
  (place: Place, ...pieces: Piece[]): Piece =>
  () =>
    node(place, ...pieces.flatMap((piece) => piece()));

/** Many small pictures, made from the given paths in turn. */
export const swarm =
  (count: number, paths: string | string[], place: Place = {}): Piece =>
  () => {
    const drawn = [paths].flat();
    return node({}, ...Array.from({ length: count }, (_, i) => sprite(drawn[i % drawn.length]!, place)));
  };

/** Inside a group, since a clip sets the angle of its pieces, and the rays turn by themselves. */
export const rays = (radius?: number): Piece => group({}, () => turningRays(radius));

/** An empty place of this width, which `showPicture` fills. */
export const frame =
  (width: number, x = 0, y = 0): Piece =>
  () =>
    node({ x, y, width }, sprite(''));

/** Changes the picture in a `frame`. */
export function showPicture(piece: Node | undefined, path: string) {
  const inside = piece?.children[0];
  const shown = inside?.getComponent(Sprite);
  if (!piece || !inside || !shown) return;
  shown.path = path;
  inside.scale = piece.width / (inside.width || piece.width);
}

/** Changes the text of `words`. */
export function setWords(piece: Node | undefined, text: string | number, style?: TextStyle) {
  const shown = piece?.getComponent(Label);
  if (!shown) return;
  if (style) shown.style = style;
  shown.text = text;
}

// Clips

interface Moving {
  part: Node;
  moves: Move[];
  rest: Pose;
}

/** Reused for each part, so that no objects are created while an animation plays. */
const pose: Pose = { x: 0, y: 0, scaleX: 1, scaleY: 1, angle: 0, opacity: 1 };

function show({ part, moves, rest }: Moving, time: number) {
  pose.x = pose.y = pose.angle = 0;
  pose.scaleX = pose.scaleY = pose.opacity = 1;
  for (const move of moves) move(pose, time, part);
  // A mirrored piece mirrors its moves.
  const side = Math.sign(rest.scaleX);
  part.x = rest.x + side * pose.x;
  part.y = rest.y + pose.y;
  part.scaleX = rest.scaleX * pose.scaleX;
  part.scaleY = rest.scaleY * pose.scaleY;
  part.angle = rest.angle + side * pose.angle;
  part.opacity = rest.opacity * pose.opacity;
  part.active = true;
}

/** A twin's name ends with this. */
const TWIN = "'";
/** Moves under this name move an animation of several pieces as a whole. */
const ALL = 'all';

export function clip(length: number, moves: Moves, events?: Clip['events']): Clip {
  const table = new Map(Object.entries(moves).map(([name, move]) => [name, [move].flat()]));
  const hold = (parts: Parts) => {
    const moving: Moving[] = [];
    const hidden: Node[] = [];
    for (const [name, part] of Object.entries(parts)) {
      const own = table.get(name.endsWith(TWIN) ? name.slice(0, -1) : name);
      const { x, y, scaleX, scaleY, angle, opacity } = part;
      if (own) moving.push({ part, moves: own, rest: { x, y, scaleX, scaleY, angle, opacity } });
      else if (name !== ALL) hidden.push(part);
    }
    return (time: number) => {
      for (const part of hidden) part.active = false;
      for (const one of moving) show(one, time);
    };
  };
  return { length, hold, events };
}

/** An animation of pieces, back to front, and its clips by name. */
export function animation(
  pieces: Record<string, Piece>,
  clips: Record<string, Clip>,
  size?: [width: number, height: number],
): AnimationSpec {
  return {
    clips,
    size,
    build(rig) {
      const parts: Parts = {};
      const holder = Object.keys(pieces).length > 1 ? rig.addChild(new Node(ALL)) : rig;
      for (const [name, piece] of Object.entries(pieces)) {
        const [one, twin] = [piece()].flat();
        parts[name] = holder.addChild(one!);
        if (twin) parts[name + TWIN] = holder.addChild(twin);
      }
      if (holder !== rig) parts[ALL] = holder;
      return parts;
    },
  };
}
