import { encodeFromServer, type FromServer, type Given } from '~/common/net/commands';
import { HallConnection } from '~/common/net/connections';

/** Delivers a message to the client. The code alone decides who receives it: both connections share their receivers. */
export const arrive = <C extends keyof FromServer>(code: C, ...fields: Given<C>) =>
  HallConnection.onNetworkSocketReceiveData(code, encodeFromServer(code, ...fields));
