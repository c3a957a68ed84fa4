import { beforeAll, expect, test } from 'vitest';
import { services } from '~/app/services';
import { roomUsers } from '~/common/datamodel/game/roomUsers';
import { loadScene } from '~/common/ui/screens';
import { game, session } from '~/config/state';
import { director } from '~/engine/director';
import { touches } from '~/engine/touch';
import { play, playUntil, prepare } from './help/visitor';
import { visitTable } from './help/visitTable';

beforeAll(prepare);

/** What may stay: settings, saved accounts, data that is the same for everybody, and how the services are connected. */
const LASTING = [
  /^session\.(imei|APP_\w+|appJsVersion|PARENT_ID|SHARE_CHANNEL|isFastLogin|popViewFromLogin)$/,
  /^(UserInfoDataManager|HallHeartBeatInfo|GameHeartBeatInfo)\./,
  /^SystemMessageInfo\.messages$/,
  /^\w+\.(subscriptions|bindings|registered|GameServerInfo|knownOn|nextRequest|\d+)$/,
];

/** All fields of all services, as texts. */
function members() {
  const found: Record<string, string> = {};
  for (const [name, service] of Object.entries({ ...services, roomUsers, game, session }))
    for (const [member, value] of Object.entries(service)) {
      if (typeof value === 'function' || LASTING.some((one) => one.test(`${name}.${member}`))) continue;
      const plain = value instanceof Set || value instanceof Map ? [...value] : value;
      found[`${name}.${member}`] = String(
        JSON.stringify(plain, (_, inner) => (inner?.live === undefined ? inner : 'timer')),
      );
    }
  return found;
}

test('no data of a player is left after he has signed out', async () => {
  const before = members();
  const { leave } = await visitTable(7);
  touches.start(1, 540, 900);
  await play(8);
  touches.end(1, 540, 900);
  await leave();
  loadScene('hallLayer');
  await play(5);
  expect(members()).not.toEqual(before);
  loadScene('login');
  await playUntil('login', () => director.scene?.name === 'login');
  expect(members()).toEqual(before);
});
