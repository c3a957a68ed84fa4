/*
 * Puts a layer between client and practice server that reorders, repeats, drops or rewrites
 * messages, so that simulated visits meet servers of different habits. A seed picks one way from
 * each row of a table; a way turns the messages sent at once into those that go out instead, and
 * the picked ways run one after another in the order of the rows. What the server sends while it
 * handles a client's message is collected and treated as one answer, while other messages pass as
 * batches of one. Some ways count messages, so the table is built for each visit and its state
 * outlasts a connection.
 */
import { Type } from 'protobufjs';
import type { Peer } from '#server/core/client';
import { world } from '#server/core/players';
import { userInfo } from '#server/game/table';
import { STILL_SEATED } from '~/common/datamodel/game/TableInfo';
import { RC_ALREADY_LOGIN } from '~/common/datamodel/hall/AccountInfo';
import { CMD_FISH } from '~/common/define/CMD_FISH';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { US_OFFLINE, US_PLAYING, US_READY, US_SIT } from '~/common/define/seats';
import { encodeFromServer, FROM_SERVER, type FromServer, type Given } from '~/common/net/commands';
import { decode, ProtoBuilder, type Read } from '~/common/net/ProtoBuilder';
import { mappedBuffer, splitMessage } from '~/common/net/SocketData';
import { shuffled } from '~/common/tool/random';
import { clock } from '~/engine/clock';
import { seeded } from '../help/seeded';

/** Changes the messages that a server sends at once. `request` is the code of the client's message that it answers. */
type Way = (sent: Message[], request?: number) => Message[];
interface Message {
  code: number;
  data: Uint8Array;
  /** Seconds for which this message and all later ones wait. */
  delay?: number;
}

/**
 * What the protocol leaves to the operators' servers, and the ways to do it. Practice servers always do the first. A new
 * row belongs here whenever the client could lean on a habit of theirs.
 */
const mannersWith = (random: () => number): Record<string, Record<string, Way>> => ({
  'optional fields': {
    'some filled in': asSent,
    'all filled in': eachField(),
    'left out at their defaults': eachField(withoutDefaults),
  },
  'optional messages': {
    sent: asSent,
    missing: without(CMD_HALL.LOGOUT, CMD_HALL.USER_SCORE, CMD_FISH.USER_Skill),
  },
  heartbeats: {
    'all answered': asSent,
    'one in five answered': inTurn(oneInFive(CMD_HALL.HEART_BEAT), oneInFive(CMD_GAME.HEART_BEAT)),
    'never answered': without(CMD_HALL.HEART_BEAT, CMD_GAME.HEART_BEAT),
  },

  'own record': {
    'alone, and in the list if he has a seat': asSent,
    'in the list': afterLogin(ownRecordInList),
  },
  users: { 'on one page': asSent, 'on two pages': onPages(2), 'on three pages': onPages(3) },
  'after a login': {
    'rooms or tables last': asSent,
    'rooms or tables first': afterLogin(reversed),
    'all in any order': afterLogin((sent) => shuffled(sent, random)),
  },
  'list of rooms': { once: asSent, twice: twice(CMD_HALL.QUERY_SERVER_NODE_LIST) },
  'last login to the hall': { 'ends with its connection': asSent, 'is still there after a break': refusingOnce() },

  'after sitting down': {
    'state, then table': asSent,
    'table, then state': to(CMD_GAME.USER_SITDOWN, reversed),
    'only the state': to(CMD_GAME.USER_SITDOWN, without(CMD_GAME.TABLE_STATUS)),
    'whole record': to(CMD_GAME.USER_SITDOWN, recordForState),
    'success, then state': to(CMD_GAME.USER_SITDOWN, (sent) => [message(CMD_GAME.USER_SITDOWN, {}), ...sent]),
  },
  'who sits already': {
    'gets no other answer': asSent,
    'is refused another seat': to(CMD_GAME.USER_SITDOWN, (sent) =>
      sent.length ? sent : [message(CMD_GAME.USER_SITDOWN, { code: STILL_SEATED })],
    ),
  },
  'who has a seat': {
    plays: asSent,
    'is seated': playingAs(US_SIT),
    'is ready after a break': afterLogin(playingAs(US_READY)),
    'is offline after a break': afterLogin(playingAs(US_OFFLINE)),
  },
  'into the game': {
    'players first': asSent,
    'players last': to(CMD_GAME.GAME_OPTION, reversed),
  },
  "cannon's state": { unasked: asSent, 'on request': onRequest(CMD_FISH.QUERY_GUN_LEVE) },
  'answers on the way to a table': {
    'at once': asSent,
    slow: inTurn(...[CMD_GAME.LOGIN, CMD_GAME.USER_SITDOWN, CMD_GAME.GAME_OPTION].map((code) => to(code, slow))),
  },

  goods: {
    'all at once': asSent,
    'one by one': inTurn(oneByOne(CMD_GAME.GAME_OFFSET_GOODS), oneByOne(CMD_HALL.HALL_OFFSET_GOODS)),
  },
  'goods of a reward': {
    'before the answer': asSent,
    'after the answer': (sent) => [...sent.filter((one) => !isGrant(one)), ...sent.filter(isGrant)],
  },
  'goods of a payment': { 'in its notice': asSent, 'not in its notice': withoutPaidGoods },
});

/** How many visits meet servers that do all as the practice servers. */
const ORDINARY = 0.4;

/** The manners of a visit's servers: `names` has those that differ from the practice servers. */
export function mannersOf(seed: number) {
  // Also feeds the shuffling of login answers later on, so the order of draws matters: a new row
  // changes what existing seeds pick.
  const random = seeded(seed * 7919);
  const rows = random() < ORDINARY ? {} : mannersWith(random);
  const chosen = Object.entries(rows).map(([what, choices]) => {
    const ways = Object.entries(choices);
    // With three choices, a draw of 0.7 gives floor(2.1) = 2, the third.
    const [how, way] = ways[Math.floor(random() * ways.length)]!;
    return { name: `${what}: ${how}`, way };
  });
  // Recognised by identity, so a row's ordinary choice has to be `asSent` itself. An equivalent
  // function would be listed as a difference.
  const others = chosen.filter(({ way }) => way !== asSent);
  // One chain for all connections of the visit, which lets `refusingOnce` count logins across a
  // break.
  const way = inTurn(...others.map((one) => one.way));
  return {
    names: others.map(({ name }) => name),
    serve: (peer: Peer) => (others.length ? serve(peer, way) : peer),
  };
}

/** Stands between the client's `peer` and its server, which gets the returned one. */
function serve(peer: Peer, way: Way): Peer {
  // Set while the server handles a client's message; otherwise `send` passes messages on directly.
  let answers: Message[] | undefined;
  const waiting: Uint8Array[] = [];
  let freeAt = 0;
  const pass = (sent: Message[], request?: number) => {
    for (const { code, data, delay = 0 } of way(sent, request)) {
      const frame = mappedBuffer(code, data)!;
      // Never moves back. If a message at second 10 waits 3.5 seconds, this becomes 13.5, and one
      // sent at 11 without a delay waits until 13.5, too.
      freeAt = Math.max(freeAt, clock.now + delay);
      // The queue is checked as well: at the very moment when waiting frames fall due, a new one
      // would otherwise overtake them.
      if (freeAt === clock.now && !waiting.length) peer.send(frame);
      else {
        waiting.push(frame);
        // Takes the oldest frame and not its own, so the order holds whichever timer runs first.
        clock.after(freeAt - clock.now, () => peer.send(waiting.shift()!), true);
      }
    }
  };
  const server: Peer = {
    onMessage: null,
    onClose: null,
    send: (bytes) =>
      splitMessage(bytes, (code, data) => {
        if (answers) answers.push({ code, data });
        else pass([{ code, data }]);
      }),
    close: () => peer.close(),
  };
  // Looks the handler up when the connection closes, because the server sets it after this
  // function has returned.
  peer.onClose = () => server.onClose?.();
  peer.onMessage = (bytes) => {
    let request: number | undefined;
    splitMessage(bytes, (code) => {
      // If the bytes hold several messages, the last code counts as the request.
      request = code;
    });
    const own: Message[] = [];
    answers = own;
    server.onMessage?.(bytes);
    // Ends the collecting before the batch is passed on, so that whatever the server sends from
    // now on is not added to it.
    answers = undefined;
    pass(own, request);
  };
  return server;
}

type Fields = Record<string, unknown>;

// The ways

/** Seconds. */
const SLOW = 3.5;

function message<C extends keyof FromServer>(code: C, ...fields: Given<C>): Message {
  return { code, data: encodeFromServer(code, ...fields) };
}

/** The codes of messages with fields. */
type Named = { [C in keyof FromServer]: FromServer[C] extends null ? never : C }[keyof FromServer];
/** Replaces every message of this kind. */
function replace<C extends Named>(code: C, by: (fields: Read<NonNullable<FromServer[C]>>) => Message[]): Way {
  // The callback may return several messages or none, so a kind can be split up or dropped; the
  // others keep their places.
  return (sent) => sent.flatMap((one) => (one.code === code ? by(decode(FROM_SERVER[code]!, one.data)) : [one]));
}

function asSent(sent: Message[]) {
  return sent;
}

function reversed(sent: Message[]) {
  return sent.toReversed();
}

function slow([first, ...others]: Message[]) {
  // Delaying the first is enough, as `serve` holds back whatever follows. An empty batch stays
  // empty.
  return first ? [{ ...first, delay: SLOW }, ...others] : [];
}

function inTurn(...ways: Way[]): Way {
  // Each way sees the result of the one before. Without ways the messages stay as they are.
  return (sent, request) => ways.reduce((messages, way) => way(messages, request), sent);
}

/** Only in the answer to this request. */
function to(wanted: number, way: Way): Way {
  return (sent, request) => (request === wanted ? way(sent, request) : sent);
}

/** Only after the answer to a login. */
function afterLogin(way: Way): Way {
  return (sent, request) => {
    // `findIndex` gives -1 without a login, so `start` is 0 and the batch is left alone. The login
    // answer itself keeps its place, since the client needs it first.
    const start = sent.findIndex(({ code }) => code === CMD_HALL.LOGIN || code === CMD_GAME.LOGIN) + 1;
    return start ? [...sent.slice(0, start), ...way(sent.slice(start), request)] : sent;
  };
}

function without(...codes: number[]): Way {
  return (sent) => sent.filter(({ code }) => !codes.includes(code));
}

function onRequest(code: number): Way {
  // When the client asks, the batch goes out whole; at other times messages with this code are
  // removed.
  return (sent, request) => (request === code ? sent : without(code)(sent));
}

function oneInFive(wanted: number): Way {
  let count = 0;
  // The counter moves just for the wanted code: numbers 5, 10 and 15 pass, the others are dropped.
  return (sent) => sent.filter(({ code }) => code !== wanted || ++count % 5 === 0);
}

function twice(wanted: number): Way {
  return (sent) => sent.flatMap((one) => (one.code === wanted ? [one, one] : [one]));
}

/** Refuses every second login. */
function refusingOnce(): Way {
  let logins = 0;
  // The first login passes, the one after a break is refused and the next passes. The refusal
  // replaces the whole batch, so no rooms follow it.
  return to(CMD_HALL.LOGIN, (sent) => (logins++ % 2 ? [message(CMD_HALL.LOGIN, { code: RC_ALREADY_LOGIN })] : sent));
}

/** Encodes all fields again, after a change. */
function eachField(change = (_: Type, fields: Fields) => fields): Way {
  return (sent) =>
    sent.map((one) => {
      const name = FROM_SERVER[one.code as keyof FromServer];
      // Messages without fields have no type to encode with.
      if (!name) return one;
      const type = ProtoBuilder.lookupType(name);
      return { ...one, data: type.encode(change(type, decode(name, one.data) as Fields)).finish() };
    });
}

/** Deletes the optional fields that have their defaults. */
function withoutDefaults({ fieldsArray }: Type, fields: Fields): Fields {
  // The client reads the same values as before, because decoding fills in the default of an absent
  // optional field. Required fields stay, or the message could not be decoded.
  const kept = fieldsArray.filter(
    ({ name, required, repeated, defaultValue }) => required || repeated || fields[name] !== defaultValue,
  );
  return Object.fromEntries(
    kept.map(({ name, repeated, resolvedType }) => {
      const value = fields[name];
      // Scalars have no resolved type and enums have one that is not a `Type`; both are kept as
      // they are, while nested messages are thinned out in turn.
      if (!(resolvedType instanceof Type)) return [name, value];
      if (repeated) return [name, (value as Fields[]).map((one) => withoutDefaults(resolvedType, one))];
      return [name, withoutDefaults(resolvedType, value as Fields)];
    }),
  );
}

/** Sends another state of everybody who plays. */
function playingAs(userStatus: number): Way {
  // Users in another state are returned unchanged, so those without a seat do not suddenly get
  // one.
  const change = <U extends { userStatus: number }>(user: U) =>
    user.userStatus === US_PLAYING ? { ...user, userStatus } : user;
  // The state travels in these three kinds of messages, and all have to tell the same story.
  return inTurn(
    replace(CMD_GAME.USER_STATUS, (user) => [message(CMD_GAME.USER_STATUS, change(user))]),
    replace(CMD_GAME.USER_INFO, (user) => [message(CMD_GAME.USER_INFO, change(user))]),
    replace(CMD_GAME.USER_INFO_LIST, ({ list, ...page }) => [
      message(CMD_GAME.USER_INFO_LIST, { ...page, list: list.map(change) }),
    ]),
  );
}

function onPages(count: number): Way {
  // Users are dealt out in turn: of five on two pages, indexes 0, 2 and 4 go to page 1, indexes 1
  // and 3 to page 2. A page without users is sent too, so that the count holds.
  return replace(CMD_GAME.USER_INFO_LIST, ({ list }) =>
    Array.from({ length: count }, (_, page) =>
      message(CMD_GAME.USER_INFO_LIST, {
        list: list.filter((_, index) => index % count === page),
        userInfoListIndex: page + 1,
        userInfoListCount: count,
      }),
    ),
  );
}

/** Moves the player's own record into the list. */
function ownRecordInList(sent: Message[]) {
  const own = sent.find(({ code }) => code === CMD_GAME.USER_INFO);
  if (!own) return sent;
  const mine = decode(FROM_SERVER[CMD_GAME.USER_INFO], own.data);
  // An entry with the same ID is taken out first, so the player is not listed twice. The batch has
  // to contain a list, as the separate record is removed below.
  const add = replace(CMD_GAME.USER_INFO_LIST, ({ list, ...page }) => [
    message(CMD_GAME.USER_INFO_LIST, { ...page, list: [...list.filter(({ userID }) => userID !== mine.userID), mine] }),
  ]);
  return add(sent.filter((one) => one !== own));
}

function recordForState(sent: Message[]) {
  // The record is built from the player's current data and not from the status, which supplies
  // just the ID.
  return replace(CMD_GAME.USER_STATUS, (status) => {
    // Companions are not among the players.
    const player = world.players.get(status.userID);
    return [player ? message(CMD_GAME.USER_INFO, userInfo(player)) : message(CMD_GAME.USER_STATUS, status)];
  })(sent);
}

function isGrant({ code }: Message) {
  return code === CMD_GAME.GAME_OFFSET_GOODS || code === CMD_HALL.HALL_OFFSET_GOODS;
}

/** Each kind of goods in a message of its own. */
function oneByOne(code: typeof CMD_GAME.GAME_OFFSET_GOODS | typeof CMD_HALL.HALL_OFFSET_GOODS): Way {
  // Gold 500, no gift or present and two items give three messages: one with the gold and one for
  // each item. Amounts of zero are left out, and the remaining fields are repeated in each
  // message.
  return replace(code, ({ goodsInfoList, gold, gift, present, ...others }) =>
    [{ gold }, { gift }, { present }, ...goodsInfoList.map((item) => ({ goodsInfoList: [item] }))]
      .filter((goods) => Object.values(goods)[0])
      .map((goods) => message(code, { ...others, ...goods })),
  );
}

function withoutPaidGoods(sent: Message[]) {
  // The notice still arrives with its payments, but without their items, so the client cannot take
  // the goods from it.
  return replace(CMD_HALL.PAYMENT_NOTIFY, ({ paymentNotifyItem }) => [
    message(CMD_HALL.PAYMENT_NOTIFY, {
      paymentNotifyItem: paymentNotifyItem.map(({ itemList, ...payment }) => payment),
    }),
  ])(sent);
}
