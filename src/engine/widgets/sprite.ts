import { clamp } from '../clamp';
import { Component } from '../component';
import { CONTENT } from '../node';
import { pathOf, pictureOf } from '../resources';

export interface SpriteOptions {
  /** Stretches the picture to the node's size. Without it the node takes the picture's size. */
  stretch?: boolean;
  /** Adds its colours to those beneath, like light. */
  additive?: boolean;
}

/** The size of the placeholder for a missing picture. */
const STAND_IN = { width: 128, height: 128 };

/** A picture. The path may change at any time: the latest one is shown, whichever load ends first. */
export class Sprite extends Component {
  stretch: boolean;
  private _path: string;
  private _address = '';
  private _grey = false;
  private _share = 1;
  private _additive: boolean;

  constructor(path = '', { stretch = false, additive = false }: SpriteOptions = {}) {
    super();
    this._path = pathOf(path);
    this.stretch = stretch;
    this._additive = additive;
  }

  /** A path in the resource folder. Empty shows nothing. */
  get path() {
    return this._path;
  }
  set path(path: string) {
    this._path = pathOf(path);
    this._address = '';
    this.attached();
  }
  /** The address of a picture on the web. Once it is loaded, it replaces the one at `path`. */
  get address() {
    return this._address;
  }
  set address(address: string) {
    this._address = address;
    this.node?.changed(CONTENT);
  }
  get grey() {
    return this._grey;
  }
  set grey(grey: boolean) {
    this._grey = grey;
    this.node?.changed(CONTENT);
  }
  /** How much of the picture shows, from the bottom up, 0 to 1. */
  get share() {
    return this._share;
  }
  set share(share: number) {
    this._share = clamp(share || 0, 0, 1);
    this.node?.changed(CONTENT);
  }
  get additive() {
    return this._additive;
  }
  set additive(additive: boolean) {
    this._additive = additive;
    this.node?.changed(CONTENT);
  }

  override attached() {
    if (!this.node) return;
    const isMissing = this._path && !this.node.width;
    const picture = this.stretch ? undefined : (pictureOf(this._path) ?? (isMissing ? STAND_IN : undefined));
    if (picture) this.node.setSize(picture.width, picture.height);
    this.node.changed(CONTENT);
  }
}
