import { encodeFromServer, type FromServer, type Given } from '~/common/net/commands';
import { HallConnection } from '~/common/net/connections';

/** Lets a message arrive. Its code says who receives it: both connections deliver to the same receivers. */
export const arrive = <C extends keyof FromServer>(code: C, ...fields: Given<C>) =>
  HallConnection.onNetworkSocketReceiveData(code, encodeFromServer(code, ...fields));
