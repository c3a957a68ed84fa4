import { AudioManager } from '~/common/audio/AudioManager';
import type { NativeAssets, UpdateEvent } from '~/common/native/appShell';
import { loadScene, showPopNormalWindow } from '~/common/ui/screens';
import { isAndroid, settings } from '~/config/settings';
import { Component } from '~/engine/component';
import { ports } from '~/engine/ports';
import { storage } from '~/engine/storage';
import type { Label } from '~/engine/widgets/label';
import type { ProgressBar } from '~/engine/widgets/progressBar';
import { storageFolder } from './nativeAssets';

/** The stored list of folders in which the app looks for its files. */
const SEARCH_PATHS = 'HotUpdateSearchPaths';

const CHECKED: Partial<Record<UpdateEvent['kind'], string>> = {
  noLocalManifest: '本地Manifest文件未找到',
  noRemoteManifest: '加载Manifest文件失败',
  upToDate: '已经是最新版本',
  newVersion: '找到新版本',
};
const DOWNLOADED: Partial<Record<UpdateEvent['kind'], string>> = {
  noLocalManifest: '未找到本地Manifest文件',
  noRemoteManifest: '下载Manifest文件失败',
  upToDate: '已更新到最新版本',
  finished: '更新成功，正在重启游戏...',
  failed: '更新失败',
};

/** Whether a remote version is newer, part by part; one with more parts is, too. */
export function isNewer(local: string, remote: string): boolean {
  const theirs = remote.split('.').map(Number);
  const ours = local.split('.').map(Number);
  const at = ours.findIndex((part, index) => part !== (theirs[index] ?? 0));
  return at < 0 ? theirs.length > ours.length : ours[at]! < (theirs[at] ?? 0);
}

const megabytes = (bytes: number) => `${(bytes / 1024 / 1024).toFixed(1)}MB`;

/** Replaces the installed app's files by newer ones, then restarts it; up to date, it goes on to the login. */
export class HotUpdate extends Component {
  prmopt!: Label;
  byte!: Label;
  percentLabel!: Label;
  progressBar!: ProgressBar;

  override start() {
    const assets = globalThis.appShell?.assets;
    if (settings.isNative && assets) this.checkUpdate(assets);
    else this.scheduleOnce(goOn, 1);
  }

  private checkUpdate(assets: NativeAssets) {
    if (!assets.loadManifest(storageFolder(assets))) {
      this.fail('Failed to load local manifest ...');
      return;
    }
    this.prmopt.text = '正在检查版本信息';
    assets.check(isNewer, (event) => {
      const text = CHECKED[event.kind];
      if (!text || !this.isValid) return;
      this.prmopt.text = text;
      if (event.kind === 'upToDate') goOn();
      else if (event.kind === 'newVersion') this.hotUpdate(assets);
      else this.fail(text);
    });
  }

  private hotUpdate(assets: NativeAssets) {
    this.prmopt.text = '正在下载资源中...';
    this.progressBar.node.active = true;
    assets.download(isAndroid() ? 2 : 32, (event) => {
      if (!this.isValid) return;
      if (event.kind === 'progress') this.showProgress(event);
      else if (event.kind === 'fileFailed')
        this.prmopt.text = `更新文件错误 ${event.file ?? ''}, ${event.message ?? ''}`;
      else if (event.kind === 'unpackingFailed') this.prmopt.text = event.message;
      const text = DOWNLOADED[event.kind];
      if (!text) return;
      this.prmopt.text = text;
      if (event.kind === 'finished') restart(assets);
      else if (event.kind === 'upToDate') goOn();
      else this.fail(text);
    });
  }

  private showProgress({ ratio = 0, bytes, totalBytes }: UpdateEvent & { kind: 'progress' }) {
    const rounded = Math.round(ratio * 100) / 100;
    this.progressBar.progress = rounded;
    this.percentLabel.text = `${Math.round(rounded * 100)}%`;
    this.byte.text = `${megabytes(bytes)} / ${megabytes(totalBytes)}`;
  }

  /** The game also runs with the files that are there. */
  private fail(reason: string) {
    showPopNormalWindow({
      contentText: reason,
      rightBtnText: '重试',
      rightBtnCallBack: () => this.start(),
      leftBtnText: '进入游戏',
      leftBtnCallBack: goOn,
    });
  }
}

const goOn = () => loadScene('login');

/** From the next start on the downloaded files come first. */
function restart(assets: NativeAssets) {
  const downloaded = assets.loadManifest(storageFolder(assets))?.searchPaths ?? [];
  assets.searchPaths = [...new Set([...downloaded, ...assets.searchPaths])];
  storage.set(SEARCH_PATHS, JSON.stringify(assets.searchPaths));
  AudioManager.setStopMusic();
  AudioManager.setStopAllEffect();
  ports.restartApp();
}
