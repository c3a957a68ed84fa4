import { call, follow, sequence } from '~/engine/actions';
import { Component } from '~/engine/component';
import { log } from '~/engine/log';
import { between, random } from '../tool/random';
import { bezier_curve, type CurvePoint } from './bezier_curve';

/** Pixels between the cells of a reel. */
const GAP = 5;
const SAMPLES = 100;
/** The way back after an overshoot takes at least these seconds. */
const REBOUND = 0.2;

/**
 * A reel: its node's children are the cells, in their order, and the one on the middle line is the result. A cell may
 * have a child "checked", its highlight.
 */
export class SlotPanel extends Component {
  /** The direction in which the cells move: up (上) or down (下). */
  move_dire_e: '上' | '下' = '下';
  /** In pixels per second. */
  max_speed_n = 50;
  /** Full turns before the target, and how many random ones are added at most. */
  turn_lap_n = 10;
  turn_lap_random_n = 0;
  /** The largest overshoot, in pixels. */
  inertia_n = 50;
  /** The speed over time, as control points of a curve: shares of the whole time and of the highest speed. */
  scroll_action_os: CurvePoint[] = [
    [0, 0],
    [0.44, 0.8925],
    [0.375, 0.25],
    [0.75, 0.75],
    [1, 0.05],
  ];
  /** The way back from the overshoot to the target, as a curve as well. */
  rebound_action_os: CurvePoint[] = [
    [0, -0.05],
    [0.5, -0.02],
    [1, 0],
  ];
  /** Called once a spin: at the end of the overshoot, and when the reel has come to rest. */
  scorll_finish_cb_os: (() => void)[] = [];
  rebound_finish_cb_os: (() => void)[] = [];
  /** Called for each cell that passes the middle line. */
  scroll_grid_cb_os: (() => void)[] = [];

  /** Shows a cell on the middle line at once. */
  showIndex(index: number, bHighLight = false) {
    if (bHighLight) this.showHighLightIndex(index);
    else this.resetUI();
    this.node.stopActionByTag('spin');
    this.place(index);
  }

  /** Switches all highlights off. */
  resetUI() {
    for (const cell of this.cells) {
      const mark = cell.getChild('checked');
      if (mark) mark.active = false;
    }
  }

  showHighLightIndex(index: number) {
    this.resetUI();
    const mark = this.cells[index]?.getChild('checked');
    if (mark) mark.active = true;
    else log.error(`reel "${this.node.name}" has no cell ${index} to highlight`);
  }

  /** Spins and comes to rest with a cell on the middle line. */
  startScroll(index: number) {
    const { node, lap } = this;
    const target = this._comp_move_dist(index) + lap * (this.turn_lap_n + between(0, this.turn_lap_random_n));
    const overshoot = random() * this.inertia_n;
    const run = target + overshoot;
    const { mean, covered } = journey(this.scroll_action_os);
    const rebound = this.rebound_action_os;
    const places = this.cells.map((cell) => cell.y);
    let passed = 0;
    const move = (distance: number) => {
      for (const [i, cell] of this.cells.entries())
        cell.y = wrap(places[i]! + (this.move_dire_e === '上' ? distance : -distance), lap);
    };
    const roll = (share: number) => {
      move(run * share);
      for (const cells = Math.floor((run * share * places.length) / lap); passed < cells; passed++)
        this.callAll(this.scroll_grid_cb_os);
    };
    node.stopActionByTag('spin');
    node.runAction(
      sequence(
        follow(run / (this.max_speed_n * mean), (progress) => roll(covered(progress))),
        call(() => this.callAll(this.scorll_finish_cb_os)),
        follow(overshoot && Math.max(REBOUND, (2 * overshoot) / this.max_speed_n), (progress) =>
          move(target + (overshoot * bezier_curve(rebound, progress)[1]) / rebound[0]![1]),
        ),
        call(() => {
          this.place(index);
          this.callAll(this.rebound_finish_cb_os);
        }),
      ),
      'spin',
    );
  }

  /** How far the cells must run to bring one of them to the middle line. */
  _comp_move_dist(index: number): number {
    const { lap } = this;
    const y = this.cells[index]?.y ?? 0;
    return ((this.move_dire_e === '上' ? -y : y) + lap) % lap;
  }

  /** Puts the chosen cell on the middle line, the next ones above it, and the second half of the ring below. */
  private place(index: number) {
    const { cells, lap } = this;
    for (const [i, cell] of cells.entries()) {
      const steps = (i + cells.length - index) % cells.length;
      cell.y = steps * (cell.height + GAP) - (steps >= cells.length / 2 ? lap : 0);
    }
  }
  private get cells() {
    return this.node.children;
  }
  /** The length of one lap. */
  private get lap() {
    return this.cells.reduce((sum, cell) => sum + cell.height + GAP, 0);
  }
  private callAll(listeners: (() => void)[]) {
    for (const listener of listeners) listener();
  }
}

/** A cell that leaves at one end comes back at the other. */
const wrap = (y: number, lap: number) => ((((y + lap / 2) % lap) + lap) % lap) - lap / 2;

/**
 * Takes a curve of speed over time. Returns the mean speed, and a function for the share of the way covered at a share
 * of the time.
 */
function journey(curve: readonly CurvePoint[]) {
  const points = Array.from({ length: SAMPLES + 1 }, (_, step) => bezier_curve(curve, step / SAMPLES));
  const ways = [0];
  for (let i = 1; i < points.length; i++) {
    const [fromTime, fromSpeed] = points[i - 1]!;
    const [time, speed] = points[i]!;
    ways.push(ways[i - 1]! + ((time - fromTime) * (speed + fromSpeed)) / 2);
  }
  const mean = ways.at(-1)!;
  const covered = (time: number) => {
    const next = points.findIndex(([at]) => at >= time);
    if (next <= 0) return next < 0 ? 1 : 0;
    const [from] = points[next - 1]!;
    const part = (time - from) / (points[next]![0] - from || 1);
    return (ways[next - 1]! + (ways[next]! - ways[next - 1]!) * part) / mean;
  };
  return { mean, covered };
}
