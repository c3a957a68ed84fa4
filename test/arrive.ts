import { HallConnection } from '~/common/net/connections';
import type { Messages } from '~/common/net/messages';
import { encode, type Fields } from '~/common/net/ProtoBuilder';

/** Lets a message arrive from the hall. */
export const arrive = <N extends keyof Messages>(code: number, name: N, ...fields: Fields<N>) =>
  HallConnection.onNetworkSocketReceiveData(code, encode(name, ...fields));
