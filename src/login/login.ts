import { isGuest, type SavedAccountRecord, titleOf, UserInfoDataManager } from '~/account/UserInfoDataManager';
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
import { SDKMgr } from '~/common/native/SDKMgr';
import { HallConnection, STATUS_CONNECTED, STATUS_CONNECTING } from '~/common/net/connections';
import { isDone } from '~/common/net/HttpHelper';
import { ADULT } from '~/common/ui/minors';
import { isCovered, loadScene, openPrefab, showBusy, showPopNormalWindow, showTips } from '~/common/ui/screens';
import { headPicture } from '~/common/widget/assets';
import { isAndroid, isReviewed } from '~/config/settings';
import { online, session, TOP_LAYER_ZORDER } from '~/config/state';
import { by, sequence } from '~/engine/actions';
import { clock, type Timer } from '~/engine/clock';
import { Component } from '~/engine/component';
import { director } from '~/engine/director';
import { log } from '~/engine/log';
import type { Node } from '~/engine/node';
import { forgetPlayer } from '~/engine/observable';
import { picturePack } from '~/engine/packs';
import { ports } from '~/engine/ports';
import type { Label } from '~/engine/widgets/label';
import type { Sprite } from '~/engine/widgets/sprite';
import type { Toggle } from '~/engine/widgets/toggle';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { WebPlatform } from '~/platform/web/WebPlatform';
import { askForInviter, tellInviter } from './installAttribution';
import { isTestingData, tapToSwitch } from './testServers';

/** Seconds until the game signs in by itself, and until it gives up waiting. */
const COUNTDOWN = 5;
const PATIENCE = 8;
/** Seconds between two looks at whether the service is back. */
const POLL = 5;

/**
 * The way into the game: a sign-in on the web platform, then the login in the hall, whose list of rooms opens the hall
 * scene.
 */
export class login extends Component {
  /** Everything that can be pressed but the logo. */
  m_controls!: Node;
  m_account!: Node;
  m_accountHead!: Sprite;
  m_accountLabel!: Label;
  m_agreement!: Node;
  m_xieyi!: Toggle;
  m_timeLabel!: Label;
  m_versionLabel!: Label;

  private countdown?: Timer;
  /** What keeps all touches while the player waits. */
  private loginStation?: Node;
  /** The session that went to the hall last, and when. */
  private sent = { session: '', time: 0 };

  override onLoad() {
    session.popViewFromLogin = true;
    forgetPlayer();

    this.m_versionLabel.text = session.appJsVersion;
    this.m_timeLabel.node.active = false;
    this.m_agreement.active = !isReviewed();
    // Whoever has an account here has agreed before.
    this.m_xieyi.isChecked = isReviewed() || Boolean(UserInfoDataManager.getSelectUserInfo());
    this.showUserAccount();
    this.onEnter();
    HallConnection.closeConnect();
    if (this.checkService()) this.fastLogin();
    askForInviter();
  }

  override start() {
    AudioManager.playMusic('audio/bgm_home', true);
    makeEarlyCalls();
  }

  // The ways in

  onClickGuestLogin() {
    if (!this.checkService() || !this.checkAgreement()) return;
    this.stopCountdown();
    const account = UserInfoDataManager.getSelectUserInfo();
    if (account) this.signIn(account);
    else this.signUpGuest();
  }

  private signUpGuest() {
    if (!this.checkCount()) return;
    this.wait();
    session.nLoginType = 1;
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

  /** Signs the account used last in by itself, unless the player does anything else. */
  private fastLogin() {
    const account = UserInfoDataManager.getSelectUserInfo();
    if (!account || !session.isFastLogin || isTestingData()) return;
    let left = COUNTDOWN;
    this.touch({ start: () => this.stopCountdown() });
    this.countdown = this.schedule(() => {
      // He is reading something, or has asked for help.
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

  private signIn(account: SavedAccountRecord) {
    this.wait();
    WebHttpHelper.requestQuestLogin(account.pid, account.loginSign, () => {
      if (isGuest(account)) this.offerNewGuest(account);
    });
  }

  /** A guest has no other way in. Whether he was refused for good only he can judge, and what he would leave behind. */
  private offerNewGuest(account: SavedAccountRecord) {
    showPopNormalWindow({
      contentText: `游客账号${titleOf(account)}暂时无法登录，可稍后重试，也可以使用新的游客账号进入游戏`,
      rightBtnText: '重试',
      rightBtnCallBack: () => this.signIn(account),
      leftBtnText: '新游客',
      leftBtnCallBack: () => this.signUpGuest(),
      // It would count as the left button.
      hideCloseBtn: true,
    });
  }

  private open(name: 'phoneLogin' | 'accountLogin' | 'chooseAccount') {
    this.stopCountdown();
    openPrefab(name, this.node);
  }

  /** Like the other checks it tells the player what is missing; the line shakes its head as well. */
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
    if (isFull) showTips('最多保存5个账户，请删除一个再登陆');
    return !isFull;
  }

  private wait() {
    this.stopWaiting();
    const onTimeout = () => showTips('游戏连接超时，请重新登录！');
    this.loginStation = showBusy('登录中请稍后', { seconds: PATIENCE, onTimeout });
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

  // From the platform to the hall

  private onEnter() {
    this.listen('clickLogin', (account) => this.signIn(account));
    this.listen('refreshUI', () => this.showUserAccount());
    this.listen(HallEvent.LOGIN_FAIL, () => this.stopWaiting());
    this.bind(AccountInfo, 'loginResult', () => this.stopWaiting());
    this.bind(AccountInfo, 'userInfoAccount', tellInviter);
    this.bind(HallConnection, 'socketStatus', ({ value }) => {
      if (value === STATUS_CONNECTED) this.logIn();
      else if (value === STATUS_CONNECTING) this.wait();
      else {
        this.stopWaiting();
        showTips('服务器连接失败，请检测网络！');
      }
    });
    // The hall did not take the session: it wants the next one, even if that is the same.
    this.listen(SIGN_IN_AGAIN, () => {
      this.sent.session = '';
    });
    this.bind(ServerInfo, 'nodeItemList', () => this.loginSuccess());
    this.bind(SystemMessageInfo, 'msgRresh', ({ value }) => {
      if (value === SMT_EJECT) openNoticeBoard(this.node);
    });
    this.listen('stopServer', () => openPrefab('gongGao', this.node, { before: (board) => board.setCloseNode(false) }));
  }

  /** A connection that was open already tells it again; the hall wants each session once. */
  private logIn() {
    const { SessionId, nLoginType, MyUserInfo } = session;
    if (this.sent.session === SessionId && clock.now - this.sent.time < 3) return;
    this.sent = { session: SessionId, time: clock.now };
    AccountInfo.nickName ||= MyUserInfo.account;
    if (isAndroid() && nLoginType === 3) {
      AccountInfo.sendLoginRequest(AccountInfo.nickName);
      AccountInfo.sendSetPlatformFaceRequest(session.WX_HEAD_URL);
    } else AccountInfo.sendSimulatorLoginRequest(AccountInfo.nickName);
  }

  /** The hall has sent its rooms; the player may still have to prove his name or his age. */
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

  /** The pictures may still be on their way. */
  private async enterHall() {
    const isWaiting = picturePack.share < 1;
    if (isWaiting) this.stopWaiting();
    const progress = isWaiting && openPrefab('loadProgressLayer', director.scene, { order: TOP_LAYER_ZORDER + 100 });
    try {
      await picturePack.load();
      if (this.isValid) loadScene('hallLayer');
    } catch (error) {
      log.error('no pictures:', error);
      // The player is known now: the next start signs him in by itself.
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

  /** Whether players may come in; else he is told why not, and when it is over. */
  private checkService() {
    if (!online.isStopService) return true;
    this.m_controls.active = false;
    showPopNormalWindow({ contentText: online.stopTips || '服务器正在维护，请稍后再试', rightBtnText: '确定' });
    this.checkServer();
    return false;
  }

  private checkServer() {
    if (!this.isValid) return;
    const again = () => this.checkServer();
    this.scheduleOnce(() => {
      WebPlatform.syncOnlineConfig((ok, answer) => {
        if (ok && isDone(answer) && Number(answer.state) === 0)
          showTips('报告机长，本次更新已完成，需重启游戏才能体验哦', 99999);
        else again();
      }, again);
    }, POLL);
  }

  // The rest

  onClickKefu() {
    SDKMgr.getSDK('live800')?.callKefu();
  }

  onClickChangeServer() {
    if (tapToSwitch()) this.m_versionLabel.text = session.appJsVersion + (isTestingData() ? '_' : '');
  }
}
