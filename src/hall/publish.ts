import { languages } from '~/common/define/languages';
import { GameConnection, HallConnection } from '~/common/net/connections';
import * as payments from '~/common/sdk/AppPurchaseRelate';
import * as appStore from '~/common/sdk/applePay';
import * as channelSDK from '~/common/sdk/channels/SdkPlatform';
import { SDKMgr } from '~/common/sdk/SDKMgr';
import { AudioManager } from '~/common/tool/AudioManager';
import { buy } from '~/common/tool/purchase';
import { ScrollMessageManager } from '~/common/tool/ScrollMessageManager';
import { DataCacheManager } from '~/game/world/DataCacheManager';
import { FishGroupManager } from '~/game/world/FishGroupManager';
import { FishManager } from '~/game/world/FishManager';
import { FishMatrixManager } from '~/game/world/FishMatrixManager';
import * as signIns from '~/platform/UnitedPlatFormLogin';
import { services } from './services';

/** Puts the program where the native shell, host pages and the console reach it: by name. `src/` never reads it there. */
export function publish(Hall: object) {
  const outside = globalThis as { i18n?: { languages?: object } };
  Object.assign(
    outside,
    services,
    { Hall, HallConnection, GameConnection, SDKMgr, AudioManager, ScrollMessageManager, buy },
    { FishManager, FishGroupManager, FishMatrixManager, DataCacheManager },
    payments,
    appStore,
    channelSDK,
    signIns,
  );
  outside.i18n ??= {};
  outside.i18n.languages = { ...outside.i18n.languages, ...languages };
}
