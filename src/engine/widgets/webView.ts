import { Component } from '../component';
import { CONTENT } from '../node';

/** A web page on the node's rectangle, without access to the game. */
export class WebView extends Component {
  /** The radius of its corners. */
  radius = 0;
  /** How often an address was set: setting the same one again reloads the page. */
  loads = 0;
  private _url = '';

  get url() {
    return this._url;
  }
  set url(url: string) {
    this._url = url;
    this.loads++;
    this.node?.changed(CONTENT);
  }
}
