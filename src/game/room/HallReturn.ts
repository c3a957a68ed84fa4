import { HallLink } from '~/account/HallLink';
import { signOut } from '~/account/signOut';
import { requestHallData } from '~/activities/hallRequests';
import { AccountInfo, RC_INVALID_SESSION } from '~/common/datamodel/hall/AccountInfo';
import { HallEvent } from '~/common/define/event_define';

/** Seconds after the first attempt. Each further one waits twice as long, up to a limit. */
const FIRST_WAIT = 0.5;
const LONGEST_WAIT = 8;
/** Seconds for reading why the player has to sign in anew. */
const FAREWELL = 3;

/**
 * The link of a room, which goes on without it: it is sought without a word and without an end. No feature of the room,
 * since it goes on while the player is on his way out: a hall that comes back then has to know him as well.
 */
export class HallReturn extends HallLink {
  constructor() {
    super(requestHallData);
  }

  override onLoad() {
    super.onLoad();
    this.bind(AccountInfo, 'loginResult', ({ value: reason }) => {
      if (reason === RC_INVALID_SESSION) this.scheduleOnce(signOut, FAREWELL);
      else this.seek();
    });
    this.listen(HallEvent.LOGIN_FAIL, () => this.seek());
  }

  protected override pauseAfter(tries: number) {
    return Math.min(FIRST_WAIT * 2 ** (tries - 1), LONGEST_WAIT);
  }
}
