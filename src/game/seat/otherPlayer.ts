import type { RoomUserRecord } from '~/common/datamodel/game/roomUsers';
import { showHead } from '~/common/widget/assets';
import { clock } from '~/engine/clock';
import type { Label } from '~/engine/widgets/label';
import type { Sprite } from '~/engine/widgets/sprite';
import type { Direction } from '../fire/cannon';
import type { gameLayer } from '../gameLayer';
import { player } from './player';

/** Shots that have waited longer than these seconds are dropped: the page was hidden. */
const FRESH = 0.5;

interface EchoedShot extends Direction {
  cost: number;
  bulletID: number;
  /** In seconds of `clock.now`. */
  arrival: number;
}

/** The seat of another player or a robot, with a box at the top right. The server sends its shots. */
export class otherPlayer extends player {
  readonly mainPlayer = false;
  otherNameLabel!: Label;
  headIcon!: Sprite;

  private readonly echoes: EchoedShot[] = [];

  override init(room: gameLayer, userInfo: RoomUserRecord) {
    super.init(room, userInfo);
    const { userID, platformFace, faceID, gold } = userInfo;
    this.otherNameLabel.text = `ID:${userID}`;
    showHead(this.headIcon, faceID, platformFace);
    this.updateScore(gold);
  }

  /** Adds a shot to the queue. */
  fireToDirection(angle: number, cost: number, bulletID: number, offsetPosx: number) {
    this.echoes.push({ angle, cost, bulletID, offsetPosx, arrival: clock.now });
  }

  /** Fires one shot per frame. The three bullets of a fan arrive as three messages and are fired together. */
  override update() {
    const { echoes } = this;
    const together = this.cannon.directions.length;
    while (echoes[0] && clock.now - echoes[0].arrival > FRESH) echoes.splice(0, together);
    if (echoes.length >= together) for (const shot of echoes.splice(0, together)) this.replay(shot);
  }

  private replay({ cost, bulletID, ...direction }: EchoedShot) {
    this.cannon.shoot(direction, { bulletID, cost, lockFish: this.lockFish });
    this.cur_zi_dan_cost = cost;
  }
}
