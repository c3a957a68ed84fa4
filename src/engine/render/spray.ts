import { Container, Sprite, type Texture } from 'pixi.js';
import { ports } from '../ports';
import type { Particles } from '../widgets/particles';
import { paintingOf } from './images';
import { gallery, screen } from './paint';

interface Speck {
  sprite: Sprite;
  age: number;
  speedX: number;
  speedY: number;
}

const DEGREE = Math.PI / 180;
const between = (low: number, high: number) => low + (high - low) * ports.random();

/** Throws particles about. */
export class Spray {
  readonly display = new Container();
  private readonly specks: Speck[] = [];
  private texture: Texture | null = null;
  private key = '';
  private due = 0;
  private time = 0;

  constructor(private readonly particles: Particles) {
    this.display.blendMode = particles.style.additive ? 'add' : 'inherit';
    this.load();
  }

  /** Lets the particles fly on, and new ones start. */
  step(dt: number) {
    const { node, style } = this.particles;
    if (!node.isLive) return false;
    const { life, rate, gravity = 0, scale: [birth, death] = [1, 1], duration = Number.POSITIVE_INFINITY } = style;
    this.time += dt;
    for (const speck of this.specks) {
      // Faded away, it waits to be thrown again.
      if (speck.age >= life) continue;
      const { sprite } = speck;
      speck.age += dt;
      speck.speedY += gravity * dt;
      sprite.x += speck.speedX * dt;
      sprite.y += speck.speedY * dt;
      const share = Math.min(1, speck.age / life);
      sprite.scale.set(birth + (death - birth) * share);
      sprite.alpha = 1 - share;
    }
    if (this.time > duration || !this.load()) return this.specks.some(({ age }) => age < life + dt);
    // After a long pause there is one second's worth of them, not a cloud.
    this.due = Math.min(this.due + rate * dt, rate);
    for (; this.due >= 1; this.due--) this.throwOne();
    return true;
  }

  destroy() {
    this.display.destroy({ children: true });
    if (this.texture) gallery.drop(this.key);
  }

  private load() {
    if (this.texture) return true;
    const painting = paintingOf(this.particles.style.picture);
    if (!painting) return false;
    this.key = `${painting.key}|${screen.density}`;
    this.texture = gallery.take(this.key, painting, screen.density);
    return true;
  }

  private throwOne() {
    const { life, speed, angle = 90, spread = 0, area: [x, y] = [0, 0], color = 0xffffff } = this.particles.style;
    let speck = this.specks.find(({ age }) => age >= life);
    if (!speck) {
      const sprite = new Sprite({ texture: this.texture!, anchor: 0.5, tint: color });
      speck = { sprite, age: 0, speedX: 0, speedY: 0 };
      this.specks.push(speck);
      this.display.addChild(sprite);
    }
    const direction = between(angle - spread, angle + spread) * DEGREE;
    speck.age = 0;
    speck.speedX = Math.cos(direction) * speed;
    speck.speedY = -Math.sin(direction) * speed;
    speck.sprite.position.set(between(-x, x), between(-y, y));
  }
}
