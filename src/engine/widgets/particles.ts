import { Component } from '../component';

/** The settings of a particle effect. Lengths in design pixels, times in seconds, angles counter-clockwise. */
export interface ParticleStyle {
  picture: string;
  /** Particles a second. */
  rate: number;
  life: number;
  speed: number;
  angle?: number;
  spread?: number;
  gravity?: number;
  /** Where they start: half the width and height of the area. */
  area?: [number, number];
  /** Scale at birth and at death. */
  scale?: [number, number];
  color?: number;
  additive?: boolean;
  /** Ends after this time; endless without it. */
  duration?: number;
}

/** A spray of small pictures. The game never waits for its end. */
export class Particles extends Component {
  constructor(readonly style: ParticleStyle) {
    super();
  }
}
