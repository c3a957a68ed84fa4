import type { ChargeArgs } from '~/common/define/payChannels';
import type { Ordered } from '../../web/WebPlatform';

/** The SDK of a distribution channel, which signs players in and takes their payments. */
export interface ChannelSDK {
  /** Starts it. False if the app hasn't provided it yet. */
  init(): boolean;
  /** Signs the player in. False if the app hasn't provided the SDK, or nobody is signed in to it. */
  login(): boolean;
  logout(): void;
  /** Makes an order on the web platform for this channel. */
  requestOrderID(packageID: number, price: number, ordered: Ordered): void;
  pay(purchase: ChargeArgs, orderID: string, signature: string): void;
}
