import { UIManager } from '~/common/datamodel/hall/UIManager';
import { isDone } from '~/common/net/HttpHelper';
import { ADULT, turnMinorAway } from '~/common/ui/minors';
import { isAndroid } from '~/config/settings';
import { online, session } from '~/config/state';
import { checkName } from '~/platform/web/nameCheck';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';

// What the law and the web platform say about who may do what.

/** The questions that the platform answers. */
const NAME_CHECK = 1;
const EXCHANGE = 5;

/** At each start of the hall: whether vouchers can be exchanged, and whether names must be proven. */
export function checkSwitches() {
  WebHttpHelper.checkCard(EXCHANGE, (ok, answer) => {
    if (ok && isDone(answer)) online.exchange = Number(answer.exchange) === 1;
  });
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
