/*
 * Plays a new guest through forty days, once with a right device clock and once with a wrong one,
 * and expects the same diary from both runs. `playFortyDays` sets the servers' clock, on which the
 * device clock is based, to fixed times of day; `signIn`, `closeGreetings` and `collect` then act
 * as the player would, and `dotsNow` notes the red dots between these steps. The account and the
 * stored values last for a whole run, so a day builds on the ones before it.
 */
import { beforeAll, expect, test } from 'vitest';
import { clock as servers } from '#server/core/clock';
import { type Player, world } from '#server/core/players';
import { ALL_STEPS, tutorial } from '#server/core/tutorial';
import { purchase } from '#server/hall/payments';
import { UserInfoDataManager } from '~/account/UserInfoDataManager';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { SignInfo } from '~/common/datamodel/hall/SignInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { UIManager } from '~/common/datamodel/hall/UIManager';
import { HallConnection } from '~/common/net/connections';
import { canvas, loadScene } from '~/common/ui/screens';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import type { Node } from '~/engine/node';
import { ports } from '~/engine/ports';
import { Label } from '~/engine/widgets/label';
import { greetings } from '~/hall/lobby/greetings';
import { login } from '~/login/login';
import { closeGreetings, connect, play, playUntil, prepare, tap } from './help/visitor';

const DAYS = 40;
const DAY = 86_400;
const WEEK_CARD = 211;
/** Seconds after midnight or a full hour: by then the first players have asked for what is new. */
const LATE = 25;
/** Whether the player is in the hall at the end of this day. */
const isNight = (day: number) => day % 5 === 4;

const all = [...greetings];
// The copy above is taken before `prepare` runs and appended after it, so the greetings take part
// here whatever `prepare` does to the list.
beforeAll(() => {
  prepare();
  greetings.push(...all);
});

async function signIn() {
  loadScene('login');
  director.step(0);
  const scene = canvas()!.getComponent(login)!;
  scene.m_xieyi.isChecked = true;
  scene.onClickGuestLogin();
  await playUntil('hall', () => director.scene?.name === 'hallLayer');
  return world.players.get(AccountInfo.userId)!;
}

/** The captions of the icons with a red dot, also in closed panels. */
const dotted = (node: Node): string[] =>
  node.active && node.getChild('redPoint')?.active
    ? node.getComponentsInChildren(Label).map(({ text }) => text.replace(/[\d:]+/, 'time'))
    : node.children.flatMap(dotted);
/**
 * Sorted, since the order in which marks were set must not make two diaries differ.
 */
const dotsNow = () => [...dotted(director.scene!), ...[...UIManager.marks].sort()];

/** Claims everything that a day offers, and returns the coins. */
async function collect(player: Player) {
  const before = player.coins;
  SignInfo.sendSignRequest();
  TaskSystemInfo.sendDoDayTask({ id: 1 });
  TaskSystemInfo.sendDoTimeGift({ id: 1 });
  PayInfo.sendRecvWeekCardNew(1);
  await tap('收下奖励');
  return player.coins - before;
}

/** What a new player sees and gets who comes each morning. `ahead` returns by how much his clock is wrong. */
async function playFortyDays(ahead: (day: number) => number) {
  connect(1);
  const store = new Map<string, string>();
  ports.store = {
    getItem: (key) => store.get(key) ?? null,
    setItem: (key, value) => void store.set(key, value),
    removeItem: (key) => void store.delete(key),
  };
  for (const account of UserInfoDataManager.getUserInfoList()) UserInfoDataManager.removeUserInfo(account);
  let day = 0;
  let start = 0;
  const goTo = (time: string) => {
    // Cancels the time already played, so that the servers' clock shows `time` on the current day.
    // On day 2 with `clock.now` at 500, `start` is 172,800 - 500 seconds after that time on
    // January 1, and adding the 500 again gives January 3.
    start = new Date(`2026-01-01T${time}`).getTime() + 1000 * (day * DAY - clock.now);
  };
  servers.date = () => start + 1000 * clock.now;
  // Reads `day` at the time of the call, so the error changes as the loop goes on.
  clock.date = () => servers.date() + 1000 * ahead(day);

  const diary = [];
  for (; day < DAYS; day++) {
    goTo('08:59:00');
    const player = await signIn();
    const popups = await closeGreetings();
    if (!day) {
      tutorial(player).steps = ALL_STEPS;
      purchase(player, WEEK_CARD);
    }
    const early = dotsNow();
    goTo('08:59:55');
    // Passes nine o'clock: 25 seconds after 08:59:55 it is 09:00:20.
    await play(LATE);
    const atNine = dotsNow();
    const coins = await collect(player);
    if (isNight(day)) {
      goTo('23:59:55');
      await play(LATE);
    }
    // After a night `atNight` shows the dots at 00:00:20 of the next date; on other days it shows
    // what `collect` left.
    diary.push({ day, popups, early, atNine, coins, atNight: dotsNow() });
    HallConnection.closeConnect();
  }
  return diary;
}

test('a device clock that is wrong by seconds, an hour or a day changes nothing in forty days', async () => {
  const right = await playFortyDays(() => 0);
  expect(right[1]!.atNine.filter((dot) => typeof dot === 'string' && dot)).toEqual([
    ...['VIP', '任务', '邮件', '签到', '活动', '赢金争霸', '财神榜', '双节活动', '邀请好友', 'time', '周卡月卡'],
  ]);
  // The card is bought on the first day.
  expect(right[0]!.atNine).not.toContain('周卡月卡');
  for (const { popups, atNine, atNight, day } of right.slice(1)) {
    expect(popups).toContain('signLayer');
    expect(atNine).toContain(UIManager.TIME_TASK);
    expect(atNight.includes('签到')).toBe(isNight(day));
  }
  // Day 0 is 5 seconds ahead, day 1 an hour, day 2 a whole day; days 3 to 5 lag by the same
  // amounts, and day 6 begins again.
  const errors = [5, 3600, DAY, -5, -3600, -DAY];
  expect(await playFortyDays((day) => errors[day % errors.length]!)).toEqual(right);
});
