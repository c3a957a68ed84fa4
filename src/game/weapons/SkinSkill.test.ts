/*
 * Runs the skin skill button as the phoenix and as the wingmen, mostly with one run of each test
 * per entry of `SKILLS`. `openButton` sets a table up with both skins worn and a chosen energy;
 * the tests then play the server by setting messages on `FishInfo`, move time on with `stepFor`,
 * and check what the button shows or which messages it has sent. The store, the clock and the
 * server's time are shared between tests, so stored cooldowns are cleared on opening and a changed
 * clock is put back at the end of its test.
 */
import { expect, test, vi } from 'vitest';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { AccountInfo, type SkinInfo } from '~/common/datamodel/hall/AccountInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { WeaponKind } from '~/common/define/targets';
import { serverTime } from '~/common/tool/serverTime';
import { addPrefabs, openPrefab, showPopNormalWindow } from '~/common/ui/screens';
import { clock } from '~/engine/clock';
import { ports } from '~/engine/ports';
import { presence } from '~/engine/presence';
import { Label } from '~/engine/widgets/label';
import { buyOffer } from '~/platform/payment/purchase';
import { OWN_CHAIR, openTable } from '../../../test/help/openTable';
import { stepFor } from '../../../test/help/stepFor';
import phoenixHelp from './phoenix/PhoneixHelpNode.prefab';
import { PhoneixLayer } from './phoenix/PhoneixLayer';
import flight from './phoenix/PhoneixNode.prefab';
import escort from './wingman/Wingman.prefab';
import wingmanHelp from './wingman/WingmanHelpNode.prefab';
import { WingmanWidget } from './wingman/WingmanWidget';

// Only `buyOffer` is replaced, so a tap on the buy button is recorded and starts no payment.
vi.mock(import('~/platform/payment/purchase'), async (original) => ({ ...(await original()), buyOffer: vi.fn() }));

addPrefabs({ 'PhoneixNode.prefab.ts': { default: flight }, 'Wingman.prefab.ts': { default: escort } });

const OTHER_CHAIR = 3;
const skin = (id: number, isUnlock: number, isUseSkin: number) => ({ id, isUnlock, isUseSkin }) as SkinInfo;
const PACK = { isOpen: true, payID: 401, payPrice: 128, payName: '火凤凰礼包' };
const SKILLS = [
  {
    name: 'phoenix',
    Button: PhoneixLayer,
    cast: 'PhoenixStatus',
    own: WeaponKind.phoenix,
    help: 'PhoneixHelpNode',
    popup: phoenixHelp,
  },
  {
    name: 'wingmen',
    Button: WingmanWidget,
    cast: 'WingmanStatus',
    own: WeaponKind.wingmen,
    help: 'WingmanHelpNode',
    popup: wingmanHelp,
  },
];
type Skill = (typeof SKILLS)[number];

/** A shot costs 1000 coins, and a charge 2000. */
function openButton({ name, Button }: Skill, pool = 0, isFresh = true) {
  // A cooldown left in the store by an earlier test would lock the new button. `isFresh` is false
  // where that carry-over is itself the subject.
  if (isFresh) for (const key of ['_phoneix', '_wingman']) ports.store.removeItem(`${OWN_CHAIR}${key}_cd_time`);
  AccountInfo.SkinInfo = [skin(4, 1, 1), skin(5, 1, 1)];
  vi.mocked(openPrefab).mockClear();
  vi.mocked(showPopNormalWindow).mockClear();
  const table = openTable();
  const button = table.room.node.getComponent<PhoneixLayer | WingmanWidget>(Button)!;
  // The phoenix and midautumn fields carry equal values, so one set of expected numbers fits both
  // skills: a charge costs 2 × 1000 coins and the cooldown lasts 20 seconds.
  FishInfo.setGunLevel({
    nextMultiple: 0,
    needStrong: 0,
    needBulletNum: 0,
    strongNum: 0,
    isMaxLevel: 1,
    nextRewardMul: 0,
    isSecondRedPack: false,
    phoenixBulletNum: 2,
    phoenixPool: pool,
    cdTime: 20,
    midautumnBulletNum: 2,
    midautumnPool: pool,
    midautumnCDTime: 20,
  });
  return {
    ...table,
    button,
    // The status must be above 0, or the button's request doesn't take the message as its answer.
    start(chairID: number) {
      const status = { chairID, status: 1, lastTime: 10, cdTime: 0 };
      if (name === 'phoenix') FishInfo.setPhoneixStartInfo({ ...status, bulletNum1: 0, bulletNum2: 0, bulletNum3: 0 });
      else FishInfo.setWingmanStartInfo({ ...status, bulletNum: 0 });
    },
    finish(score: number) {
      if (name === 'phoenix') FishInfo.setPhoneixFinishInfo({ chairID: OWN_CHAIR, score });
      else FishInfo.setWingmanFinishInfo({ chairID: OWN_CHAIR, score });
    },
    // The flights are counted by node name in both layers, so a test needn't know which layer a
    // skill uses.
    flying: () =>
      [...table.room.superLayer.children, ...table.room.playerLayer.children].filter(({ name: shown }) =>
        ['PhoneixNode', 'Wingman'].includes(shown),
      ).length,
    /** The full charges, the percentage of the next one, and whether the button is in colour. */
    shows: () => [
      Number(button.energyLabel.getComponentsInChildren(Label)[0]!.text),
      button.energyPercentLabel.text,
      !button.icon.grey,
    ],
  };
}

test.each(SKILLS)('the energy of the $name is shown in charges, whose price depends on the multiple', (skill) => {
  const { my, win, shows } = openButton(skill, 2000);
  expect(shows()).toEqual([1, '0%', true]);
  // Sends the same energy in both skills' fields; each button reads its own.
  const catchFor = (pool: number, fishKind = 5, chairID = OWN_CHAIR) =>
    win(6, chairID, { phoenixPool: pool, midautumnPool: pool, fishKind });
  catchFor(1980);
  expect(shows()).toEqual([0, '99%', false]);
  // Neither catch may change the energy: the first was made by the skill itself, the second by
  // another player.
  catchFor(8000, skill.own);
  catchFor(8000, 5, OTHER_CHAIR);
  expect(shows()).toEqual([0, '99%', false]);
  catchFor(8000);
  expect(shows()).toEqual([4, '0%', true]);
  // Some servers don't send the energy with each catch.
  catchFor(0);
  // Half the multiple halves the price to 1000 coins. The 8000 coins kept from before the empty
  // message therefore make 8 charges.
  my.setFortMultip(500);
  expect(shows()).toEqual([8, '0%', true]);
  // This would be 5000 charges, but the number shown stops at 999.
  catchFor(5_000_000);
  expect(shows()[0]).toBe(999);
});

test.each(SKILLS)("a tap starts the $name; the own cooldown follows, but not after another player's", (skill) => {
  const { button, sentMessages, start, shows } = openButton(skill, 5000);
  button.skillBtn.click();
  expect(sentMessages(skill.cast)).toEqual([{ bulletMultiple: 1000 }]);
  start(OTHER_CHAIR);
  expect(shows()).toEqual([2, '50%', true]);
  // The own start takes 2000 of the 5000 coins. The 3000 left are one charge and half of the next,
  // and the icon turns grey for the cooldown.
  start(OWN_CHAIR);
  expect(shows()).toEqual([1, '50%', false]);
  // After a lost connection, the server sends the message again.
  stepFor(0.1);
  // The repeated message must not take a second charge, nor begin the cooldown anew.
  start(OWN_CHAIR);
  expect(shows()).toEqual([1, '50%', false]);
  // 19.9 of the 20 seconds have now passed, so the tap does nothing. `sentMessages` returns just
  // what was sent since its last call, hence the empty list.
  stepFor(19.8);
  button.skillBtn.click();
  expect(sentMessages(skill.cast)).toEqual([]);
  stepFor(0.2);
  button.skillBtn.click();
  expect([sentMessages(skill.cast).length, shows()]).toEqual([1, [1, '50%', true]]);
});

test.each(SKILLS)('a tap says what the $name needs: energy, wearing the skin, or buying it', (skill) => {
  // 1900 coins are just short of the 2000 for a charge, so the first tap opens the help.
  const { button, room, sentMessages } = openButton(skill, 1900);
  const asked = () => vi.mocked(showPopNormalWindow).mock.lastCall?.[0];
  button.skillBtn.click();
  expect(vi.mocked(openPrefab).mock.lastCall).toEqual([skill.help, room.node]);
  AccountInfo.setSkinInfo([skin(4, 1, 0), skin(5, 1, 0)]);
  button.skillBtn.click();
  expect([button.lock.active, asked()!.contentText]).toEqual([true, expect.stringContaining('快去大厅点击战机装备吧')]);

  Object.assign(TaskSystemInfo, { SevenNightState: null, MidautumnState: null });
  AccountInfo.setSkinInfo([]);
  button.skillBtn.click();
  asked()!.rightBtnCallBack!();
  expect(buyOffer).not.toHaveBeenCalled();
  Object.assign(TaskSystemInfo, { SevenNightState: PACK, MidautumnState: PACK });
  // This is the callback of the same window as before. It looks the pack up when tapped, so an
  // offer that arrives while the window is open can still be bought.
  asked()!.rightBtnCallBack!();
  expect(buyOffer).toHaveBeenCalledExactlyOnceWith({ id: 401, price: 128, name: '火凤凰礼包' }, room.node);
  vi.mocked(buyOffer).mockClear();
  expect(sentMessages(skill.cast)).toEqual([]);
});

test.each(SKILLS)(
  'the cooldown of the $name goes on in the next room, even if the time of the device changes',
  (skill) => {
    openButton(skill, 5000).start(OWN_CHAIR);
    const now = clock.date() + 15_000;
    // The device's clock jumps a day ahead, while the server's time says that just 15 seconds have
    // passed. A cooldown reckoned by the device would be over already.
    vi.spyOn(clock, 'date').mockReturnValue(now + 86_400_000);
    serverTime.learn(now / 1000);
    const { button, shows } = openButton(skill, 5000, false);
    expect([button.skillBtn.interactable, shows()[2]]).toEqual([false, false]);
    // Between 5 and 6 seconds are left: 20 − 15, plus up to one because the start is stored
    // rounded up to a whole second.
    stepFor(6);
    expect([button.skillBtn.interactable, shows()[2]]).toEqual([true, true]);
    vi.mocked(clock.date).mockRestore();
    // Without this, later tests would keep a server time learned against the shifted clock.
    serverTime.learn(clock.date() / 1000);
  },
);

test.each(SKILLS)('the cooldown of the $name goes on while the phone sleeps', (skill) => {
  const { button, start } = openButton(skill, 5000);
  start(OWN_CHAIR);
  vi.spyOn(clock, 'date').mockReturnValue(clock.date() + 15_000);
  presence.sleep(15);
  // The rounded start leaves 5 to 6 seconds after the sleep. The button is still locked after 3 of
  // them, and free after 6.1.
  stepFor(3);
  expect(button.skillBtn.interactable).toBe(false);
  stepFor(3.1);
  expect(button.skillBtn.interactable).toBe(true);
  vi.mocked(clock.date).mockRestore();
});

test.each(SKILLS)('after "don\'t show again", a short message replaces the help of the $name', (skill) => {
  const { button, room } = openButton(skill);
  const opened = () => {
    button.skillBtn.click();
    // `splice` empties the list of calls, so each tap counts its own windows alone.
    return vi.mocked(openPrefab).mock.calls.splice(0).length;
  };
  const help = skill.popup.build();
  room.node.addChild(help.node);
  help.m_never.isChecked = true;
  help.onClickClose();
  const today = opened();
  vi.spyOn(clock, 'date').mockReturnValue(clock.date() + 86_400_000);
  // The phoenix stays silenced for good, but the wingmen compare the stored day with the current
  // one, so their help opens again a day later.
  expect([today, opened()]).toEqual(skill.name === 'phoenix' ? [0, 0] : [0, 1]);
  vi.mocked(clock.date).mockRestore();
  ports.store.removeItem(`${OWN_CHAIR}${button.kind.key}_help_active`);
});

test.each(SKILLS)(
  'a second $name that the player has requested starts although the first has only just ended',
  (skill) => {
    const { button, start, finish, flying } = openButton(skill, 9000);
    start(OWN_CHAIR);
    stepFor(20);
    finish(500);
    button.skillBtn.click();
    // Unlike a message repeated after a lost connection, this one answers a new tap, so it has to
    // start a flight and a cooldown of its own.
    start(OWN_CHAIR);
    stepFor(0.1);
    expect([flying(), button.skillBtn.interactable]).toEqual([1, false]);
  },
);

test('second wingmen fly beside the first, and each result ends only the older ones', () => {
  const { button, finish, flying } = openButton(SKILLS[1]!, 9000);
  for (let run = 1; run <= 2; run++) {
    button.skillBtn.click();
    // The flight of 40 seconds outlasts the cooldown of 20, so the first pair is still in the air
    // when the second is called.
    FishInfo.setWingmanStartInfo({ chairID: OWN_CHAIR, status: 1, lastTime: 40, cdTime: 0, bulletNum: 2 });
    stepFor(20.1);
    expect(flying()).toBe(run);
  }
  for (const left of [1, 0]) {
    finish(500);
    stepFor(3);
    expect(flying()).toBe(left);
  }
});

test('a phoenix cannot start during another game, but wingmen can', () => {
  for (const [index, skill] of SKILLS.entries()) {
    const { button, sentMessages, room } = openButton(skill, 5000);
    room.skills.pauseAllSkillUse(room.seats);
    button.skillBtn.click();
    // The index doubles as the expected number of messages: 0 for the phoenix, 1 for the wingmen.
    // It relies on the order of `SKILLS`.
    expect(sentMessages(skill.cast)).toHaveLength(index);
  }
});

test.each([0, 1])('without the skin and its sale no wingmen are shown, whichever is known first: %i', (first) => {
  const { button, room, start } = openButton(SKILLS[1]!);
  Object.assign(TaskSystemInfo, { MidautumnState: null });
  const receive = [
    () => AccountInfo.setSkinInfo([]),
    () => TaskSystemInfo.setMidautumnState({ ...PACK, isOpen: false } as typeof TaskSystemInfo.MidautumnState),
  ];
  receive[first]!();
  // One of the two facts isn't enough to remove the button, as the skin may still be owned or on
  // sale.
  expect(button.skillBtn.isValid).toBe(true);
  receive[1 - first]!();
  start(OTHER_CHAIR);
  expect([button.skillBtn.isValid, room.playerLayer.getChild('Wingman')?.name]).toEqual([false, undefined]);
});
