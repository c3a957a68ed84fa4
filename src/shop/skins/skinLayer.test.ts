/*
 * Tests the popup of skins through its real buttons and through messages that are made to arrive
 * as if the server had sent them. Before each test a new popup is put into an empty scene and
 * receives the same six skins. What the popup would send is recorded instead, and the tests read
 * those records, the opened prefabs and the tips. The last test leaves the popup out and moves the
 * clock to check the end of a lent skin.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { AccountInfo, type SkinInfo } from '~/common/datamodel/hall/AccountInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection } from '~/common/net/connections';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import '~/app/program';
import { buildPrefab, openPrefab, showTips } from '~/common/ui/screens';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { Button } from '~/engine/widgets/button';
import { arrive } from '../../../test/help/arrive';
import { skinItem } from './skinItem';
import type { skinLayer } from './skinLayer';

/**
 * Nothing reaches the network, but the calls are recorded, so the tests can compare the command
 * codes.
 */
const send = vi.spyOn(HallConnection, 'send').mockImplementation(() => {});
beforeAll(() => {
  loadSchemas();
  AccountInfo.init();
});

/**
 * Without other fields a skin belongs to an activity and is neither unlocked nor in use, so the
 * popup treats it as missing.
 */
const skin = (id: number, fields: Partial<SkinInfo> = {}): Partial<SkinInfo> & { id: number } => ({
  id,
  name: `skin ${id}`,
  getType: 2,
  skinTimeLeft: 0,
  ...fields,
});
/**
 * The ids matter: the layer treats 3, 4 and 5 as different activities. Skin 6 has 86400 + 3600 +
 * 60 + 1 = 90061 seconds left, which is shown as "1天1时1分", without the last second.
 */
const LIST = [
  // Worn, though the server doesn't call it unlocked.
  skin(1, { getType: 0, skinTimeLeft: -1, isUseSkin: 1 }),
  skin(2, { getType: 1, vip: 3 }),
  skin(3),
  skin(4),
  skin(5),
  skin(6, { skinTimeLeft: 90_061, isUnlock: 1 }),
];

let layer: skinLayer;
// The popup is new each time, but AccountInfo and TaskSystemInfo are shared and not reset here. A
// test that depends on their values has to set them itself.
beforeEach(() => {
  vi.mocked(showTips).mockClear();
  vi.mocked(openPrefab).mockClear();
  director.runScene(new Node('scene'));
  layer = buildPrefab('skinLayer')!;
  director.scene!.addChild(layer.node);
  director.step(0.1);
  arrive(CMD_HALL.SKIN_INFO, { list: LIST });
});

/**
 * Fails if the skin isn't listed, for instance when the filter hides it.
 */
const choose = (id: number) => {
  const row = layer.content.getComponentsInChildren(skinItem).find(({ skinInfo }) => skinInfo.id === id)!;
  row.getComponent(Button)!.click();
};
/**
 * Returns all framed ids, so a second frame left on by mistake would fail the comparison too.
 */
const framed = () =>
  layer.content
    .getComponentsInChildren(skinItem)
    .filter(({ chooseSkin }) => chooseSkin.active)
    .map(({ skinInfo }) => skinInfo.id);

test('the popup shows whether the player owns the chosen skin, also while only owned ones are listed', () => {
  expect([framed(), layer.SkinStatus.text, layer.Button.node.active]).toEqual([[1], '已拥有', false]);
  // Only skin 6 is unlocked, so it is the only card left. Skin 1 is on but gets no card.
  layer.searchNode.toggle();
  choose(6);
  expect([framed(), layer.SkinStatus.text, layer.Button.label.text]).toEqual([[6], '1天1时1分', '使 用']);
  // This skin has no pictures.
  expect(layer.skinNode.path).toBe('hall/skins/skin_1/skinsp');
  layer.searchNode.toggle();
  choose(2);
  expect([framed(), layer.SkinStatus.text, layer.Button.label.text]).toEqual([[2], '尚未拥有', '获 取']);
  // The list no longer contains the chosen one, so the one that is on is shown again.
  layer.searchNode.toggle();
  expect([layer.SkinStatus.text, layer.wornNode.active]).toEqual(['已拥有', true]);
});

test('the button of a missing skin opens the place where the player can get it', () => {
  // Chooses a skin, clicks the button and returns the prefab that was opened, or else the tip, or
  // undefined if neither came. Without isOpen the states are null, as if the server hadn't
  // answered yet.
  const lead = (id: number, level: number, isOpen?: boolean) => {
    AccountInfo.menberOrder = level;
    const state = isOpen === undefined ? null : ({ isOpen } as never);
    Object.assign(TaskSystemInfo, { SevenNightState: state, MidautumnState: state });
    choose(id);
    layer.Button.click();
    // Taking the calls out also empties the record, so the next lead doesn't see them.
    const [opened] = vi.mocked(openPrefab).mock.calls.splice(0);
    const [tip] = vi.mocked(showTips).mock.calls.splice(0);
    return opened?.[0] ?? tip?.[0];
  };
  // Skin 2 needs level 3. The comparison includes that level itself, so a player at 3 is still led
  // there, and one at 5 is not.
  expect([lead(2, 3), lead(2, 5)]).toEqual(['vipNewLayer', undefined]);
  expect(lead(3, 0, true)).toBe('活动已结束！');
  // For skin 4 an unknown state does nothing, while skin 5 below opens its popup unless the state
  // says it is closed.
  expect([lead(4, 0), lead(4, 0, true), lead(4, 0, false)]).toEqual([
    undefined,
    'SevenNightSkinLayer',
    '凤求凰活动已结束！',
  ]);
  expect([lead(5, 0), lead(5, 0, false)]).toEqual(['MidautumnSkinLayer', '活动已结束！']);
});

test('a refused change shows a message and keeps the old skin', () => {
  AccountInfo.useSkinID = 1;
  choose(6);
  send.mockClear();
  layer.Button.click();
  arrive(CMD_HALL.USE_SKIN, { code: 1, msg: 'no' });
  expect([AccountInfo.useSkinID, vi.mocked(showTips).mock.calls]).toEqual([1, [['no']]]);
  // After the refusal the skins are requested again, so the list follows the server.
  expect(send.mock.calls.map(([code]) => code)).toEqual([CMD_HALL.USE_SKIN, CMD_HALL.SKIN_INFO]);
});

test('a skin that was lent is taken off when its time is up, even if no screen shows it', () => {
  // This scene replaces the one with the popup, so the request below can't come from the popup.
  director.runScene(new Node('table'));
  const wear = (lent: Partial<SkinInfo>, own: Partial<SkinInfo>) =>
    arrive(CMD_HALL.SKIN_INFO, { list: [skin(1, own), skin(4, lent)] });
  wear({ isUnlock: 1, isUseSkin: 1, skinTimeLeft: 600 }, { skinTimeLeft: -1 });
  expect(AccountInfo.useSkinID).toBe(4);
  const isIn = vi.spyOn(HallConnection, 'isIn', 'get').mockReturnValue(true);
  send.mockClear();
  // 599 seconds is just short of the 600 that were lent; three more make 602 and pass the end.
  clock.advance(599);
  expect(send).not.toHaveBeenCalled();
  clock.advance(3);
  expect(send.mock.calls.map(([code]) => code)).toEqual([CMD_HALL.SKIN_INFO]);
  wear({}, { isUseSkin: 1, skinTimeLeft: -1 });
  expect(AccountInfo.useSkinID).toBe(1);

  // Nothing is requested once the player has signed out.
  wear({ isUnlock: 1, isUseSkin: 1, skinTimeLeft: 600 }, { skinTimeLeft: -1 });
  isIn.mockReturnValue(false);
  send.mockClear();
  clock.advance(602);
  expect(send).not.toHaveBeenCalled();
});
