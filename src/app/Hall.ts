import { signOut } from '~/account/signOut';
import { SDKMgr } from '~/common/native/SDKMgr';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import { adapters } from '~/platform/sdk/adapters';
import { loadOnlineConfig } from '~/platform/web/onlineConfig';
import { publish } from './publish';
import { services } from './services';

/** Composes the program and starts it. */
export const Hall = {
  /** Starts every service, once. The online configuration may come later. */
  init() {
    loadSchemas();
    publish(Hall);
    loadOnlineConfig();
    for (const service of Object.values(services)) service.init();
    SDKMgr.init(adapters);
    adapters.GismSDK.initSDK();
  },

  exitGame: signOut,
};
