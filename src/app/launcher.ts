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

/** The answer of "/patch.php" about the installed app. */
interface UpdateAnswer extends FormAnswer {
  /** 1: there is a newer app. */
  is_update?: number | string;
  /** 1: the update is optional, 2: it is required. */
  update_state?: number | string;
  /** Which address to offer: 1 `version_path`, 2 `web_path`. */
  client_update?: number | string;
  web_path?: string;
  version_path?: string;
  version_content?: string;
}

/** The day on which an optional update was last offered. */
const OFFERED = 'checkAppUpdate.date';

/** Seconds before each new try, if the platform doesn't answer. After the last one the player sees a message. */
const PAUSES = [1, 2];

/** Seconds that the start waits for the tokens on this device: some browsers never say that they keep none. */
const SECRETS_TIMEOUT = 10;

/** Seconds that the start waits for the platform's switches. */
const CONFIG_TIMEOUT = 1;

/** All the code that the first scene doesn't need. */
const program = new Pack('program', async ([text], [file]) => {
  // Loads the pictures while the program starts and the player signs in.
  picturePack.load().catch(() => {});
  if (text) await runModule(text, file!);
  return handover.Hall ?? (await import('./program')).Hall;
});

/** The first scene: checks for a newer app, starts the services and opens the next scene. */
export class launcher extends Component {
  m_status!: Label;
  m_progress!: ProgressBar;

  override start() {
    AudioManager.init();
    // Loads the program while the platform answers. If that fails, `startGame` shows it.
    program.load().catch(() => {});
    this.checkAppUpdate(() => this.startGame());
  }

  override update() {
    this.m_progress.progress = program.share;
  }

  /** Calls `goOn` if the installed app may be played. */
  private checkAppUpdate(goOn: () => void, [pause, ...later] = PAUSES) {
    const noAnswer = () => {
      if (pause === undefined) fail('检测更新失败，请检查网络后重试？');
      else clock.after(pause, () => this.checkAppUpdate(goOn, later));
    };
    const version = settings.isNative ? SDKMgr.getAppVersion() : '1.0.4';
    // Sets the app's id and channel, which the request contains.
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
      // Without its token, an account on this device would not be found, and the player would start as a new one.
      this.m_status.text = '正在读取账号信息...';
      await Promise.race([ports.secretsOpening, clock.wait(SECRETS_TIMEOUT)]);
      const configured = Hall.init();
      // Newer files are downloaded, unless the platform clearly says no in time.
      if (isAndroid()) {
        this.m_status.text = '正在检查版本信息';
        await Promise.race([configured, clock.wait(CONFIG_TIMEOUT)]);
      }
      // The next scene is as high as the window when it opens, and the login may sign in by itself.
      await ports.windowOpening;
      loadScene(isAndroid() && online.isUpdateCDN !== false ? 'hotUpdate' : 'login');
      return;
    } catch (error) {
      log.error('start failed:', error);
    }
    if (!this.isValid || (program.isGone && ports.renewApp())) return;
    // If files are missing, loading them again may help. Anything else needs a restart.
    const isLate = program.share < 1 && !program.isGone;
    fail('游戏资源加载失败，请检查网络后重试？', isLate ? () => this.startGame() : ports.restartApp);
  }
}

/** Ends the app. Where that is impossible, the question stays open. */
function end() {
  endApp();
  return 1000;
}

/** Shows why the game can't start, and offers to try again. */
function fail(reason: string, again = ports.restartApp) {
  showPopNormalWindow({
    contentText: reason,
    rightBtnText: '确定',
    rightBtnCallBack: () => void again(),
    leftBtnText: '取消',
    leftBtnCallBack: end,
  });
}
