import { HallExternInfo, NOVICE_TICKET } from '~/common/datamodel/hall/HallExternInfo';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { bus } from '~/engine/events';
import { BindTool } from '~/engine/observable';
import { pictureOf } from './offers';

declare module '~/engine/events' {
  interface Events {
    /** The ticket of the new player's week was paid out. */
    NEWPAYER_7DAY_EXCHANGE: { hide: boolean };
    /** The player has seen that money was paid out. */
    payoutSeen: undefined;
  }
}

/** Shows each payout, even if the exchange has closed meanwhile. */
export const Payouts = {
  init() {
    BindTool.bind(HallExternInfo, 'BackPresentToMoney', ({ value: { itemId, num } }) => {
      const offer = HallExternInfo.BackQueryExchangeItem.find(({ id }) => id === itemId);
      const money = { goodsID: itemId, goodsCount: 1, desp: `${num / 100}元已到账`, spIcon: offer && pictureOf(offer) };
      RewardDesk.show([money], () => bus.fire('payoutSeen'));
      if (itemId === NOVICE_TICKET) bus.fire('NEWPAYER_7DAY_EXCHANGE', { hide: true });
    });
  },
};
