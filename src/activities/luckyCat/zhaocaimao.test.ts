/*
 * Checks which button and text the lucky cat shows for a given time of play and answer of the
 * hall. The sending functions are replaced by empty ones, so nothing leaves the program; the tests
 * write the answers into `ZhaoCaiInfo` themselves, and the popup reacts through its bindings.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import '~/app/program';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { ZhaoCaiInfo } from '~/common/datamodel/hall/ZhaoCaiInfo';
import { openPrefab } from '~/common/ui/screens';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';

/**
 * Noon in local time, as seconds. The month counts from 1 here, while `Date` counts from 0.
 */
const at = (year: number, month: number, day: number) => new Date(year, month - 1, day, 12).getTime() / 1000;
const NOW = at(2026, 4, 5);
/**
 * Called and paid today, so this answer alone brings neither a bonus nor a free call. The cases
 * change just what they need.
 */
const STATE = { code: 0, msg: '', curTime: NOW, callTime: NOW, callCount: 1, recvTime: NOW, nextMonthMoney: 60_000 };
const call = vi.spyOn(ZhaoCaiInfo, 'sendGameCallMoney').mockImplementation(() => {});
vi.spyOn(ZhaoCaiInfo, 'sendQueryCallMoney').mockImplementation(() => {});
vi.spyOn(ZhaoCaiInfo, 'sendRecvCallMoney').mockImplementation(() => {});

beforeEach(() => {
  AccountInfo.menberOrder = 1;
  director.runScene(new Node('scene'));
});
afterEach(() => {
  AccountInfo.menberOrder = 0;
});

/** Opens the cat with this time of play and this answer of the hall. `look` returns its button and its text. */
function open(played: number, answer: Partial<NonNullable<typeof ZhaoCaiInfo.backQueryCallMoney>> = {}) {
  // Handed to the test as well: the cat reads this object, so a later write acts like more play.
  const playTime = { playGameTime: played };
  const cat = openPrefab('zhaocaimao', director.scene, { before: (popup) => popup.init(playTime) })!;
  director.step(0.1);
  ZhaoCaiInfo.setBackQueryCallMoney({ ...STATE, ...answer });
  const look = () => {
    const shown = (['button', 'mouthBtn', 'jihuoBtn'] as const).filter((name) => cat[name].node.active);
    return [...shown, cat.button.interactable, cat.time_label.text];
  };
  return { cat, playTime, look };
}

const READY = '现在就可以招财哦';
const BONUS = '上月礼金可以领取啦';
// 216 of 600 seconds leave 384, or 00:06:24. The case of a whole year guards the count of months:
// April 2025 and April 2026 share a month number but not a year.
test.each([
  ['asks the player to play first', 216, {}, ['button', false, '再游戏00:06:24后招财一下哦']],
  ['is ready after ten minutes', 600, {}, ['button', true, READY]],
  ['is ready for a first call', 0, { callTime: 0, callCount: 0 }, ['button', true, READY]],
  ['is ready on a new day', 0, { callTime: at(2026, 4, 4), callCount: 0 }, ['button', true, READY]],
  ['is used up after seven calls', 600, { callCount: 7 }, ['button', false, '今日次数已满']],
  ["offers last month's savings", 0, { recvTime: at(2026, 3, 5) }, ['mouthBtn', true, BONUS]],
  ['offers them after a whole year, too', 0, { recvTime: at(2025, 4, 5) }, ['mouthBtn', true, BONUS]],
  ['offers them to a player who never had any', 0, { recvTime: 0 }, ['mouthBtn', true, BONUS]],
])('the cat %s', (_, played, answer, looks) => {
  expect(open(played, answer).look()).toEqual(looks);
});

test('a double tap calls once, and the waiting starts again', () => {
  const { cat, playTime, look } = open(600);
  cat.button.click();
  // Comes before any answer to the first tap, and must not send a second call.
  cat.button.click();
  expect(call).toHaveBeenCalledTimes(1);
  ZhaoCaiInfo.setBackCallMoney({ code: 0, msg: '', reward: 6000 });
  expect(look()).toEqual(['button', false, '再游戏00:10:00后招财一下哦']);
  playTime.playGameTime = 600;
  // The cat redraws once a second, which is how it notices the new time of play.
  director.step(1);
  expect(look()[1]).toBe(true);
});

test('the waiting also starts again after a call whose answer was lost', () => {
  const { look } = open(600);
  // A later `callTime` than the known one proves that a call went through, though `backCallMoney`
  // never came.
  ZhaoCaiInfo.setBackQueryCallMoney({ ...STATE, callTime: NOW + 5, callCount: 2 });
  expect(look()).toEqual(['button', false, '再游戏00:10:00后招财一下哦']);
});

test('the cat can be called again after the hall has refused to pay its savings', () => {
  const due = { recvTime: at(2026, 3, 5) };
  const { cat, look } = open(600, due);
  cat.mouthBtn.click();
  ZhaoCaiInfo.setBackMonthlyBonus({ code: 1, msg: '本月没有可领取的礼金', reward: 0 });
  // The same dates again, so only the remembered refusal can bring the normal button back.
  ZhaoCaiInfo.setBackQueryCallMoney({ ...STATE, ...due });
  expect(look()).toEqual(['button', true, READY]);
});

test('without VIP the cat only leads to the VIP page', () => {
  // Has to come before `open`, and replaces the level set by `beforeEach`.
  AccountInfo.menberOrder = 0;
  expect(open(600).look()[0]).toBe('jihuoBtn');
});
