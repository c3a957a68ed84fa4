/*
 * Times the whole way of a message, from its fields to a framed buffer and back, next to
 * protobufjs encoding and decoding the same fields. The schemas have to be loaded first, because
 * `measure` looks up the message type by name. Only the whole way is held against the limit; the
 * bare time is printed for comparison.
 */
import { CMD_FISH } from '~/common/define/CMD_FISH';
import { FROM_SERVER, TO_SERVER } from '~/common/net/commands';
import type { Messages } from '~/common/net/messages';
import { decode, encode, loadSchemas, ProtoBuilder, type Sent } from '~/common/net/ProtoBuilder';
import { mappedBuffer, splitMessage } from '~/common/net/SocketData';
import { verdict } from './verdict';

const ROUNDS = 400;
/** Runs are measured together, because a single one is too short for the clock. */
const RUNS_PER_ROUND = 50;
const LIMIT = 0.02;

/** The median time of a run, in milliseconds. */
function medianOf(run: () => void) {
  const times = Array.from({ length: ROUNDS }, () => {
    const start = performance.now();
    // The round's time is divided by the runs in it: a round of 0.5 ms means 0.01 ms per run.
    for (let count = 0; count < RUNS_PER_ROUND; count++) run();
    return (performance.now() - start) / RUNS_PER_ROUND;
  });
  // With 400 sorted rounds this takes index 200, the upper of the two middle values. An odd
  // `ROUNDS` would give a fractional index and so no value.
  return times.sort((a, b) => a - b)[ROUNDS / 2]!;
}

function measure<N extends keyof Messages>(title: string, code: number, name: N, fields: Sent<N>) {
  // Looked up before the timing starts, so the bare figure holds no search by name.
  const type = ProtoBuilder.lookupType(name);
  const whole = medianOf(() => {
    const frame = mappedBuffer(code, encode(name, fields))!;
    splitMessage(frame, (_, data) => decode(name, data));
  });
  const bare = medianOf(() => type.decode(type.encode(fields).finish()));
  return `${title}: ${whole.toFixed(4)} ms through encode, frame, split and decode; protobufjs alone ${bare.toFixed(4)} ms${verdict(whole < LIMIT, `${LIMIT} ms`)}`;
}

/** Measures how long it takes to send and receive the two commonest messages of a room. */
export async function measureNet(): Promise<string[]> {
  loadSchemas();
  return [
    measure('shot', CMD_FISH.USER_FIRE, TO_SERVER[CMD_FISH.USER_FIRE], {
      bulletKind: 3,
      bulletID: 1234,
      angle: 37.5,
      bulletMultiple: 1000,
      userGoodsInfo: [
        { goodsID: 1001, goodsCount: 12_345_678 },
        { goodsID: 1003, goodsCount: 12 },
        { goodsID: 1002, goodsCount: 100 },
        { goodsID: 5555, goodsCount: 0 },
      ],
      lockFishID: -1,
      chairID: 1,
    }),
    measure('catch', CMD_FISH.CATCH_FISH, FROM_SERVER[CMD_FISH.CATCH_FISH], {
      chairID: 1,
      fishID: 4321,
      fishKind: 12,
      fishScore: 150_000,
      fishMulti: 150,
      catchFishGoodsItem: [{ goodsID: 1201, goodsCount: 1 }],
      baojiNum: false,
      CionScore: 12_345_678,
    }),
  ];
}
