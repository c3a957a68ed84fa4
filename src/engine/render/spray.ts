/*
 * Moves a cloud of fading sprites in one container, all with the same texture from the shared
 * cache. Each step first ages and moves the living particles, then starts as many new ones as the
 * rate has made due. The texture is taken once, as soon as the picture has a painting, and given
 * back on destruction.
 */
import { Container, Sprite, type Texture } from 'pixi.js';
import { ports } from '../ports';
import type { Particles } from '../widgets/particles';
import { paintingOf } from './images';
import { screen } from './screen';
import { nameOf, textures } from './textures';

interface Particle {
  sprite: Sprite;
  age: number;
  speedX: number;
  speedY: number;
}

const DEGREE = Math.PI / 180;
const between = (low: number, high: number) => low + (high - low) * ports.random();

/** Draws particles. */
export class Spray {
  readonly display = new Container();
  /** All particles. New ones reuse the objects of faded ones. */
  private readonly pool: Particle[] = [];
  private texture: Texture | null = null;
  private textureName = '';
  /** How many particles have to start. */
  private due = 0;
  private time = 0;

  constructor(private readonly particles: Particles) {
    this.display.blendMode = particles.style.additive ? 'add' : 'inherit';
    this.load();
  }

  /** Moves the particles and starts new ones. */
  step(dt: number) {
    const { node, style } = this.particles;
    if (!node.isLive) return false;
    const { life, rate, gravity = 0, scale: [birth, death] = [1, 1], duration = Number.POSITIVE_INFINITY } = style;
    this.time += dt;
    for (const particle of this.pool) {
      if (particle.age >= life) continue;
      const { sprite } = particle;
      particle.age += dt;
      particle.speedY += gravity * dt;
      sprite.x += particle.speedX * dt;
      sprite.y += particle.speedY * dt;
      // Size and opacity follow the age: with a scale from 1 to 3, a quarter of the life gives 1.5
      // and an alpha of 0.75.
      const share = Math.min(1, particle.age / life);
      sprite.scale.set(birth + (death - birth) * share);
      sprite.alpha = 1 - share;
    }
    if (this.time > duration || !this.load()) return this.pool.some(({ age }) => age < life + dt);
    // After a long pause, only the particles of one second start.
    this.due = Math.min(this.due + rate * dt, rate);
    // The fraction stays for the next step: at a rate of 30 and steps of 0.05 seconds, 1.5 are due
    // and one starts, then 2 are due.
    for (; this.due >= 1; this.due--) this.startOne();
    return true;
  }

  destroy() {
    // Sprites go before the release, which may destroy the texture.
    this.display.destroy({ children: true });
    if (this.texture) textures.release(this.textureName);
  }

  /**
   * Tried again by `step` while there is no painting; nothing may start before it succeeds.
   */
  private load() {
    if (this.texture) return true;
    const painting = paintingOf(this.particles.style.picture);
    if (!painting) return false;
    this.textureName = nameOf(painting, screen.density);
    this.texture = textures.take(this.textureName, painting, screen.density);
    return true;
  }

  private startOne() {
    const { life, speed, angle = 90, spread = 0, area: [x, y] = [0, 0], color = 0xffffff } = this.particles.style;
    let particle = this.pool.find(({ age }) => age >= life);
    if (!particle) {
      const sprite = new Sprite({ texture: this.texture!, anchor: 0.5, tint: color });
      particle = { sprite, age: 0, speedX: 0, speedY: 0 };
      this.pool.push(particle);
      this.display.addChild(sprite);
    }
    const direction = between(angle - spread, angle + spread) * DEGREE;
    particle.age = 0;
    particle.speedX = Math.cos(direction) * speed;
    // Angles turn counterclockwise from the right, but y points down: 90 flies up.
    particle.speedY = -Math.sin(direction) * speed;
    // The area holds half sizes: 50 spreads from -50 to 50.
    particle.sprite.position.set(between(-x, x), between(-y, y));
  }
}
