import { CMD_FISH } from '~/common/define/CMD_FISH';
import { GOODS_TYPE_AUTO, GOODS_TYPE_LOCK, GOODS_TYPE_SCATTER, GOODS_TYPE_WILD } from '~/common/define/goods';
import type { Timer } from '~/engine/clock';
import { gameAnswers, push } from '../core/answers';
import { trade } from '../core/goods';
import { addTime, HOUR, timeLeft } from '../core/timed';
import { tutorial } from '../core/tutorial';
import { type Seat, seated } from './table';

const CARDS = [GOODS_TYPE_WILD, GOODS_TYPE_LOCK, GOODS_TYPE_SCATTER];
const CARD_SECONDS = 15;
/** The step of the tutorial in which a new player switches auto-fire on. */
const AUTO_FIRE_STEP = 5;
/** The skill numbers of robots. Their rapid fire is shown as berserk, since their shots arrive one by one. */
const ROBOT_SKILLS: Record<number, number> = { 2: GOODS_TYPE_LOCK, 3: GOODS_TYPE_WILD };

/** The cards that are running at each seat, with the timers that end them. */
const running = new WeakMap<Seat, Map<number, Timer>>();

function pushSkill({ table, chair }: Seat, skillType: number, skillStutus: number, skillLeftOverTime = 0) {
  const skill = { chairID: chair, skillType, skillStutus, skillLeftOverTime };
  push(table.players, CMD_FISH.FISH_SKILL_STATUS, skill);
}

export const isPlaying = (seat: Seat, card: number) => running.get(seat)?.has(card) ?? false;

/** Uses a card, or returns why not. */
export function useCard(seat: Seat, card: number): string | undefined {
  const cards = running.get(seat) ?? new Map<number, Timer>();
  if (!CARDS.includes(card)) return '没有这个技能';
  if (isPlaying(seat, card)) return '技能正在使用';
  if (!trade(seat.player, [{ goodsID: card, goodsCount: -1 }])) return '道具数量不足';
  pushSkill(seat, card, 1, CARD_SECONDS);
  const timer = seat.after(CARD_SECONDS, () => endCard(seat, card));
  running.set(seat, cards.set(card, timer));
  return undefined;
}

function endCard(seat: Seat, card: number) {
  running.get(seat)!.delete(card);
  pushSkill(seat, card, 0);
}

/** Ends all cards of a player who returns: his client has ended them when it lost the connection. */
export function endCards(seat: Seat) {
  for (const [card, timer] of running.get(seat) ?? []) {
    timer.cancel();
    endCard(seat, card);
  }
}

/** Skill cards and auto-fire. */
export const skillAnswers = gameAnswers({
  [CMD_FISH.USER_Skill]: seated((seat, { skillId, clientStr }) => {
    const msg = useCard(seat, skillId);
    push(seat.player, CMD_FISH.USER_Skill, { code: msg ? 1 : 0, msg, clientStr, lastTime: CARD_SECONDS });
  }),

  [CMD_FISH.FISH_SKILL_STATUS]: seated((seat, { chairID, skillType, skillStutus }) => {
    const robot = seat.actsFor(chairID);
    const card = ROBOT_SKILLS[skillType];
    if (robot && robot !== seat && card) pushSkill(robot, card, skillStutus, skillStutus && CARD_SECONDS);
  }),

  [CMD_FISH.AUTO_FIRE_CHANGE]: seated(({ player }, { change }) => {
    // The free hour of a new player starts anew until the tutorial has shown him auto-fire.
    if (tutorial(player).steps < AUTO_FIRE_STEP)
      addTime(player, GOODS_TYPE_AUTO, Math.max(0, HOUR - timeLeft(player, GOODS_TYPE_AUTO)));
    const remainingTime = timeLeft(player, GOODS_TYPE_AUTO);
    // A client that only asks for the time gets its `change` back. Without time left, auto-fire stays off.
    push(player, CMD_FISH.AUTO_FIRE_CHANGE, { change: change === 1 && !remainingTime ? 0 : change, remainingTime });
  }),
});
