import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { SDKMgr } from '~/common/native/SDKMgr';
import { loadScene } from '~/common/ui/screens';
import { game, session } from '~/config/state';

/** Back to the login, where nobody is signed in by himself. The connections stay; the login scene closes them. */
export function signOut() {
  AccountInfo.nickName = '';
  session.WX_HEAD_URL = '';
  session.isFastLogin = false;
  game.gameExitAgainEnter = false;
  SDKMgr.getSDK('GismSDK')?.exitGame();
  GoodsInfoDataCache.clearData();
  FishInfo.clearData();
  loadScene('login');
}
