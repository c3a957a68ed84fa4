/*
 * Holds the shop, the player's stock and the latest results for properties used at a game table.
 * Requests go out through the send methods, and the handlers in `init` turn the answers into
 * state. The stock starts from a full list and then changes entry by entry, through purchases and
 * update messages that share `updatePropertyRepository`.
 */
import { gameModel } from '~/common/datamodel/model';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import type { Received } from '~/common/net/commands';
import { GameConnection, receive } from '~/common/net/connections';
import type { Read } from '~/common/net/ProtoBuilder';

type StoreEntry = Read<'gameServer.property.s2c.Item1'>;
type PropertyUse = Received<typeof CMD_GAME.USE_PROPERTY_BRODCAST>;

/** Success in these answers; in most others it is 0. */
const RC_OK = 1;

/**
 * These answers need no handler of their own in `init`; the base model gets them together with the
 * names of their fields.
 */
const ANSWERS = {
  trumpetScore: CMD_GAME.TRUMPET_SCORE,
  trumpetMsg: CMD_GAME.TRUMPET_MSG,
  usePropertyBroadcast: CMD_GAME.USE_PROPERTY_BRODCAST,
};

/** Properties that players buy and use on each other, and trumpet messages to everybody. */
class PropertyInfoModel extends gameModel('PropertyInfo', ANSWERS, () => ({
  configList: [] as Read<'gameServer.property.s2c.Item'>[],
  repositoryList: [] as StoreEntry[],
  buyPropertyResult: null as Received<typeof CMD_GAME.BUY_PROPERTY> | null,
  usePropertyResult: null as Received<typeof CMD_GAME.USE_PROPERTY> | null,
  usePropertyParam: null as PropertyUse | null,
  sendTrumpetResult: false,
})) {
  override init() {
    super.init();
    receive(GameConnection, {
      [CMD_GAME.BUY_PROPERTY]: (answer) => {
        // The stock changes before the result is set, so whoever reacts to the result already
        // finds the new count. A failed purchase leaves the stock alone but still sets the result.
        if (answer.code === RC_OK) this.updatePropertyRepository(answer.propertyID, answer.propertyCount);
        this.setBuyPropertyResult(answer);
      },
      [CMD_GAME.USE_PROPERTY]: (answer) => {
        this.setUsePropertyResult(answer);
        // Without its code, the player's own use has the shape of a broadcast one. Only a
        // successful use is passed on in this form.
        const { code, ...use } = answer;
        if (code === RC_OK) this.setUsePropertyParam(use);
      },
      [CMD_GAME.SEND_TRUMPET]: ({ code }) => {
        // A refused message leaves the earlier value as it was.
        if (code === RC_OK) this.setSendTrumpetResult(true);
      },
      [CMD_GAME.PROPERTY_CONFIG]: ({ list }) => this.setConfigList(list),
      [CMD_GAME.PROPERTY_REPOSITORY]: ({ list }) => this.setRepositoryList(list),
      [CMD_GAME.PROPERTY_REPOSITORY_UPDATE]: (change) =>
        this.updatePropertyRepository(change.propertyID, change.propertyCount),
    });
  }

  sendBuyPropertyRequest(propertyID: number, propertyCount: number) {
    GameConnection.send(CMD_GAME.BUY_PROPERTY, { propertyID, propertyCount });
  }

  sendUsePropertyRequest(propertyID: number, propertyCount: number, targetUserID: number) {
    GameConnection.send(CMD_GAME.USE_PROPERTY, { propertyID, propertyCount, targetUserID });
  }

  /** Sends a trumpet message. */
  sendExchangeActivityRewardRequest(trumpetID: number, color: number, msg: string) {
    GameConnection.send(CMD_GAME.SEND_TRUMPET, { trumpetID, color, msg });
  }

  /** Updates the count of a property, without an event. */
  updatePropertyRepository(propertyID: number, propertyCount: number) {
    // The count is the new total, not a difference: with 3 in stock, a count of 5 gives 5, not 8.
    // An unknown property gets a new entry, and a count of 0 keeps its entry.
    const entry = this.repositoryList.find((one) => one.propertyID === propertyID);
    if (entry) entry.propertyCount = propertyCount;
    else this.repositoryList.push({ propertyID, propertyCount });
  }
}
export const PropertyInfo = new PropertyInfoModel();
