/*
 * Feeds user lists and server messages into an opened table, then checks where planes stand, what
 * seats keep and which messages go out. The cases change the shared models, let time pass with
 * `stepFor`, and read the room or `sentMessages`. Reading one kind of message also uses it up, so
 * a second read holds just what was sent since. Landing cases use `sit` to take the own seat away
 * and bring it back.
 */
import { expect, test, vi } from 'vitest';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import { TableInfo } from '~/common/datamodel/game/TableInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GOODS_TYPE_WILD } from '~/common/define/goods';
import { US_LOOKON } from '~/common/define/seats';
import { ports } from '~/engine/ports';
import { touches } from '~/engine/touch';
import { Skeleton } from '~/engine/widgets/skeleton';
import { OWN_CHAIR, openTable } from '../../../test/help/openTable';
import { stepFor } from '../../../test/help/stepFor';
import { MoveTip } from './MoveTip';

/** A table at which players sit down and leave. */
function openSeats() {
  const table = openTable();
  const users = DataManager.tableInfo;
  return {
    ...table,
    /** Seats only the players of these chairs. */
    sit(...chairs: number[]) {
      DataManager.tableInfo = users.filter(({ chairID }) => chairs.includes(chairID));
      table.room.seats.initPlayers();
    },
  };
}

// A place counts as free from a distance of 180. With chair 1 at 540, the own plane goes to 320,
// which is 220 away. Chair 3 at 540 must yield itself. With 540 and 320 taken, 760 is the first
// free place.
test.each([
  ['a lower chair', { 1: 540 }, 320],
  ['a higher chair', { 3: 540 }, 540],
  ['two chairs, of which one moves on as well', { 1: 540, 3: 320 }, 760],
])(
  'of players who choose the same landing place at once, the lowest chair keeps it: beside %s',
  (_, places, landing) => {
    const { room, sentMessages, sit } = openSeats();
    // The own chair is left out first, so that the next call builds its seat anew and starts the
    // landing.
    sit(1, 3, 4);
    sit(1, OWN_CHAIR, 3, 4);
    // The place is claimed after 0.5 seconds and checked again 0.6 seconds later, so the others'
    // places must arrive in between.
    stepFor(0.6);
    expect(room.my!.cannon.x).toBe(540);
    for (const [chair, x] of Object.entries(places)) FishInfo.setBackMoveBullet({ chairId: Number(chair), x, y: 450 });
    stepFor(3);
    expect([Math.round(room.my!.cannon.x), sentMessages('MoveBullet').at(-1)]).toEqual([
      landing,
      expect.objectContaining({ x: landing }),
    ]);
  },
);

test('the own plane stays where the player steers it, even while it lands beside another', () => {
  const { room, press, sit } = openSeats();
  sit(1, 3, 4);
  sit(1, OWN_CHAIR, 3, 4);
  stepFor(1);
  press();
  touches.move(1, 600, 1000);
  // Chair 1 is lower and takes the same spot, which would make the own plane give way if it were
  // not steered.
  FishInfo.setBackMoveBullet({ chairId: 1, x: 600, y: 450 });
  stepFor(3);
  expect(Math.round(room.my!.cannon.x)).toBe(600);
});

test('the user of an unknown chair is requested again after some seconds, not for each message about the chair', () => {
  const { sentMessages, sit } = openSeats();
  sit(OWN_CHAIR);
  // The first message sends a request and blocks the next for 2 seconds. The second comes at the
  // same moment, the third after 3 seconds.
  for (const seconds of [0, 0, 3]) {
    stepFor(seconds);
    FishInfo.setUserFortInfo({ chairID: 3, fortOption: 1, fortLevel: 1 });
  }
  expect(sentMessages('UserInfoToChairID').length).toBe(2);
});

test('the list of users after a lost connection updates the coins and VIP levels of the others', () => {
  const { room, my } = openTable();
  const other = room.players[1]!;
  // The copies matter: `initPlayers` takes coins and level from a record only if it is a new
  // object.
  DataManager.tableInfo = DataManager.tableInfo.map((user) => ({ ...user, gold: 7000, memberOrder: 3 }));
  room.seats.initPlayers();
  expect([other.score, other.vipLevelSp.path, my.score]).toEqual([7000, 'hall/vipMsg/v3', 100_000]);
  // His shots count on from there, whoever sits down or leaves.
  other.updateScore(6500);
  // The records are the same objects this time, so the 7000 in them must not overwrite 6500.
  room.seats.initPlayers();
  expect(other.score).toBe(6500);
});

test('after a lost connection, the own place is sent once more: another player may have forgotten it', () => {
  const { my, sentMessages } = openTable();
  my.cannon.setPosition(700, 300);
  FishInfo.setGameConfig(FishInfo.gameConfig);
  expect(sentMessages('MoveBullet')).toContainEqual({ chairId: OWN_CHAIR, x: 700, y: 300 });
});

test.each(['his status', 'his record'])('a player who has his seat again is sent the own place: %s', (message) => {
  const { room, sentMessages } = openTable();
  const { userInfo } = room.players[1]!;
  // A server may say it several times.
  for (let times = 0; times < 3; times++)
    if (message === 'his status') TableInfo.setUserStatus(userInfo);
    else RoomInfo.setUserInfo(userInfo);
  // The first message starts a timer of 1 second and the repeats within it are ignored, so one
  // place is sent.
  stepFor(2);
  expect(sentMessages('MoveBullet')).toEqual([{ chairId: OWN_CHAIR, x: 540, y: 150 }]);
});

test('a player who is missing on the first page of users keeps his place', () => {
  const { room, sit } = openSeats();
  FishInfo.setBackMoveBullet({ chairId: 1, x: 300, y: 400 });
  stepFor(0.1);
  // This removes the seat of chair 1 with its plane, so its place must come back from what `Seats`
  // remembers by user id.
  sit(OWN_CHAIR, 3);
  sit(1, OWN_CHAIR, 3);
  const { x, y } = room.players[1]!.cannon;
  expect([x, y]).toEqual([300, 400]);
});

test('a player shows the skin that he wears now, and keeps his seat and his cards', () => {
  const { room } = openTable();
  const seat = room.players[1]!;
  seat.cannon.setSkill(GOODS_TYPE_WILD, true);
  // A server may leave out the skin.
  for (const skinID of [0, 4, 0]) {
    // 0 counts as left out, so the last round must still show skin 4.
    seat.userInfo.skinID = skinID;
    room.seats.initPlayers();
  }
  const { path } = seat.cannon.fortObj.children.flatMap((node) => node.getComponent(Skeleton) ?? [])[0]!;
  expect([room.players[1], seat.skin, seat.cannon.isBoosted, path]).toEqual([
    seat,
    4,
    true,
    'hall/skins/skin_4/skinsp',
  ]);
});

test('a user who looks on from the own chair takes nobody’s seat', () => {
  const { room, my } = openTable();
  // The onlooker comes first and has the own chair's number, so a search by chair alone would
  // replace the seat.
  DataManager.tableInfo = [{ ...my.userInfo, userID: 77, userStatus: US_LOOKON }, ...DataManager.tableInfo];
  room.seats.initPlayers();
  expect(room.my).toBe(my);
});

test('the own seat follows a VIP level that only the hall reports, but a new login keeps its lent cannon', () => {
  const { my, sentMessages } = openTable();
  AccountInfo.setMenberOrder(3);
  const lent = 12;
  const sent = () => sentMessages('UserFort').map(({ fortOption }) => fortOption);
  expect([my.vipLevelSp.path, sent()]).toEqual(['hall/vipMsg/v3', [4]]);
  my.cannon.setPaoOption(lent);
  // Uses up the message about the lent cannon, so that the next read shows whether the login sent
  // one.
  sent();
  AccountInfo.setMenberOrder(3);
  expect(sent()).toEqual([]);
  AccountInfo.setMenberOrder(0);
});

test("another player's shot without a target ends his aim at the last one", () => {
  const { room, target } = openTable();
  const aimed = target(3, 540, 900);
  const aims = [aimed._fishID, -1].map((lockFishID) => {
    const shot = { bulletKind: 1, bulletID: 1, angle: 1, bulletMultiple: 500, userGoodsInfo: [], chairID: 1 };
    FishInfo.setUserFireInfo({ ...shot, lockFishID });
    return room.players[1]!.lockFish;
  });
  expect(aims).toEqual([aimed, null]);
});

test('a player who sits down while the own plane lands is sent its final place', () => {
  const { sentMessages, sit } = openSeats();
  sit(1);
  sit(1, OWN_CHAIR);
  // The plane is 0.7 seconds into its landing and still moving, yet the message must name its
  // final height, 450.
  stepFor(1.2);
  sentMessages('MoveBullet');
  sit(1, OWN_CHAIR, 3);
  expect(sentMessages('MoveBullet')).toEqual([{ chairId: OWN_CHAIR, x: 540, y: 450 }]);
});

test('the hint stays above the own plane until its first shot, with or without a touch', () => {
  ports.store.removeItem(`${OWN_CHAIR}moveTime`);
  const { room, my } = openTable();
  const { move_plane_tips: hint } = room.node.getComponent(MoveTip)!;
  for (const x of [320, 900]) {
    my.cannon.x = x;
    stepFor(0.1);
    expect([hint.active, hint.toWorld().x]).toEqual([true, x]);
  }
  my.fire(null);
  stepFor(0.1);
  expect(hint.active).toBe(false);
});

test('a player who was sent away leaves, also if only the answer to the table’s owner says so', () => {
  const { room } = openTable();
  // With `exitGame` replaced, the room stays open and the calls can be counted.
  const exit = vi.spyOn(room, 'exitGame').mockReturnValue();
  TableInfo.setKickUserResult({ code: 0, msg: '', userID: OWN_CHAIR });
  stepFor(2.1);
  expect(exit).toHaveBeenCalledOnce();
});
