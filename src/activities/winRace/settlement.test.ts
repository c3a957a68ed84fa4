/*
 * Plays through the daily settlement with a date that the test controls. The player earns coins,
 * opens the popup seconds before 18:00 and keeps it open past the hour.
 */
import { expect, test } from 'vitest';
import { count } from '#server/core/statistics';
import { MessageInfo } from '~/common/datamodel/hall/MessageInfo';
import { canvas, loadScene } from '~/common/ui/screens';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { connect, play, prepare, signIn } from '../../../test/help/visitor';
import { WinRaceLayer } from './WinRaceLayer';

test('a player who watches the end of the race gets his rewards once, by mail, and sees the next race', async () => {
  prepare();
  connect(7);
  const since = clock.now;
  const goTo = (day: number, hours: number, minutes = 0, seconds = 0) => {
    // The date advances with the engine's clock, so `play` moves both together. Month 2 is March,
    // since months count from 0.
    const evening = new Date(2026, 2, day, hours, minutes, seconds).getTime();
    clock.date = () => evening + (clock.now - since) * 1000;
  };
  const { player, signOut } = signIn();
  // The race started the evening before.
  goTo(4, 19);
  count(player, 'race', 3_000_000);
  goTo(5, 17, 59, 54);
  count(player, 'race', 500_000);

  loadScene('WinRaceLayer');
  director.step(0);
  await play(1);
  const race = canvas()!.getComponent(WinRaceLayer)!;
  const rewards = () =>
    MessageInfo.userLogonMsg.filter(({ title }) => title === '赢金争霸榜').map(({ items }) => items);
  expect([race.leftTimeLabel.text.startsWith('剩余时间： 00:00:0'), rewards()]).toEqual([true, []]);
  await play(9);
  // Ten seconds after 17:59:54 the new countdown has lost about four seconds of its 24 hours, and
  // exactly one mail has arrived.
  expect([race.leftTimeLabel.text.startsWith('剩余时间： 23:59:5'), rewards()]).toEqual([true, ['1001:250000|']]);
  signOut();
});
