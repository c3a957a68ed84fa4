import { showPopNormalWindow } from '~/common/ui/screens';
import { settings } from '~/config/settings';
import { ports } from '~/engine/ports';
import { storageFolder } from './nativeAssets';

/** Offers to drop all downloaded files, so that the app starts with those it was installed with. */
export function repairClient() {
  showPopNormalWindow({
    contentText: '客户端将进行资源修复，确认执行修复流程？',
    rightBtnText: '确定',
    rightBtnCallBack: () => {
      const assets = globalThis.appShell?.assets;
      if (settings.isNative && assets) assets.removeFolder(storageFolder(assets));
      ports.restartApp();
    },
    leftBtnText: '取消',
  });
}
