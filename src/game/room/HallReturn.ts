import { HallLink } from '~/account/HallLink';
import { READING_TIME, signOut } from '~/account/signOut';
import { requestHallData } from '~/activities/hallRequests';
import { RC_INVALID_SESSION } from '~/common/datamodel/hall/AccountInfo';

/** Seconds to wait after the first attempt. The wait doubles with each further one, up to the second number. */
const FIRST_WAIT = 0.5;
const LONGEST_WAIT = 8;

/**
 * Keeps the player signed in to the hall while he is in a room. It reconnects silently and never gives up. It isn't a
 * feature of the room, because it has to work while the player leaves, too.
 */
export class HallReturn extends HallLink {
  constructor() {
    super(requestHallData);
  }

  protected override pauseAfter(tries: number) {
    return Math.min(FIRST_WAIT * 2 ** (tries - 1), LONGEST_WAIT);
  }
  protected override onRefused(code: number) {
    if (code === RC_INVALID_SESSION) this.scheduleOnce(signOut, READING_TIME);
    else this.reconnect();
  }
}
