import { UIManager } from '~/common/datamodel/hall/UIManager';
import { isDone } from '~/common/net/HttpHelper';
import { ADULT, turnMinorAway } from '~/common/ui/minors';
import { isAndroid } from '~/config/settings';
import { session } from '~/config/state';
import { checkName } from '~/platform/web/nameCheck';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { checkExchange } from '~/shop/exchange/exchangeSwitch';

// Checks of the player's name and age, as required by law and the web platform.

/** The type of the platform's check whether names must be verified. */
const NAME_CHECK = 1;

/** Called when the hall opens: requests whether vouchers can be exchanged, and whether names must be verified. */
export function checkSwitches() {
  checkExchange();
  const { MyUserInfo } = session;
  if (!isAndroid() || MyUserInfo.isRealName) return;
  WebHttpHelper.checkCard(NAME_CHECK, (ok, answer) => {
    if (ok && isDone(answer)) MyUserInfo.card_no_switch = Number(answer.card_no_switch);
  });
}

/** Calls `goOn` if the player may play. Otherwise it shows what is missing. */
export function checkPlayer(goOn: () => void) {
  const { card_no_switch, open_position, age } = session.MyUserInfo;
  const prove = () => UIManager.showRealName(() => {});
  if (session.MyUserInfo.isRealName) {
    if (isAndroid() && age < ADULT) turnMinorAway();
    else goOn();
  } else if (card_no_switch !== 2) checkName('room', { prove, goOn });
  else if (open_position === 2) prove();
  else goOn();
}
