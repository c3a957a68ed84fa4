/*
 * Copies functions, managers and constants onto `globalThis`, so that code outside the modules can
 * call them by name. Some are grouped in objects such as `Hall`, while the exports of whole
 * modules are spread flat, each becoming a global of its own. Renaming an export in one of those
 * modules therefore changes the name that the outside has to use. The language tables are merged
 * into `i18n` last.
 */
import { CMD_FISH } from '~/common/define/CMD_FISH';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallEvent } from '~/common/define/event_define';
import { languages } from '~/common/define/languages';
import { GameConnection, HallConnection } from '~/common/net/connections';
import { HttpHelper } from '~/common/net/HttpHelper';
import { getSignedPostBody, SendWebMd5String } from '~/common/net/signing';
import * as payments from '~/common/sdk/AppPurchaseRelate';
import * as appStore from '~/common/sdk/applePay';
import * as channelSDK from '~/common/sdk/channels/SdkPlatform';
import { buy } from '~/common/sdk/purchase';
import { SDKMgr } from '~/common/sdk/SDKMgr';
import * as device from '~/common/sdk/ToolFunction';
import { AudioManager } from '~/common/tool/AudioManager';
import * as dialogs from '~/common/tool/dialogs';
import { ScrollMessageManager } from '~/common/tool/ScrollMessageManager';
import * as tools from '~/common/tool/tools';
import { showNetworkState, showPopNormalWindow, showRewardLayer, showTips } from '~/common/tool/ui';
import { BindTool } from '~/engine/observable';
import { VipExperienceFortManager } from '~/game/fire/VipExperienceFortManager';
import { DataCacheManager } from '~/game/world/DataCacheManager';
import { FishGroupManager } from '~/game/world/FishGroupManager';
import { FishManager } from '~/game/world/FishManager';
import { FishMatrixManager } from '~/game/world/FishMatrixManager';
import { FishPathManager } from '~/game/world/FishPathManager';
import * as entries from '~/platform/entries';
import * as reports from '~/platform/UnitedPlatFormLogin';
import { WebHttpHelper } from '~/platform/WebHttpHelper';
import { WebPlatformRuntime } from '~/platform/WebPlatformRuntime';
import { services } from './services';

/**
 * These become members of `Hall`, where they replace a member of the same name that the caller
 * passed in.
 */
const messages = { ...dialogs, showTips, showNetworkState, showPopNormalWindow, showRewardLayer };

/** Puts the program where the native shell, host pages and the console reach it: by name. `src/` never reads it there. */
export function publish(Hall: object) {
  const outside = globalThis as { i18n?: { languages?: object } };
  // Later arguments win: an export of `reports` would replace a global of the same name from
  // `tools`. Values are copied once, so a module variable reassigned afterwards keeps its old
  // value out there.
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
  // An `i18n` object that already exists is kept, with its other fields.
  outside.i18n ??= {};
  // Languages already there stay, except where `languages` has the same key.
  outside.i18n.languages = { ...outside.i18n.languages, ...languages };
}
