import { Component } from '../component';
import { CONTENT } from '../node';

/** A colour (#rrggbb or #rrggbbaa), or colours from the top of the shape to its bottom. */
export type Paint = string | { stops: [offset: number, color: string][]; radial?: boolean };
interface Stroke {
  width: number;
  color: string;
  alpha?: number;
}
export type Form =
  | { kind: 'roundRect'; x: number; y: number; w: number; h: number; r: number }
  | { kind: 'circle'; x: number; y: number; r: number }
  | { kind: 'ellipse'; x: number; y: number; rx: number; ry: number }
  | { kind: 'poly'; points: number[]; open?: boolean };
export type DrawStep = Form & { fill?: Paint; alpha?: number; stroke?: Stroke };

/** Draws shapes. Coordinates start at the top left of the node's rectangle, y down. */
export class Drawing extends Component {
  private _steps: DrawStep[];

  constructor(steps: DrawStep[] = []) {
    super();
    this._steps = steps;
  }
  get steps(): readonly DrawStep[] {
    return this._steps;
  }
  set steps(steps: DrawStep[]) {
    this._steps = steps;
    this.node?.changed(CONTENT);
  }
}
