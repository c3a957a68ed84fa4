/*
 * Builds small trees of nodes, clones them and compares the copy with the original. The checks
 * cover what must be carried over (looks, plain members, references redirected into the copy) and
 * what must not be shared or copied, such as `#` members, collider ids and a skeleton's pieces.
 */
import { expect, test } from 'vitest';
import { clone } from './clone';
import { Collider } from './colliders';
import { Component } from './component';
import { Node } from './node';
import { Button, onClick } from './widgets/button';
import { Label } from './widgets/label';
import { defineAnimations, Skeleton } from './widgets/skeleton';
import { Sprite } from './widgets/sprite';

class Cell extends Component {
  icon: Node | null = null;
  outside: Node | null = null;
  clicks = 0;
  /**
   * `clone` copies what `Object.entries` lists, and a `#` member isn't among that: the copy keeps
   * this first value, while `clicks` is carried over.
   */
  #offer = 'none';
  get offer() {
    return this.#offer;
  }
  buy() {
    this.#offer = 'bought';
    this.clicks++;
  }
}

test('a copy has the same looks, refers to its own parts and starts afresh', () => {
  const outside = new Node('outside');
  const cell = new Node('cell').setPosition(5, 6);
  const icon = cell.addChild(new Node('icon'), 7);
  icon.addComponent(new Sprite('hall/goods/1001'));
  // Set after the sprite was added, so the copy must get this size back once its own components
  // are in place.
  icon.setSize(50, 60);
  const self = cell.addComponent(Object.assign(new Cell(), { icon, outside }));
  cell.addComponent(new Button(onClick(self, 'buy')));
  cell.addComponent(new Collider());
  self.buy();

  const copy = clone(cell);
  const copied = copy.getComponent(Cell)!;
  expect([copy.x, copy.y, copied.icon, copied.outside, copied.offer]).toEqual([
    5,
    6,
    copy.getChild('icon'),
    outside,
    'none',
  ]);
  expect([copied.icon!.order, copied.icon!.width, copied.icon!.height]).toEqual([7, 50, 60]);
  expect(copied.icon!.getComponent(Sprite)!.path).toBe('hall/goods/1001');
  expect(copy.getComponent(Collider)!.id).not.toBe(cell.getComponent(Collider)!.id);
  copy.getComponent(Button)!.click();
  // The copy starts with the 1 click made before cloning. Its button calls the copied cell, so
  // only that one goes on to 2.
  expect([self.clicks, copied.clicks]).toEqual([1, 2]);
});

test('a copied animation has one set of pieces, its own', () => {
  defineAnimations({ 'test/copied': { build: (rig) => ({ body: rig.addChild(new Node('body')) }), clips: {} } });
  const node = new Node();
  const original = node.addComponent(new Skeleton('test/copied'));
  const copy = clone(node);
  const skeleton = copy.getComponent(Skeleton)!;
  // The pieces are child nodes, which `clone` copies before it adds the skeleton; a second set
  // built then would show up here.
  expect(copy.children.length).toBe(1);
  expect(skeleton.part('body')).toBe(copy.find('rig/body'));
  expect(skeleton.part('body')).not.toBe(original.part('body'));
});

test('changing a copied text leaves the original alone', () => {
  const node = new Node();
  node.addComponent(new Label('one'));
  const copy = clone(node);
  copy.getComponent(Label)!.text = 'three';
  expect(node.getComponent(Label)!.text).toBe('one');
  expect(copy.width).toBeGreaterThan(node.width);
});
