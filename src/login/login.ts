import { FULL, isGuest, type SavedAccountRecord, titleOf, UserInfoDataManager } from '~/account/UserInfoDataManager';
import { AudioManager } from '~/common/audio/AudioManager';
import { openNoticeBoard } from '~/common/broadcast/noticeBoard';
import { AccountInfo, SIGN_IN_AGAIN } from '~/common/datamodel/hall/AccountInfo';
import { ServerInfo } from '~/common/datamodel/hall/ServerInfo';
import { UIManager } from '~/common/datamodel/hall/UIManager';
import { SystemMessageInfo } from '~/common/datamodel/SystemMessageInfo';
import { HallEvent } from '~/common/define/event_define';
import { SMT_EJECT } from '~/common/define/systemMessages';
import { endApp } from '~/common/native/device';
import { makeEarlyCalls } from '~/common/native/earlyCalls';
import { PlatformHelper } from '~/common/native/native';
import { SDKMgr } from '~/common/native/SDKMgr';
import { HallConnection, STATUS_CONNECTED, STATUS_CONNECTING } from '~/common/net/connections';
import { isDone, SIGN_IN_TIMEOUT } from '~/common/net/HttpHelper';
import { ADULT } from '~/common/ui/minors';
import { isCovered, loadScene, openPrefab, showBusy, showPopNormalWindow, showTips } from '~/common/ui/screens';
import { headPicture } from '~/common/widget/assets';
import { isAndroid, isReviewed } from '~/config/settings';
import { online, session, TOP_LAYER_ZORDER, WECHAT } from '~/config/state';
import { by, sequence } from '~/engine/actions';
import { clock, type Timer } from '~/engine/clock';
import { Component } from '~/engine/component';
import { director } from '~/engine/director';
import { bus } from '~/engine/events';
import { log } from '~/engine/log';
import type { Node } from '~/engine/node';
import { forgetPlayer } from '~/engine/observable';
import { picturePack } from '~/engine/packs';
import { ports } from '~/engine/ports';
import { presence } from '~/engine/presence';
import type { Label } from '~/engine/widgets/label';
import type { Sprite } from '~/engine/widgets/sprite';
import type { Toggle } from '~/engine/widgets/toggle';
import { PlatformThirdLogin } from '~/platform/sdk/channels/SdkPlatform';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { WebPlatform } from '~/platform/web/WebPlatform';
import { askForInviter, reportInviter } from './installAttribution';
import { isTestingData, tapToSwitch } from './testServers';

/** Seconds until the game signs in by itself. */
const COUNTDOWN = 5;
/** Seconds until it gives up waiting for the hall. After each timeout the next login has more. */
const TIMEOUT = { first: 8, more: 4, most: 20 };
/** Seconds between two checks of whether the service runs again. */
const POLL = 5;
/**
 * The hall says that the service stops before the platform does. This many checks may find it running until the player
 * is told that the update is finished.
 */
const EARLY_CHECKS = 24;

/**
 * The login scene. The player signs in on the web platform, then the game logs in to the hall. When the hall has sent
 * its rooms, the hall scene opens.
 */
export class login extends Component {
  /** All controls but the logo. */
  m_controls!: Node;
  m_account!: Node;
  m_accountHead!: Sprite;
  m_accountLabel!: Label;
  m_agreement!: Node;
  m_xieyi!: Toggle;
  m_timeLabel!: Label;
  m_versionLabel!: Label;

  private countdown?: Timer;
  /** Keeps all touches while the player waits. */
  private loginStation?: Node;
  /** The session that was last sent to the hall, and when. */
  private sent = { session: '', time: 0 };
  private timeout = TIMEOUT.first;
  /** True from a login until the hall has sent its rooms. */
  private awaitsRooms = false;

  override onLoad() {
    session.popViewFromLogin = true;
    forgetPlayer();

    this.m_versionLabel.text = session.appJsVersion;
    this.m_timeLabel.node.active = false;
    this.m_agreement.active = !isReviewed();
    // A player with an account on this device has agreed before.
    this.m_xieyi.isChecked = isReviewed() || Boolean(UserInfoDataManager.getSelectUserInfo());
    this.showUserAccount();
    this.onEnter();
    HallConnection.closeConnect();
    if (this.checkService()) this.fastLogin();
    askForInviter();
  }

  override start() {
    AudioManager.playMusic('audio/bgm_home', true);
    // Has the hall's background painted in advance.
    picturePack.load().then(
      () => bus.fire('pictureExpected', 'hall/bg/hall'),
      () => {},
    );
    makeEarlyCalls();
  }

  // Ways to sign in

  onClickGuestLogin() {
    if (!this.checkService() || !this.checkAgreement()) return;
    this.stopCountdown();
    const account = UserInfoDataManager.getSelectUserInfo();
    if (account) this.signIn(account);
    else this.signUpGuest();
  }

  private signUpGuest() {
    if (!this.checkCount()) return;
    // A distribution channel knows its players, so they need no guests.
    if (PlatformThirdLogin()) return;
    this.awaitPlatform();
    session.MyUserInfo.loginType = 1;
    WebHttpHelper.requestVisitorLogin();
  }

  onClickPhoneLogin() {
    if (this.checkService() && this.checkCount() && this.checkAgreement()) this.open('phoneLogin');
  }

  onClickAccountLogin() {
    if (this.checkCount()) this.open('accountLogin');
  }

  onClickAccountList() {
    this.open('chooseAccount');
  }

  /** Signs in with the account used last, after a countdown that any touch stops. */
  private fastLogin() {
    const account = UserInfoDataManager.getSelectUserInfo();
    // Without a token another app would open by itself.
    if (!account?.loginSign || !session.isFastLogin || isTestingData()) return;
    let left = COUNTDOWN;
    this.touch({ start: () => this.stopCountdown(), late: true });
    this.countdown = this.schedule(() => {
      // A page that the browser has opened unseen would throw the player out on his other device.
      if (presence.isHidden) return;
      // The player is reading something, or has asked for help.
      if (isCovered()) {
        this.stopCountdown();
        return;
      }
      this.m_timeLabel.text = `${left}s`;
      this.m_timeLabel.node.active = true;
      if (left-- > 0) return;
      this.stopCountdown();
      if (this.checkService()) this.signIn(account);
    }, 1);
  }

  private stopCountdown() {
    this.countdown?.cancel();
    this.m_timeLabel.node.active = false;
  }

  private signIn(account: SavedAccountRecord, isRetry = false) {
    if (!account.loginSign && this.signInOutside(account)) return;
    this.awaitPlatform();
    WebHttpHelper.requestQuestLogin(account.pid, account.loginSign, () => {
      // WeChat knows its players without a token. It is asked at the next tap.
      if (account.wechatAccount && account.loginSign) account.loginSign = '';
      else if (isGuest(account)) this.offerNewGuest(account, isRetry);
    });
  }

  /**
   * Players of a distribution channel and of WeChat may have no token: the channel or WeChat asks them again. They may
   * take their time there, so the game doesn't wait.
   */
  private signInOutside({ loginType, wechatAccount }: SavedAccountRecord) {
    if (PlatformThirdLogin()) return true;
    // Older records don't name his account at WeChat. Only the Android app can ask for it.
    const isByWechat = (wechatAccount !== '' || loginType === WECHAT) && PlatformHelper.isNativeAndroid();
    if (isByWechat) SDKMgr.getSDK('wechat')?.wxLogin();
    return isByWechat;
  }

  /** A guest has no other way to sign in. He decides whether to try again, or to leave his account for a new one. */
  private offerNewGuest(account: SavedAccountRecord, isRetry: boolean) {
    showPopNormalWindow({
      contentText: `游客账号${titleOf(account)}暂时无法登录，可稍后重试，也可以使用新的游客账号进入游戏`,
      rightBtnText: '重试',
      // Another window may have stored a newer token, which is read at the start only. A page that can't store tokens
      // would lose the guest's only one.
      rightBtnCallBack: () => void (isRetry && ports.keepsSecrets ? ports.restartApp() : this.signIn(account, true)),
      leftBtnText: '新游客',
      leftBtnCallBack: () => this.signUpGuest(),
      // The cross would count as the left button.
      hideCloseBtn: true,
    });
  }

  private open(name: 'phoneLogin' | 'accountLogin' | 'chooseAccount') {
    this.stopCountdown();
    // After a timeout the hall may still answer, and would take the player away.
    HallConnection.closeConnect();
    openPrefab(name, this.node);
  }

  /** Like the other checks, it shows the player what is missing. The agreement also shakes. */
  private checkAgreement() {
    const { isChecked } = this.m_xieyi;
    if (!isChecked) {
      showTips('请勾选用户协议！');
      const aside = (x: number) => by(0.06, { x });
      this.m_agreement.runAction(sequence(aside(-14), aside(28), aside(-28), aside(28), aside(-14)));
    }
    return isChecked;
  }

  private checkCount() {
    const isFull = UserInfoDataManager.isFull();
    if (isFull) showTips(FULL);
    return !isFull;
  }

  /** Covers the scene until the platform has answered. The hall must no longer answer an earlier login meanwhile. */
  private awaitPlatform(seconds = SIGN_IN_TIMEOUT + 1) {
    HallConnection.closeConnect();
    // The request ends first, and tells the player why.
    this.wait(seconds);
  }

  /** Covers the scene for these seconds at most. 0 means no limit. */
  private wait(seconds: number, onSilence = () => {}) {
    this.stopWaiting();
    const onTimeout = () => {
      showTips('游戏连接超时，请重新登录！');
      onSilence();
    };
    this.loginStation = showBusy('登录中请稍后', { seconds, onTimeout });
  }

  private stopWaiting() {
    this.loginStation?.destroy();
  }

  private showUserAccount() {
    const account = UserInfoDataManager.getSelectUserInfo();
    this.m_account.active = Boolean(account);
    if (!account) return;
    this.m_accountLabel.text = titleOf(account);
    this.m_accountHead.path = headPicture(account.faceID);
  }

  // From the web platform to the hall

  private onEnter() {
    this.listen('clickLogin', (account) => this.signIn(account));
    this.listen('refreshUI', () => this.showUserAccount());
    this.listen('signInBegun', () => this.stopCountdown());
    // Each of the requests to WeChat and to the platform has a limit of its own.
    this.listen('signingIn', () => this.awaitPlatform(0));
    this.listen(SIGN_IN_AGAIN, () => this.awaitPlatform());
    this.listen(HallEvent.LOGIN_FAIL, () => this.stopWaiting());
    this.listen('loginRefused', () => HallConnection.closeConnect());
    this.bind(AccountInfo, 'loginResult', () => this.stopWaiting());
    this.bind(AccountInfo, 'userInfoAccount', reportInviter);
    this.bind(HallConnection, 'socketStatus', ({ value }) => {
      if (value === STATUS_CONNECTED) this.logIn();
      else if (value === STATUS_CONNECTING) {
        // A new connection needs a login, even with the same session. The attempt itself has a limit.
        this.sent.session = '';
        this.wait(0);
      } else {
        this.stopWaiting();
        showTips('服务器连接失败，请检测网络！');
      }
    });
    this.bind(ServerInfo, 'nodeItemList', () => {
      // The hall may send the list again at any time.
      if (this.awaitsRooms) this.loginSuccess();
      this.awaitsRooms = false;
    });
    // The platform's switches may arrive after this scene has opened.
    this.listen('onlineConfigCame', () => this.m_controls.active && this.checkService());
    this.bind(SystemMessageInfo, 'msgRresh', ({ value }) => {
      if (value === SMT_EJECT) openNoticeBoard(this.node);
    });
    this.listen('stopServer', () => openPrefab('gongGao', this.node, { before: (board) => board.setCloseNode(false) }));
  }

  /** Sends each session to the hall once: a connection that was already open reports its status again. */
  private logIn() {
    const { SessionId, MyUserInfo } = session;
    if (this.sent.session === SessionId && clock.now - this.sent.time < 3) return;
    this.sent = { session: SessionId, time: clock.now };
    // What waits from an earlier visit may be hours old.
    SystemMessageInfo.messages = {};
    this.awaitsRooms = true;
    this.wait(this.timeout, () => {
      this.timeout = Math.min(this.timeout + TIMEOUT.more, TIMEOUT.most);
    });
    AccountInfo.nickName ||= MyUserInfo.account;
    if (isAndroid() && MyUserInfo.loginType === WECHAT) {
      AccountInfo.sendLoginRequest(AccountInfo.nickName);
      // An empty address would delete the picture that the hall knows.
      if (session.WX_HEAD_URL) AccountInfo.sendSetPlatformFaceRequest(session.WX_HEAD_URL);
    } else AccountInfo.sendSimulatorLoginRequest(AccountInfo.nickName);
  }

  /** The hall has sent its rooms. The player may still have to prove his name or his age. */
  private loginSuccess() {
    const { card_no_switch, isRealName, open_position } = session.MyUserInfo;
    if (card_no_switch === 2 && !isRealName) {
      this.stopWaiting();
      UIManager.showRealName(() => this.checkAge());
    } else if (card_no_switch === 2 && open_position === 1) this.checkAge();
    else this.enterHall();
  }

  private checkAge() {
    if (session.MyUserInfo.age >= ADULT) {
      this.enterHall();
      return;
    }
    this.stopWaiting();
    showPopNormalWindow({
      contentText: '未满18周岁，无法进入游戏，如有疑问请联系客服',
      rightBtnText: '确定',
      rightBtnCallBack: () => {
        endApp();
        return 1000;
      },
      leftBtnText: '取消',
    });
  }

  /** Opens the hall as soon as its pictures are loaded. */
  private async enterHall() {
    const isWaiting = picturePack.share < 1;
    if (isWaiting) this.stopWaiting();
    const progress = isWaiting && openPrefab('loadProgressLayer', director.scene, { order: TOP_LAYER_ZORDER + 100 });
    try {
      await picturePack.load();
      if (this.isValid) loadScene('hallLayer');
    } catch (error) {
      log.error("the pictures can't be loaded:", error);
      // The player has a session now, so the game signs him in by itself after the restart.
      if (!this.isValid || (picturePack.isGone && ports.renewApp())) return;
      if (progress) progress.node.destroy();
      this.offerRetry();
    }
  }

  private offerRetry() {
    showPopNormalWindow({
      contentText: '游戏资源加载失败，请检查网络后重试？',
      rightBtnText: '确定',
      rightBtnCallBack: () => void (picturePack.isGone ? ports.restartApp() : this.enterHall()),
      leftBtnText: '取消',
    });
  }

  // While the service is stopped

  /** Whether the service runs. If not, the player reads why, and later that it runs again. */
  private checkService() {
    if (!online.isStopService) return true;
    this.stopCountdown();
    this.m_controls.active = false;
    showPopNormalWindow({ contentText: online.stopTips || '服务器正在维护，请稍后再试', rightBtnText: '确定' });
    this.checkServer();
    return false;
  }

  /** `early`: how many more checks may find the service running before that means the end of the update. */
  private checkServer(early = Number(online.serverMsg?.state) === 1 ? 0 : EARLY_CHECKS) {
    if (!this.isValid) return;
    const again = () => this.checkServer(early);
    this.scheduleOnce(() => {
      WebPlatform.syncOnlineConfig((ok, answer) => {
        if (!ok || !isDone(answer)) again();
        else if (Number(answer.state ?? 0) !== 0) this.checkServer(0);
        else if (early > 0) this.checkServer(early - 1);
        else showTips('报告机长，本次更新已完成，需重启游戏才能体验哦', 99999);
      }, again);
    }, POLL);
  }

  // Other buttons

  onClickKefu() {
    // The player must not be signed in while he writes to the staff.
    this.stopCountdown();
    SDKMgr.getSDK('live800')?.callKefu();
  }

  onClickChangeServer() {
    if (tapToSwitch()) this.m_versionLabel.text = session.appJsVersion + (isTestingData() ? '_' : '');
  }
}
