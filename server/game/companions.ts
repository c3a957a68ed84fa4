import { CMD_FISH } from '~/common/define/CMD_FISH';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { GOODS_TYPE_WILD } from '~/common/define/goods';
import { between, pick, random } from '~/common/tool/random';
import { clamp } from '~/engine/clamp';
import { push } from '../core/answers';
import { clock } from '../core/clock';
import { type Person, people } from '../core/people';
import { COINS, give, Player } from '../core/players';
import type { Room } from '../core/rooms';
import { giveSkin } from '../core/skins';
import { playOut } from './playOut';
import { energy, explodeBomb, fire, openNet } from './shots';
import { isPlaying, useCard } from './skills';
import type { Target } from './sky';
import { freeSeat, type Seat, type Table, tablesOf, takeSeat } from './table';
import { CAST_STAKES } from './weapons';

/** Companions join until this many players sit at a table. The fourth chair stays free for a person. */
const PLAYERS_WANTED = 3;
/** The plane moves in steps so small that it seems to glide. */
const STEP_SECONDS = 0.05;
const STEP = 34;
const NEAR = 20;
/** The least distance between two planes side by side. */
const MIN_DISTANCE = 150;
/** How far companions fly from the middle to either side: there are buttons at both edges. */
const REACH = 300;
const MIDDLE_X = 540;
/** After this many seconds without a shot or a move, a player may have switched to another page. */
const IDLE_SECONDS = 5;
const COOLDOWN = 0.2;
const BERSERK_CHANCE = 0.05;
/** Bullets start this far above the plane and fly straight up at this speed. */
const MUZZLE = 270;
const BULLET_SPEED = 1650;
/** A target this close to the line of fire is hit. */
const HIT_WIDTH = 90;

/**
 * A player run by the practice server, so that nobody sits alone. The same rules hold for him. A robot only steers and
 * uses what it wins: the client of a person at the table fires for it.
 */
class Companion extends Player {
  private bulletID = 0;
  private aim: Target | undefined;
  /** Shots until the next pause; 0 during a pause. */
  private burst = 0;

  constructor(
    { userID, nickName, faceID, memberOrder }: Person,
    { minMultiple, maxMultiple }: Room,
    chair: number,
    readonly isRobot: boolean,
  ) {
    super(userID);
    // Each companion has another plane, and none has the one of new players.
    Object.assign(this, { nickName, faceID, memberOrder, skinID: 1 + chair });
    giveSkin(this, this.skinID);
    const stake = Math.min(minMultiple * between(3, 9), maxMultiple);
    // The client that plays for a robot chooses its stakes.
    this.gunLevel = isRobot ? maxMultiple : stake;
    give(this, COINS, stake * between(500, 3500) - this.coins);
    // He seems to have played before: his phoenix or wingmen may be ready soon.
    const charge = 2 * random() * CAST_STAKES * this.gunLevel;
    Object.assign(energy(this), { phoenix: charge, wingman: charge });
  }

  play(seat: Seat) {
    // Spread over the lower part of the screen, below where people's planes start.
    Object.assign(seat, { x: MIDDLE_X + REACH * ((seat.chair % 3) - 1), y: between(140, 300) });
    this.steer(seat);
    this.shoot(seat);
    if (this.isRobot) this.keepDriver(seat);
    seat.after(120 + 180 * random(), () => this.leave(seat));
  }

  private keepDriver(seat: Seat) {
    if (driverFor(seat) !== seat.driver) assignRobots(seat.table);
    seat.after(1, () => this.keepDriver(seat));
  }

  /** Leaves the table. Another companion comes after a while. */
  private leave(seat: Seat) {
    freeSeat(seat);
    clock.after(3 + 5 * random(), () => adjustCompanions(seat.table));
  }

  /** Moves the plane below its target, if no other plane is in the way. */
  private steer(seat: Seat) {
    const others = [...seat.table.seats.values()].filter((other) => other !== seat);
    const ahead = seat.table.sky
      .inSight(0.6)
      .filter(({ x, y }) => y > seat.y + 2 * MUZZLE && Math.abs(x - MIDDLE_X) < REACH)
      .filter(({ x }) => others.every((other) => Math.abs(other.x - x) > MIN_DISTANCE));
    let aim = ahead.find(({ target }) => target === this.aim);
    if (!aim || random() < 0.01) aim = pick(ahead);
    this.aim = aim?.target;
    const way = aim ? aim.x - seat.x : 0;
    if (Math.abs(way) > NEAR) {
      seat.x += Math.round(clamp(way / 5, -STEP, STEP));
      push(seat.table.players, CMD_FISH.MOVE_BULLET, { chairId: seat.chair, x: seat.x, y: seat.y });
    }
    seat.after(STEP_SECONDS, () => this.steer(seat));
  }

  private shoot(seat: Seat) {
    const busy = playOut(seat);
    if (busy) {
      seat.after(busy, () => this.shoot(seat));
      return;
    }
    if (this.isRobot) {
      if (this.coins <= seat.table.room.minMultiple) this.leave(seat);
      else seat.after(1, () => this.shoot(seat));
      return;
    }
    if (!this.burst) {
      this.burst = between(10, 60);
      if (random() < BERSERK_CHANCE) useCard(seat, GOODS_TYPE_WILD);
      seat.after(1 + 2 * random(), () => this.shoot(seat));
      return;
    }
    const { chair, table, x, y } = seat;
    const bulletMultiple = this.gunLevel;
    if (this.coins < bulletMultiple) {
      this.leave(seat);
      return;
    }
    this.burst--;
    const cooldown = isPlaying(seat, GOODS_TYPE_WILD) ? COOLDOWN / 2 : COOLDOWN;
    seat.after(cooldown + random() * 0.1, () => this.shoot(seat));
    if (!this.aim) return;
    const bulletID = ++this.bulletID;
    fire(seat, bulletID, bulletMultiple);
    push(table.players, CMD_FISH.USER_FIRE, {
      bulletKind: 1,
      bulletID,
      chairID: chair,
      angle: 0.001,
      bulletMultiple,
      userGoodsInfo: [{ goodsID: COINS, goodsCount: this.coins }],
      lockFishID: -1,
    });
    // The first target on the bullet's way up.
    const above = ({ y: height }: { y: number }) => height - y - MUZZLE;
    const [first] = table.sky
      .inSight()
      .filter((one) => above(one) > 0 && Math.abs(one.x - x) < HIT_WIDTH)
      .sort((a, b) => above(a) - above(b));
    if (first) seat.after(above(first) / BULLET_SPEED, () => this.catch(seat, bulletID, first.target));
  }

  private catch(seat: Seat, bulletID: number, { id }: Target) {
    openNet(seat, bulletID, [id]);
    // If it was a bomb, it explodes.
    if (seat.prizes.has(id))
      explodeBomb(
        seat,
        id,
        seat.table.sky.inSight().map(({ target }) => target.id),
      );
  }
}

export const peopleAt = (table: Table) =>
  [...table.seats.values()].filter(({ player }) => !(player instanceof Companion));

const companionsAt = (table: Table) =>
  [...table.seats.values()].flatMap((seat) =>
    seat.player instanceof Companion ? [{ seat, companion: seat.player }] : [],
  );

/**
 * Adds or removes companions, depending on how many people sit at the table. All but one are robots. At a locked table
 * nobody is added: the owner waits for friends.
 */
export function adjustCompanions(table: Table) {
  const present = peopleAt(table).length;
  const wanted = present && !table.isLocked ? Math.max(0, PLAYERS_WANTED - present) : 0;
  const companions = companionsAt(table);
  for (const { seat } of companions.slice(wanted)) freeSeat(seat);
  for (let missing = wanted - companions.length; missing > 0; missing--) {
    const here = new Set(tablesOf.get(table.room)!.flatMap(({ players }) => players.map(({ userId }) => userId)));
    const absent = people.filter(({ userID }) => !here.has(userID));
    if (!absent.length) break;
    const chair = table.freeChair!;
    const isRobot = companionsAt(table).some(({ companion }) => !companion.isRobot);
    const companion = new Companion(pick(absent), table.room, chair, isRobot);
    companion.play(takeSeat(table, chair, companion));
  }
  assignRobots(table);
}

/** The player whose client plays for a robot: a connected one, and if possible one who is playing now. */
function driverFor({ table, driver }: Seat): Player | null {
  const present = peopleAt(table).filter(({ player }) => player.game);
  const playing = present.filter(({ playedAt }) => clock.now - playedAt < IDLE_SECONDS);
  const choice = (playing.length ? playing : present).map(({ player }) => player);
  return choice.find((player) => player === driver) ?? choice[0] ?? null;
}

/** Assigns each robot to a client, and sends each client the list of its robots. */
export function assignRobots(table: Table) {
  for (const { seat, companion } of companionsAt(table)) if (companion.isRobot) seat.driver = driverFor(seat);
  for (const { player } of peopleAt(table)) pushRobots(table, player);
}

function pushRobots(table: Table, player: Player) {
  const robots = [...table.seats.values()].filter(({ driver }) => driver === player);
  push(player, CMD_GAME.ROBOT_CONTROL_INFO_LIST, {
    robotControlInfoList: robots.map((robot) => ({
      robotUserID: robot.player.userId,
      useUserID: player.userId,
      controlStutus: 1,
      robotType: 1,
    })),
  });
}
