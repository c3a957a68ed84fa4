// Functions that the game uses and its oldest browsers lack. Imported before everything else. If another one is
// missing, the build fails and names it.

function addMissing(owner: object, functions: object) {
  for (const [name, value] of Object.entries(functions))
    if (!(name in owner)) Object.defineProperty(owner, name, { value, configurable: true, writable: true });
}

const at = {
  at<T>(this: ArrayLike<T>, index: number) {
    return this[index < 0 ? this.length + index : index];
  },
};
addMissing(Array.prototype, at);
addMissing(String.prototype, at);

addMissing(Array.prototype, {
  toSorted<T>(this: T[], compare?: (a: T, b: T) => number) {
    return [...this].sort(compare);
  },
  findLast<T>(this: T[], isWanted: (item: T, index: number) => boolean) {
    return this[this.findLastIndex(isWanted)];
  },
  findLastIndex<T>(this: T[], isWanted: (item: T, index: number) => boolean) {
    let index = this.length - 1;
    while (index >= 0 && !isWanted(this[index]!, index)) index--;
    return index;
  },
});

addMissing(Object, {
  hasOwn: (owner: object, name: string) => Object.getOwnPropertyDescriptor(owner, name) !== undefined,
});

addMissing(AbortSignal, {
  timeout(milliseconds: number) {
    const control = new AbortController();
    setTimeout(() => control.abort(), milliseconds);
    return control.signal;
  },
});

const path = {
  /** Rounds all corners alike: by one radius, or by one for each axis. */
  roundRect(this: Path2D, x: number, y: number, width: number, height: number, radius: number | DOMPointInit) {
    const { x: wide = 0, y: high = 0 } = typeof radius === 'number' ? { x: radius, y: radius } : radius;
    const fit = Math.min(1, width / (2 * wide || 1), height / (2 * high || 1));
    const [rx, ry] = [wide * fit, high * fit];
    const [right, bottom] = [x + width, y + height];
    this.moveTo(x + rx, y);
    this.ellipse(right - rx, y + ry, rx, ry, 0, -Math.PI / 2, 0);
    this.ellipse(right - rx, bottom - ry, rx, ry, 0, 0, Math.PI / 2);
    this.ellipse(x + rx, bottom - ry, rx, ry, 0, Math.PI / 2, Math.PI);
    this.ellipse(x + rx, y + ry, rx, ry, 0, Math.PI, 1.5 * Math.PI);
    this.closePath();
  },
};
addMissing(Path2D.prototype, path);
// Workers have only the second one, older pages only the first.
for (const kind of [globalThis.CanvasRenderingContext2D, globalThis.OffscreenCanvasRenderingContext2D])
  if (kind) addMissing(kind.prototype, path);
