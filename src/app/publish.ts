/*
 * Copies services, managers, constants and helper functions onto `globalThis` in one
 * `Object.assign`, so they share a flat namespace with whatever the page has put there. The
 * message functions are grouped apart and reached as members of `Hall` instead. Afterwards the
 * language tables are merged into the global `i18n` object.
 */
import { AudioManager } from '~/common/audio/AudioManager';
import { ScrollMessageManager } from '~/common/broadcast/ScrollMessageManager';
import { CMD_FISH } from '~/common/define/CMD_FISH';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallEvent } from '~/common/define/event_define';
import { languages } from '~/common/define/languages';
import { storeEarlyCalls } from '~/common/native/earlyCalls';
import { SDKMgr } from '~/common/native/SDKMgr';
import { GameConnection, HallConnection } from '~/common/net/connections';
import { HttpHelper } from '~/common/net/HttpHelper';
import { getSignedPostBody, SendWebMd5String } from '~/common/net/signing';
import { showBusy, showPopNormalWindow, showRewardLayer, showTips } from '~/common/ui/screens';
import { BindTool } from '~/engine/observable';
import { VipExperienceFortManager } from '~/game/fire/VipExperienceFortManager';
import { DataCacheManager } from '~/game/world/DataCacheManager';
import { FishGroupManager } from '~/game/world/FishGroupManager';
import { FishManager } from '~/game/world/FishManager';
import { FishMatrixManager } from '~/game/world/FishMatrixManager';
import { FishPathManager } from '~/game/world/FishPathManager';
import * as payments from '~/platform/payment/AppPurchaseRelate';
import * as appStore from '~/platform/payment/applePay';
import { buy } from '~/platform/payment/purchase';
import * as channelSDK from '~/platform/sdk/channels/SdkPlatform';
import * as reports from '~/platform/web/UnitedPlatFormLogin';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { WebPlatformRuntime } from '~/platform/web/WebPlatformRuntime';
import * as dialogs from './outside/dialogs';
import * as entries from './outside/entries';
import { fishShadow } from './outside/fishShadow';
import { quanPingArmatureLayer } from './outside/quanPingArmatureLayer';
import * as device from './outside/ToolFunction';
import * as tools from './outside/tools';
import { services } from './services';

/**
 * `showBusy` goes out under another name, `showNetworkState`, so renaming a key here breaks
 * callers that the type checker can't see.
 */
const messages = { ...dialogs, showTips, showNetworkState: showBusy, showPopNormalWindow, showRewardLayer };

/**
 * Makes the program global, by name, for the phone app, host pages and the console. Code in `src/` never reads it
 * there.
 */
export function publish(Hall: object) {
  const outside = globalThis as { i18n?: { languages?: object } };
  // Sources are applied from left to right, so where two have the same name the later one wins.
  // Module exports are copied by value at this moment: an export reassigned later keeps its old
  // value here. `Hall` is a new object, in which a message function replaces a member of the same
  // name, and the object passed in stays unchanged.
  Object.assign(
    outside,
    services,
    {
      Hall: { ...Hall, ...messages },
      BindTool,
      HallConnection,
      GameConnection,
      SDKMgr,
      AudioManager,
      ScrollMessageManager,
      buy,
    },
    { FishManager, FishPathManager, FishGroupManager, FishMatrixManager, DataCacheManager, VipExperienceFortManager },
    { fishShadow, quanPingArmatureLayer },
    { CMD_HALL, CMD_GAME, CMD_FISH, HallEvent },
    { HttpHelper, WebHttpHelper, WebPlatformRuntime, getSignedPostBody, SendWebMd5String },
    tools,
    payments,
    appStore,
    channelSDK,
    device,
    entries,
    reports,
  );
  storeEarlyCalls();
  // An `i18n` object that exists already is kept, with its other members.
  outside.i18n ??= {};
  // Languages from before stay unless the program has the same key. Spreading undefined adds
  // nothing, so this also works on the empty object.
  outside.i18n.languages = { ...outside.i18n.languages, ...languages };
}
