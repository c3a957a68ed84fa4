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
import { energy, fire, openNet, sweep } from './shots';
import { isPlaying, playCard } from './skills';
import type { Target } from './sky';
import { freeSeat, type Seat, type Table, tablesOf, takeSeat } from './table';
import { CAST_STAKES } from './weapons';

/** With the people, so many sit at a table; the fourth chair stays free for whoever comes. */
const COMPANY = 3;
/** The plane is dragged in steps so small that they look like one movement. */
const STEP_SECONDS = 0.05;
const STEP = 34;
const NEAR = 20;
/** Planes side by side keep this distance. */
const ELBOW_ROOM = 150;
/** So far they fly to either side of the middle: buttons stand at both edges. */
const REACH = 300;
const MIDDLE_X = 540;
/** Whoever has not played for so long may have turned to another page. */
const IDLE_SECONDS = 5;
const COOLDOWN = 0.2;
const BERSERK_CHANCE = 0.05;
/** Bullets start this far above the plane and fly so fast, straight up. */
const MUZZLE = 270;
const BULLET_SPEED = 1650;
/** A target so near the line of fire is hit. */
const HIT_WIDTH = 90;

/**
 * A player of the practice server itself, so that nobody sits alone. He plays by the rules that hold for all. A robot only
 * steers and plays out what he wins: a client at the table fires for him.
 */
class Companion extends Player {
  private bulletID = 0;
  private aim: Target | undefined;
  /** Shots before the next pause; none while it lasts. */
  private burst = 0;

  constructor(
    { userID, nickName, faceID, memberOrder }: Person,
    { minMultiple, maxMultiple }: Room,
    chair: number,
    readonly isRobot: boolean,
  ) {
    super(userID);
    // Everybody's plane is another one, and nobody's is that of new players.
    Object.assign(this, { nickName, faceID, memberOrder, skinID: 1 + chair });
    giveSkin(this, this.skinID);
    const stake = Math.min(minMultiple * between(3, 9), maxMultiple);
    // His client chooses the stakes of a robot.
    this.gunLevel = isRobot ? maxMultiple : stake;
    give(this, COINS, stake * between(500, 3500) - this.coins);
    // He has played before: his phoenix or his wingmen may be near.
    const charge = 2 * random() * CAST_STAKES * this.gunLevel;
    Object.assign(energy(this), { phoenix: charge, wingman: charge });
  }

  play(seat: Seat) {
    // Spread over the lower screen, below where the people's planes begin.
    Object.assign(seat, { x: MIDDLE_X + REACH * ((seat.chair % 3) - 1), y: between(140, 300) });
    this.steer(seat);
    this.shoot(seat);
    if (this.isRobot) this.keepDriver(seat);
    seat.after(120 + 180 * random(), () => this.leave(seat));
  }

  private keepDriver(seat: Seat) {
    if (driverFor(seat) !== seat.driver) handOutRobots(seat.table);
    seat.after(1, () => this.keepDriver(seat));
  }

  /** Somebody else takes the place after a while. */
  private leave(seat: Seat) {
    freeSeat(seat);
    clock.after(3 + 5 * random(), () => keepCompany(seat.table));
  }

  /** Drags the plane below what it aims at, where nobody else is in the way. */
  private steer(seat: Seat) {
    const others = [...seat.table.seats.values()].filter((other) => other !== seat);
    const ahead = seat.table.sky
      .inSight(0.6)
      .filter(({ x, y }) => y > seat.y + 2 * MUZZLE && Math.abs(x - MIDDLE_X) < REACH)
      .filter(({ x }) => others.every((other) => Math.abs(other.x - x) > ELBOW_ROOM));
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
      if (random() < BERSERK_CHANCE) playCard(seat, GOODS_TYPE_WILD);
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
    // What the bullet meets first on its way up.
    const above = ({ y: height }: { y: number }) => height - y - MUZZLE;
    const [first] = table.sky
      .inSight()
      .filter((one) => above(one) > 0 && Math.abs(one.x - x) < HIT_WIDTH)
      .sort((a, b) => above(a) - above(b));
    if (first) seat.after(above(first) / BULLET_SPEED, () => this.catch(seat, bulletID, first.target));
  }

  private catch(seat: Seat, bulletID: number, { id }: Target) {
    openNet(seat, bulletID, [id]);
    // If that was a bomb, it goes off.
    if (seat.prizes.has(id))
      sweep(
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
 * Has as many companions come or go as the people at the table need. All but one of them are robots. Whoever has locked it
 * is waiting for friends.
 */
export function keepCompany(table: Table) {
  const present = peopleAt(table).length;
  const wanted = present && !table.isLocked ? Math.max(0, COMPANY - present) : 0;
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
  handOutRobots(table);
}

/** Whose client plays for a robot: one that is there, and if it can be, one that its player looks at. */
function driverFor({ table, driver }: Seat): Player | null {
  const present = peopleAt(table).filter(({ player }) => player.game);
  const playing = present.filter(({ playedAt }) => clock.now - playedAt < IDLE_SECONDS);
  const choice = (playing.length ? playing : present).map(({ player }) => player);
  return choice.find((player) => player === driver) ?? choice[0] ?? null;
}

/** Gives each robot to a client, and tells each client which are his. */
export function handOutRobots(table: Table) {
  for (const { seat, companion } of companionsAt(table)) if (companion.isRobot) seat.driver = driverFor(seat);
  for (const { player } of peopleAt(table)) tellRobots(table, player);
}

function tellRobots(table: Table, player: Player) {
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
