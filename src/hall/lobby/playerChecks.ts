import { UIManager } from '~/common/datamodel/hall/UIManager';
import { isDone } from '~/common/net/HttpHelper';
import { ADULT, turnMinorAway } from '~/common/ui/minors';
import { isAndroid } from '~/config/settings';
import { session } from '~/config/state';
import { checkName } from '~/platform/web/nameCheck';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { checkExchange } from '~/shop/exchange/exchangeSwitch';

// What the law and the web platform say about who may do what.

/** The platform's type of check for whether names must be proven. */
const NAME_CHECK = 1;

/** At each start of the hall: whether vouchers can be exchanged, and whether names must be proven. */
export function checkSwitches() {
  checkExchange();
  if (!isAndroid() || session.realName) return;
  WebHttpHelper.checkCard(NAME_CHECK, (ok, answer) => {
    if (ok && isDone(answer)) session.MyUserInfo.card_no_switch = Number(answer.card_no_switch);
  });
}

/** Goes on with a player who may play, and tells any other what is missing. */
export function checkPlayer(goOn: () => void) {
  const { card_no_switch, open_position, age } = session.MyUserInfo;
  const prove = () => UIManager.showRealName(() => {});
  if (session.realName) {
    if (isAndroid() && age < ADULT) turnMinorAway();
    else goOn();
  } else if (card_no_switch !== 2) checkName('room', { prove, goOn });
  else if (open_position === 2) prove();
  else goOn();
}
