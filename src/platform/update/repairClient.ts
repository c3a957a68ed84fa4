import { showPopNormalWindow } from '~/common/ui/screens';
import { attempt } from '~/engine/log';
import { ports } from '~/engine/ports';
import { storage } from '~/engine/storage';
import { FETCHED, storageFolder } from './nativeAssets';

/** Offers to delete all downloaded files, so that the app starts with its installed ones. */
export function repairClient() {
  showPopNormalWindow({
    contentText: '客户端将进行资源修复，确认执行修复流程？',
    rightBtnText: '确定',
    rightBtnCallBack: () => {
      const assets = globalThis.appShell?.assets;
      if (assets) attempt('the repair', () => assets.removeFolder(storageFolder(assets)));
      storage.remove(FETCHED);
      ports.restartApp();
    },
    leftBtnText: '取消',
  });
}
