import { signOut } from '~/account/signOut';
import { SDKMgr } from '~/common/native/SDKMgr';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import { adapters } from '~/platform/sdk/adapters';
import { loadOnlineConfig } from '~/platform/web/onlineConfig';
import { publish } from './publish';
import { services } from './services';

/** Composes the program and starts it. */
export const Hall = {
  /** Starts every service, once. Resolves after the first try to load the platform's switches. */
  init() {
    loadSchemas();
    publish(Hall);
    const configured = loadOnlineConfig();
    for (const service of Object.values(services)) service.init();
    SDKMgr.init(adapters);
    adapters.GismSDK.initSDK();
    return configured;
  },

  exitGame: signOut,
};
