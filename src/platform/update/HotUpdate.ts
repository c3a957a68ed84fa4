import { AudioManager } from '~/common/audio/AudioManager';
import type { NativeAssets, UpdateEvent } from '~/common/native/appShell';
import { loadScene, showPopNormalWindow } from '~/common/ui/screens';
import { isAndroid, settings } from '~/config/settings';
import type { Timer } from '~/engine/clock';
import { Component } from '~/engine/component';
import { attempt, log } from '~/engine/log';
import type { Node } from '~/engine/node';
import { ports } from '~/engine/ports';
import { storage } from '~/engine/storage';
import type { Label } from '~/engine/widgets/label';
import type { ProgressBar } from '~/engine/widgets/progressBar';
import { FETCHED, storageFolder } from './nativeAssets';

/** The stored list of folders in which the app looks for its files. */
const SEARCH_PATHS = 'HotUpdateSearchPaths';

const UPDATED = '更新成功，正在重启游戏...';
const CHECKED: Partial<Record<UpdateEvent['kind'], string>> = {
  noLocalManifest: '本地Manifest文件未找到',
  noRemoteManifest: '加载Manifest文件失败',
  upToDate: '已经是最新版本',
  newVersion: '找到新版本',
  // A download may go on after the player has chosen to try again.
  finished: UPDATED,
};
const DOWNLOADED: Partial<Record<UpdateEvent['kind'], string>> = {
  noLocalManifest: '未找到本地Manifest文件',
  noRemoteManifest: '下载Manifest文件失败',
  upToDate: '已更新到最新版本',
  finished: UPDATED,
  failed: '更新失败',
};

/** Whether the remote version is newer, part by part. If all parts are equal, the one with more parts is newer. */
export function isNewer(local: string, remote: string): boolean {
  const theirs = remote.split('.').map(Number);
  const ours = local.split('.').map(Number);
  const at = ours.findIndex((part, index) => part !== (theirs[index] ?? 0));
  return at < 0 ? theirs.length > ours.length : ours[at]! < (theirs[at] ?? 0);
}

const megabytes = (bytes: number) => `${(bytes / 1024 / 1024).toFixed(1)}MB`;

/** Seconds without a report from the app after which the player may go on without the update. */
const TIMEOUT = 10;

type OnEvent = (event: UpdateEvent) => void;

/** Replaces the app's files by newer ones and restarts it. If there are none, it goes on to the login. */
export class HotUpdate extends Component {
  prmopt!: Label;
  byte!: Label;
  percentLabel!: Label;
  progressBar!: ProgressBar;
  private timeout?: Timer;
  private question?: Node;
  private isDownloading = false;
  /** How many were downloaded so far. */
  private bytes = 0;
  /** The version that the native side has found. */
  private remote = '';

  override start() {
    const assets = globalThis.appShell?.assets;
    if (settings.isNative && assets) this.checkUpdate(assets);
    else this.scheduleOnce(goOn, 1);
  }

  private checkUpdate(assets: NativeAssets) {
    this.isDownloading = false;
    this.prmopt.text = '正在检查版本信息';
    const isWorthIt = (local: string, remote: string) => {
      this.remote = remote;
      return isNewer(local, remote);
    };
    this.follow(assets, CHECKED, '加载Manifest文件失败', (onEvent) => {
      if (assets.loadManifest(storageFolder(assets))) assets.check(isWorthIt, onEvent);
      else this.fail('Failed to load local manifest ...');
    });
  }

  private hotUpdate(assets: NativeAssets) {
    if (this.isDownloading) return;
    this.isDownloading = true;
    this.prmopt.text = '正在下载资源中...';
    this.progressBar.node.active = true;
    this.follow(assets, DOWNLOADED, '更新失败', (onEvent) => assets.download(isAndroid() ? 2 : 32, onEvent));
  }

  /**
   * Shows the app's reports, until one that is named in `words` ends the step. After an error or a timeout the player
   * chooses what to do; if another report comes, the question closes again.
   */
  private follow(assets: NativeAssets, words: typeof CHECKED, failure: string, begin: (onEvent: OnEvent) => void) {
    let isOver = false;
    const restartTimeout = () => {
      this.question?.destroy();
      this.timeout?.cancel();
      this.timeout = this.scheduleOnce(() => this.fail(failure), TIMEOUT);
    };
    restartTimeout();
    const onEvent: OnEvent = (event) => {
      if (isOver || !this.isValid) return;
      // A stalled download may still repeat its last report.
      if (event.kind !== 'progress' || event.bytes !== this.bytes) restartTimeout();
      this.show(event);
      const word = words[event.kind];
      if (!word) return;
      isOver = true;
      this.prmopt.text = word;
      this.timeout?.cancel();
      this.end(assets, event.kind, word);
    };
    try {
      begin(onEvent);
    } catch (error) {
      log.error('the update failed:', error);
      this.fail(failure);
    }
  }

  private show(event: UpdateEvent) {
    if (event.kind === 'progress') this.showProgress(event);
    else if (event.kind === 'fileFailed') this.prmopt.text = `更新文件错误 ${event.file ?? ''}, ${event.message ?? ''}`;
    else if (event.kind === 'unpackingFailed') this.prmopt.text = event.message;
  }

  private end(assets: NativeAssets, kind: UpdateEvent['kind'], word: string) {
    if (kind === 'upToDate') {
      storage.remove(FETCHED);
      // The last download may have finished when the player no longer waited for it.
      if (putNewestFirst(assets)) restart();
      else goOn();
    } else if (kind === 'finished') {
      storage.set(FETCHED, this.remote);
      putNewestFirst(assets);
      restart();
    } else if (kind !== 'newVersion') this.fail(word);
    else if (storage.get(FETCHED) !== this.remote) this.hotUpdate(assets);
    else {
      log.error(`version ${this.remote} was fetched before, but the app has not put it in place`);
      goOn();
    }
  }

  private showProgress({ ratio = 0, bytes, totalBytes }: UpdateEvent & { kind: 'progress' }) {
    this.bytes = bytes;
    const rounded = Math.round(ratio * 100) / 100;
    this.progressBar.progress = rounded;
    this.percentLabel.text = `${Math.round(rounded * 100)}%`;
    this.byte.text = `${megabytes(bytes)} / ${megabytes(totalBytes)}`;
  }

  /** Lets the player choose, since the game also runs with its old files. */
  private fail(reason: string) {
    this.timeout?.cancel();
    this.question = showPopNormalWindow({
      contentText: reason,
      rightBtnText: '重试',
      rightBtnCallBack: () => this.start(),
      leftBtnText: '进入游戏',
      leftBtnCallBack: goOn,
    });
  }
}

const goOn = () => loadScene('login');

/**
 * Lets the app look for its files in the newest folder first, at all starts from now on. Folders of older downloads leave
 * the list. True if a restart is needed and will help: a full store mustn't restart the game for ever.
 */
function putNewestFirst(assets: NativeAssets) {
  return attempt('putting the new files first', () => {
    const folder = storageFolder(assets);
    const isDownloaded = (path: string) => path.includes(folder);
    const inUse = assets.loadManifest(folder)?.searchPaths ?? [];
    const installed = assets.searchPaths.filter((path) => !isDownloaded(path));
    // Some apps add their own folder to the list at each start.
    const paths = [...new Set([...inUse.filter(isDownloaded), ...installed])];
    const list = JSON.stringify(paths);
    if (!inUse.length || list === JSON.stringify(assets.searchPaths)) return false;
    const isRepeated = storage.get(SEARCH_PATHS) === list;
    assets.searchPaths = paths;
    storage.set(SEARCH_PATHS, list);
    return !isRepeated && storage.get(SEARCH_PATHS) === list;
  });
}

function restart() {
  AudioManager.setStopMusic();
  AudioManager.setStopAllEffect();
  ports.restartApp();
}
