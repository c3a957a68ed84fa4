/*
 * Exchanges property and trumpet messages with the game server and publishes the answers as
 * observable fields. After `init` has registered the handlers, the send methods just pass a
 * request on; state changes when an answer or a push arrives. The stock in `repositoryList` is
 * replaced by a whole list, or corrected one property at a time through
 * `updatePropertyRepository`, which a successful purchase and a pushed update share.
 */
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { GameConnection, on, receive } from '~/common/net/connections';
import type { Read } from '~/common/net/ProtoBuilder';
import { observable } from '~/engine/observable';

type StoreEntry = Read<'gameServer.property.s2c.Item1'>;
/**
 * Also the type of the player's successful use, so `usePropertyParam` and `usePropertyBroadcast`
 * can be read in the same way.
 */
type PropertyUse = Read<'gameServer.property.s2c.UsePropertyBroadcast'>;

/** Unlike most answers, these say success with 1. */
const RC_OK = 1;

/** Properties that players buy and use on each other, and the trumpet, which tells everybody something. */
class PropertyInfoModel extends observable('PropertyInfo', () => ({
  configList: [] as Read<'gameServer.property.s2c.Item'>[],
  repositoryList: [] as StoreEntry[],
  buyPropertyResult: null as Read<'gameServer.property.s2c.BuyProperty'> | null,
  usePropertyResult: null as Read<'gameServer.property.s2c.UseProperty'> | null,
  usePropertyParam: null as PropertyUse | null,
  usePropertyBroadcast: null as PropertyUse | null,
  trumpetScore: null as Read<'gameServer.property.s2c.TrumpetScore'> | null,
  sendTrumpetResult: false,
  trumpetMsg: null as Read<'gameServer.property.s2c.TrumpetMsg'> | null,
})) {
  init() {
    receive(GameConnection, {
      [CMD_GAME.BUY_PROPERTY]: on('gameServer.property.s2c.BuyProperty', (answer) => {
        // The stock is corrected before the result is published, so whoever reacts to
        // `buyPropertyResult` already finds the new count. A refused purchase leaves the stock
        // alone.
        if (answer.code === RC_OK) this.updatePropertyRepository(answer.propertyID, answer.propertyCount);
        this.setBuyPropertyResult(answer);
      }),
      [CMD_GAME.USE_PROPERTY]: on('gameServer.property.s2c.UseProperty', (answer) => {
        // Published for failures too, whereas `usePropertyParam` changes on success only. Neither
        // step touches the stock: a count lowered by the use has to come from a repository
        // message.
        this.setUsePropertyResult(answer);
        // Without `code`, the rest of the answer has the form of a broadcast use.
        const { code, ...use } = answer;
        if (code === RC_OK) this.setUsePropertyParam(use);
      }),
      [CMD_GAME.SEND_TRUMPET]: on('gameServer.property.s2c.SendTrumpet', ({ code }) => {
        if (code === RC_OK) this.setSendTrumpetResult(true);
      }),
      [CMD_GAME.PROPERTY_CONFIG]: on('gameServer.property.s2c.PropertyConfig', ({ list }) => this.setConfigList(list)),
      [CMD_GAME.PROPERTY_REPOSITORY]: on('gameServer.property.s2c.PropertyRepository', ({ list }) =>
        this.setRepositoryList(list),
      ),
      [CMD_GAME.TRUMPET_SCORE]: on('gameServer.property.s2c.TrumpetScore', this.setTrumpetScore),
      [CMD_GAME.USE_PROPERTY_BRODCAST]: on(
        'gameServer.property.s2c.UsePropertyBroadcast',
        this.setUsePropertyBroadcast,
      ),
      [CMD_GAME.PROPERTY_REPOSITORY_UPDATE]: on('gameServer.property.s2c.PropertyRepositoryUpdate', (change) =>
        this.updatePropertyRepository(change.propertyID, change.propertyCount),
      ),
      [CMD_GAME.TRUMPET_MSG]: on('gameServer.property.s2c.TrumpetMsg', this.setTrumpetMsg),
    });
  }

  sendBuyPropertyRequest(propertyID: number, propertyCount: number) {
    const order = { propertyID, propertyCount };
    GameConnection.send(CMD_GAME.BUY_PROPERTY, 'gameServer.property.c2s.BuyProperty', order);
  }

  sendUsePropertyRequest(propertyID: number, propertyCount: number, targetUserID: number) {
    const use = { propertyID, propertyCount, targetUserID };
    GameConnection.send(CMD_GAME.USE_PROPERTY, 'gameServer.property.c2s.UseProperty', use);
  }

  /** Sends a trumpet message. */
  sendExchangeActivityRewardRequest(trumpetID: number, color: number, msg: string) {
    GameConnection.send(CMD_GAME.SEND_TRUMPET, 'gameServer.property.c2s.SendTrumpet', { trumpetID, color, msg });
  }

  /** Takes the new count of a property into the store, telling nobody. */
  updatePropertyRepository(propertyID: number, propertyCount: number) {
    // `propertyCount` is the new total, not a difference: with 2 in stock, an update to 5 gives 5,
    // not 7. A property not listed yet gets an entry, and one that drops to 0 keeps its entry, so
    // readers must check the count as well.
    const entry = this.repositoryList.find((one) => one.propertyID === propertyID);
    if (entry) entry.propertyCount = propertyCount;
    else this.repositoryList.push({ propertyID, propertyCount });
  }
}
export const PropertyInfo = new PropertyInfoModel();
