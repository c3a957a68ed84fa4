import { HallConnection } from '~/common/net/connections';
import type { Messages } from '~/common/net/messages';
import { encode, type Fields } from '~/common/net/ProtoBuilder';

/** Lets a message arrive. Its code says who takes it: both connections deliver to the same receivers. */
export const arrive = <N extends keyof Messages>(code: number, name: N, ...fields: Fields<N>) =>
  HallConnection.onNetworkSocketReceiveData(code, encode(name, ...fields));
