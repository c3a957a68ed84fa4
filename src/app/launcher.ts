import { AudioManager } from '~/common/audio/AudioManager';
import { endApp, openAddress } from '~/common/native/device';
import { SDKMgr } from '~/common/native/SDKMgr';
import { type FormAnswer, HttpHelper, isDone, serviceUrl } from '~/common/net/HttpHelper';
import { signed } from '~/common/net/signing';
import { getDateNumber } from '~/common/tool/dayTimes';
import { loadScene, showPopNormalWindow } from '~/common/ui/screens';
import { isAndroid, settings } from '~/config/settings';
import { online, session } from '~/config/state';
import { clock } from '~/engine/clock';
import { Component } from '~/engine/component';
import { log } from '~/engine/log';
import { Pack, picturePack } from '~/engine/packs';
import { ports } from '~/engine/ports';
import { runModule } from '~/engine/runModule';
import { storage } from '~/engine/storage';
import type { Label } from '~/engine/widgets/label';
import type { ProgressBar } from '~/engine/widgets/progressBar';
import { handover } from './handover';

/** What "/patch.php" says of the installed app. */
interface UpdateAnswer extends FormAnswer {
  /** 1: there is a newer one. */
  is_update?: number | string;
  /** 1: the player may stay with the old one; 2: he may not. */
  update_state?: number | string;
  /** Which address to offer: 1 `version_path`, 2 `web_path`. */
  client_update?: number | string;
  web_path?: string;
  version_path?: string;
  version_content?: string;
}

/** The day on which an optional update was last offered. */
const OFFERED = 'checkAppUpdate.date';

/** Seconds until a platform that did not answer is asked again; the player is told when that does not help. */
const PAUSES = [1, 2];

/** Everything behind the first scene. */
const program = new Pack('program', async ([text]) => {
  // The pictures come while it starts and the player signs in.
  picturePack.load().catch(() => {});
  if (text) await runModule(text);
  return handover.Hall ?? (await import('./program')).Hall;
});

/** The first scene: asks for a newer app, starts the services and goes on to the next scene. */
export class launcher extends Component {
  m_status!: Label;
  m_progress!: ProgressBar;

  override start() {
    AudioManager.init();
    // The program comes while the platform answers; whoever waits for it is told if it can't be had.
    program.load().catch(() => {});
    this.checkAppUpdate(() => this.startGame());
  }

  override update() {
    this.m_progress.progress = program.share;
  }

  /** `goOn` runs once the installed app may be played. */
  private checkAppUpdate(goOn: () => void, [pause, ...later] = PAUSES) {
    const noAnswer = () => {
      if (pause === undefined) fail('检测更新失败，请检查网络后重试？');
      else clock.after(pause, () => this.checkAppUpdate(goOn, later));
    };
    const version = settings.isNative ? SDKMgr.getAppVersion() : '1.0.4';
    // It is asked for this very app.
    SDKMgr.getChannel();
    HttpHelper.post<UpdateAnswer>(
      serviceUrl('/patch.php'),
      signed({ version, appId: session.APP_ID, channel: session.APP_CHANNEL }),
      (ok, answer) => {
        if (!ok) noAnswer();
        else if (!isDone(answer)) fail(`${answer.msg || '检测版本错误'},错误码:${answer.code}`);
        else this.offerUpdate(answer, goOn);
      },
      noAnswer,
    );
  }

  private offerUpdate(answer: UpdateAnswer, goOn: () => void) {
    const today = String(getDateNumber());
    const state = Number(answer.is_update) === 1 ? Number(answer.update_state) : 0;
    const isForced = state === 2;
    if (!isForced && (state !== 1 || storage.get(OFFERED) === today)) {
      goOn();
      return;
    }
    if (!isForced) storage.set(OFFERED, today);
    const address = { 1: answer.version_path, 2: answer.web_path }[Number(answer.client_update)];
    showPopNormalWindow({
      contentText: answer.version_content || (isForced ? '强制更新' : '提醒更新'),
      rightBtnText: '确定',
      rightBtnCallBack: () => {
        if (address) openAddress(address);
        return 1000;
      },
      leftBtnText: '取消',
      leftBtnCallBack: isForced ? end : goOn,
    });
  }

  private async startGame() {
    try {
      const Hall = await program.load();
      // Without them a player who has an account here would be taken for a new one.
      this.m_status.text = '正在读取账号信息...';
      await ports.secretsOpening;
      const configured = Hall.init();
      // Only a clear "no" of the platform skips the download of newer files.
      if (isAndroid()) await configured;
      loadScene(isAndroid() && online.isUpdateCDN !== false ? 'hotUpdate' : 'login');
      return;
    } catch (error) {
      log.error('start failed:', error);
    }
    if (!this.isValid || (program.isGone && ports.renewApp())) return;
    // What the line kept back is asked for again; anything else needs a new start.
    const isLate = program.share < 1 && !program.isGone;
    fail('游戏资源加载失败，请检查网络后重试？', isLate ? () => this.startGame() : ports.restartApp);
  }
}

/** Where the app can't be ended, the question stays. */
function end() {
  endApp();
  return 1000;
}

/** Says why the game can't start, and offers to try again. */
function fail(reason: string, again = ports.restartApp) {
  showPopNormalWindow({
    contentText: reason,
    rightBtnText: '确定',
    rightBtnCallBack: () => void again(),
    leftBtnText: '取消',
    leftBtnCallBack: end,
  });
}
