import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { onNewDay } from '~/common/ui/newDay';
import { showTips } from '~/common/ui/screens';
import type { Node } from '~/engine/node';
import { presence } from '~/engine/presence';
import type { Label } from '~/engine/widgets/label';
import { giftButton } from './OnlineGift.layout';
import { RoomFeature } from './RoomFeature';

const CAPTION = '在线礼包';

/** How far the player is with the gift for staying at the table. Undefined until the servers have sent it. */
export function onlineGift() {
  const progress = RoomInfo.FreeGift;
  const gifts = AccountInfo.freeGiftList;
  if (!progress || !gifts.length) return undefined;
  const gift = gifts[(progress.recvStep || 1) - 1];
  if (!gift) return { rewardStr: gifts.at(-1)!.rewardStr, state: 'over', left: 0 } as const;
  const left = Math.max(0, gift.onlineTime - progress.onlineTime);
  const state = !progress.onlineTime ? 'new' : left ? 'waiting' : 'ready';
  return { rewardStr: gift.rewardStr, state, left } as const;
}

/** Starts the wait for a gift of the day, counted from 1. */
export function startGift(recvStep: number) {
  RoomInfo.setFreeGift({ ...RoomInfo.FreeGift!, recvStep, onlineTime: 1 });
}

/** Minutes and seconds, in two digits each. */
export function minutesAndSeconds(seconds: number): [minutes: string, seconds: string] {
  const two = (part: number) => String(part).padStart(2, '0');
  return [two(Math.floor(seconds / 60)), two(seconds % 60)];
}

/** Counts the time at the table, including time in the background, and shows how long the gift still takes. */
export class OnlineGift extends RoomFeature {
  freeGiftTimeLeft!: Label;
  /** Lit while a tap starts the wait or claims the gift. */
  redPoint!: Node;

  override layout() {
    return giftButton(this, CAPTION);
  }

  override onLoad() {
    this.schedule(() => {
      if (!presence.isHidden) this.pass(1);
    }, 1);
    this.listen('onReturn', ({ seconds }) => this.pass(Math.floor(seconds)));
    this.bind(RoomInfo, 'FreeGift', () => this.show());
    // The panel may be closed by the time the answer comes.
    this.bind(FishInfo, 'receiveGift', ({ value }) => {
      if (!value) return;
      if (value.code === 0) {
        // The server may have sent the new state already.
        if (onlineGift()?.state === 'ready') startGift((RoomInfo.FreeGift!.recvStep || 1) + 1);
        return;
      }
      showTips(value.msg);
      // At midnight, the gifts have begun anew.
      RoomInfo.sendUserSitDown();
    });
    // After a lost connection, too: the server doesn't count the time in which the player had no seat.
    this.bind(FishInfo, 'gameConfig', () => RoomInfo.sendUserSitDown());
    onNewDay(this, () => RoomInfo.sendUserSitDown());
  }

  private pass(seconds: number) {
    if (onlineGift()?.state === 'waiting') RoomInfo.FreeGift!.onlineTime += seconds;
    this.show();
  }

  private show() {
    const gift = onlineGift();
    if (!gift) return;
    const { state, left } = gift;
    const [minutes, seconds] = minutesAndSeconds(left);
    const texts = { new: CAPTION, waiting: `${minutes}分${seconds}秒`, ready: '可领取', over: '已领完' };
    this.freeGiftTimeLeft.text = texts[state];
    this.redPoint.active = state === 'new' || state === 'ready';
  }
}
