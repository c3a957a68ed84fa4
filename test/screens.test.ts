import { readdirSync, readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { enrich } from '#server/core/enrich';
import { give, VOUCHERS } from '#server/core/players';
import { ALL_STEPS } from '#server/core/tutorial';
import { showAlone } from '~/app/visit';
import { GuideInfo } from '~/common/datamodel/hall/GuideInfo';
import { TO_SERVER } from '~/common/net/commands';
import { HallConnection } from '~/common/net/connections';
import { loadScene, openPrefab, prefabNames, prefabOf } from '~/common/ui/screens';
import { seekNodeByName } from '~/common/widget/nodes';
import { online, session } from '~/config/state';
import type { Component } from '~/engine/component';
import { director } from '~/engine/director';
import { log } from '~/engine/log';
import { pictureOf } from '~/engine/resources';
import { touches } from '~/engine/touch';
import { view } from '~/engine/view';
import { Button } from '~/engine/widgets/button';
import { Sprite } from '~/engine/widgets/sprite';
import { connect, play, prepare, read, signIn } from './help/visitor';

/** All faults, with the screen where each was found. */
const faults = new Set<string>();
let place = '';
let ownSession = '';
const sent = vi.spyOn(HallConnection, 'send');
const note = (...parts: unknown[]) => void faults.add(`${place}: ${parts.join(' ')}`);

beforeAll(prepare);

function look() {
  for (const { path } of director.stage.getComponentsInChildren(Sprite))
    if (path && !pictureOf(path)) note(`no picture "${path}"`);
}

/** Tips appear up to this far below the upper edge, over other screens. */
const TIPS = 100;
function lookForTitle({ node }: Component) {
  const title = seekNodeByName(seekNodeByName(node, 'panel'), 'ribbon');
  if (!title?.isLive) return;
  const { y, height } = title.worldBox();
  if (view.height - y - height < TIPS) note('has its title where tips come');
}

/** Opens a screen alone, and plays its sample to the end. */
async function open(name: string): Promise<Component> {
  place = name;
  // A button may have signed the player out.
  if (!HallConnection.isConnected()) {
    session.SessionId = ownSession;
    HallConnection.reConnect();
    await play(0.3);
  }
  const screen = showAlone(name);
  for (const moment of prefabOf(name)!.sample?.(screen) ?? []) {
    if (typeof moment === 'number') await play(moment);
    look();
  }
  await play(0.3);
  look();
  lookForTitle(screen);
  return screen;
}

/** Whether a button does nothing. Those of the kit are only examples; others may take touches by another component. */
const leadsNowhere = (name: string, { clicks, onClicked, node }: Button) =>
  name !== 'kit' && !clicks.length && !onClicked && node.touchListeners.length === 1;

/** Requests that change nothing the second time may be sent twice. */
const HARMLESS = /\.(Query|Into|HeartBeat|Login|NoParam|ChangeFaceID)|(List|Info|State)$/;

/** Taps twice, as impatient players do. Nothing may be spent twice or open twice. */
async function press(button: Button) {
  vi.mocked(openPrefab).mockClear();
  sent.mockClear();
  if (touches.reaches(button.node)) {
    const { x, y, width, height } = button.node.worldBox();
    for (let taps = 0; taps < 2; taps++) {
      touches.start(1, x + width / 2, y + height / 2);
      touches.end(1, x + width / 2, y + height / 2);
      await play(0.1);
    }
  } else {
    button.click();
    await play(0.1);
  }
  const names = [
    ...vi
      .mocked(openPrefab)
      .mock.calls.map(([name]) => name)
      .filter((name) => name !== 'tip'),
    ...sent.mock.calls.map(([code]) => TO_SERVER[code]).filter((name) => !HARMLESS.test(name)),
  ];
  for (const name of new Set(names.filter((name, at) => names.indexOf(name) !== at))) note(`brings ${name} twice`);
}

/** Presses each button. If that closes the screen, it is opened again for the next one. */
async function pressAll(name: string) {
  const buttonsOf = ({ node }: Component) => node.getComponentsInChildren(Button);
  let screen = await open(name);
  for (let index = 0; index < buttonsOf(screen).length; index++) {
    const button = buttonsOf(screen)[index]!;
    if (!button.node.isLive) continue;
    place = `${name}, button ${index} "${button.node.name}"`;
    if (leadsNowhere(name, button)) note('leads nowhere');
    await press(button);
    look();
    if (!screen.isValid) screen = await open(name);
  }
}

test('every screen opens without errors, and each of its buttons does something', async () => {
  connect(1);
  const { player, signOut } = signIn();
  enrich(player);
  ownSession = session.SessionId;
  log.sink = { debug: () => {}, warn: note, error: note };
  for (const name of prefabNames()) await pressAll(name);
  log.sink = console;
  signOut();
  expect([...faults]).toEqual([]);
});

test('popups that were opened on a silent line are filled after the next login', async () => {
  const network = connect(2);
  const { player, signOut } = signIn(ALL_STEPS - 1);
  give(player, VOUCHERS, 30);
  online.exchange = true;
  loadScene('hallLayer');
  await play(3);
  network.isSilent = true;
  for (const name of ['exchangeLayerNew', 'zhaocaimao', 'question'] as const) openPrefab(name);
  // The game notices after some seconds that the connection is lost.
  await play(10);
  network.isSilent = false;
  // The tutorial's last step points at the first offer, which the player can take.
  await read(GuideInfo.guideInfo.list.at(-1)!.des);
  await read('激活VIP即可招财哦');
  await read('如何获得礼券？');
  signOut();
});

/** Nothing opens these screens yet. The kit exists for its picture. */
const UNOPENED = [
  'BossWarningLayer',
  'FrozenLayer',
  'bindPhone',
  'diamondLessLayer',
  'gift100Layer',
  'gift500Layer',
  'giveGoodsArmature',
  'giveGoodsArmatureLayer',
  'headChangeLayer',
  'kit',
  'nameChangeLayer',
  'payLayer',
  'signChangeLayer',
  'vipRewardLayer',
  'weekLayer',
];

test('every other screen is opened somewhere, by its name', () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((path) =>
    /(?<!\.test)\.ts$/.test(path),
  );
  const code = files.map((path) => readFileSync(`src/${path}`, 'utf8')).join();
  expect(prefabNames().filter((name) => !code.includes(`'${name}'`))).toEqual(UNOPENED);
});
