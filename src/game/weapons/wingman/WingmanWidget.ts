/*
 * Connects the wingmen button with the server, in the same way as the phoenix button: `kind` and
 * the energy methods feed the inherited logic, `cast` sends the request, and the start message
 * opens the wingmen of the seat it names. Unlike the phoenix, this button can vanish, depending on
 * the skin and on the state of its offer.
 */
import { type CatchInfo, FishInfo } from '~/common/datamodel/fish/FishInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import type { CMD_FISH } from '~/common/define/CMD_FISH';
import type { Received } from '~/common/net/commands';
import { isAsking } from '~/common/ui/ask';
import { SkinSkill } from '../SkinSkill';

/** The button of the wingmen, the skill of skin 5. It also starts the wingmen of all seats. */
export class WingmanWidget extends SkinSkill {
  readonly kind = {
    skin: 5,
    skinName: '玉兔传说',
    offer: '立即购买吧!',
    help: 'WingmanHelpNode',
    isDaily: true,
    begun: 'WingmanStartInfo',
    finished: 'WingmanFinishInfo',
    key: '_wingman',
    picture: 'wingman',
    caption: '僚机',
    color: 0xff7ae0,
    raised: 514,
  } as const;

  override onLoad() {
    super.onLoad();
    this.bind(FishInfo, 'WingmanStartInfo', ({ value }) => {
      if (!value?.status) return;
      const { room } = this;
      const isOwn = room.isOwnChair(value.chairID);
      const isNew = room.games.open('Wingman', value.chairID, {
        isRunning: true,
        isRequested: isOwn && isAsking(this),
        parent: room.playerLayer,
        order: isOwn ? 1 : -1,
        // Sets the bullets and the firing rate, from which the wingmen's `begin` works out how
        // long they stay.
        before: (wingmen) => wingmen.initData(value),
      });
      // Only the own wingmen, and only when they are newly opened, start the cooldown of this
      // button.
      if (isNew && isOwn) this.startColdTime();
    });
    // Bound before the query is sent, so that the answer, which may decide whether the button
    // stays, finds its listener.
    this.bind(TaskSystemInfo, 'MidautumnState', () => this.refreshSkinUI());
    TaskSystemInfo.sendMidautumnStateQuery();
  }

  /** Removes the button if the player doesn't own the skin and can't buy it any more. */
  protected override refreshSkinUI() {
    super.refreshSkinUI();
    // The button stays while anything is unknown. Without the skin list, ownership can't be
    // judged, and a pack that hasn't arrived gives undefined, which also counts as "not false".
    // Only an explicit `isOpen` of false removes it.
    if (!AccountInfo.SkinInfo || this.bGetSkin || this.pack?.isOpen !== false) return;
    this.skillBtn.node.destroy();
    this.letGo();
  }

  protected energyOf(level: Received<typeof CMD_FISH.QUERY_GUN_LEVE>) {
    return { pool: level.midautumnPool, stakes: level.midautumnBulletNum, cooldown: level.midautumnCDTime };
  }
  protected poolAfter({ midautumnPool }: CatchInfo) {
    return midautumnPool;
  }
  protected get pack() {
    return TaskSystemInfo.MidautumnState;
  }
  protected cast(multiple: number) {
    FishInfo.sendCastWingmanSkill(multiple);
  }
}
