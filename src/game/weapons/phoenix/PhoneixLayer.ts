/*
 * Connects the phoenix button with the server. The inherited button logic gets its texts, message
 * names and look from `kind`, and its energy from the gun level reply and from each catch, while
 * `cast` sends the request. The flight itself opens only when the server's start message arrives,
 * for whichever seat it names.
 */
import { type CatchInfo, FishInfo } from '~/common/datamodel/fish/FishInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import type { CMD_FISH } from '~/common/define/CMD_FISH';
import type { Received } from '~/common/net/commands';
import { isAsking } from '~/common/ui/ask';
import { SkinSkill } from '../SkinSkill';

/** The button of the phoenix, the skill of skin 4. It also starts the flights of all seats. */
export class PhoneixLayer extends SkinSkill {
  readonly kind = {
    skin: 4,
    skinName: '凤求凰',
    offer: '立即购买吧！',
    help: 'PhoneixHelpNode',
    begun: 'PhoneixStartInfo',
    finished: 'PhoneixFinishInfo',
    stopsFire: true,
    key: '_phoneix',
    picture: 'phoenix',
    caption: '凤凰',
    color: 0xffb03a,
    raised: 730,
  } as const;

  /**
   * A start message with status 0 opens nothing here. The running PhoneixNode receives it too, and
   * lets the plane move again.
   */
  override onLoad() {
    super.onLoad();
    this.bind(FishInfo, 'PhoneixStartInfo', ({ value }) => {
      if (!value?.status) return;
      const isOwn = this.room.isOwnChair(value.chairID);
      const isNew = this.room.games.open('PhoneixNode', value.chairID, {
        isRunning: true,
        isRequested: isOwn && isAsking(this),
        // Another player's bird flies below everything, so that it hides neither the own plane nor the coins.
        parent: isOwn ? undefined : this.room.bottomLayer,
        // The flight's `begin` computes its speed and hits from this message, so it has to be
        // stored by then.
        before: (flight) => flight.init(value),
      });
      // Other seats' flights, and messages for a flight that is already open, leave the own
      // cooldown alone.
      if (isNew && isOwn) this.startColdTime();
    });
    TaskSystemInfo.sendSevenNightQuery();
  }

  protected energyOf({ phoenixPool, phoenixBulletNum, cdTime }: Received<typeof CMD_FISH.QUERY_GUN_LEVE>) {
    return { pool: phoenixPool, stakes: phoenixBulletNum, cooldown: cdTime };
  }
  protected poolAfter({ phoenixPool }: CatchInfo) {
    return phoenixPool;
  }
  protected get pack() {
    return TaskSystemInfo.SevenNightState;
  }
  protected cast(multiple: number) {
    FishInfo.sendCastPhoneixSkill(multiple);
  }
}
