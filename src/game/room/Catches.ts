import { type CatchInfo, FishInfo } from '~/common/datamodel/fish/FishInfo';
import { FishType, getLocalType, isSpecial, isWeaponKind, WeaponKind } from '~/common/define/targets';
import type { Point } from '~/engine/actions';
import { bus } from '~/engine/events';
import { showSpecialFishCoinAnim } from '../effects/banners';
import { CoinFlight } from '../effects/coinFlight';
import type { fish } from '../world/fish';
import { dropGoods, flyWord, middle } from './loot';
import { RoomFeature } from './RoomFeature';
import { specialCatches } from './specialCatches';

declare module '~/engine/events' {
  interface Events {
    PHONEIX_KILLED: { fish: fish; catchInfo: CatchInfo };
  }
}

const DROPS_NOTHING: number[] = [FishType.FISH_GANGKUIYU, FishType.FISH_HAIGUAI];

/** Plays out each catch that the server reports: the target's end, and what the seat wins. */
export class Catches extends RoomFeature {
  private coins!: CoinFlight;

  override onLoad() {
    const { room } = this;
    // Coins fly to the seats' boxes, not to their planes: otherwise the others' coins would rain on the own plane.
    this.coins = new CoinFlight(room.coinLayer, {
      goalOf: (chair) => room.players[chair]?.getCoinWorldPos(),
      onLanded: (chair) => room.players[chair]?.onCoinLanded(),
    });
    this.bind(FishInfo, 'catchFish', ({ value }) => value && this.catchFish(value));
    this.bind(FishInfo, 'catchSweepFishResult', ({ value }) => {
      if (!value) return;
      const { chairID, fishIDList, fishScore, fishMulti, catchSweepFishResultGoodsItem } = value;
      room.seats.withSeat(chairID);
      for (const id of fishIDList) room.getFishByFishid(id)?.killFish(room.isOwnChair(chairID), chairID);
      this.gainCoin(chairID, middle(), fishScore, fishMulti);
      room.players[chairID]?.changeScore(fishScore);
      dropGoods(room, catchSweepFishResultGoodsItem, chairID, middle());
    });
  }

  /** Lets coins fly from a place in the world to a seat. If the multiple is 0, it is computed from the score. */
  gainCoin(chair: number, from: Point, score: number, multiple: number) {
    if (!this.room.players[chair]) return;
    const worth = multiple || score / (FishInfo.gameConfig?.bulletMultipleMin ?? score);
    this.coins.gain(chair, from, worth, this.room.isOwnChair(chair));
  }

  private catchFish(caught: CatchInfo) {
    const { room } = this;
    const { chairID, fishKind, fishScore, fishMulti, wordNum } = caught;
    room.seats.withSeat(chairID);
    const target = room.getFishByFishid(caught.fishID);
    const type = getLocalType(fishKind);
    const caughtType = target?._fishType ?? type;
    // The catch counts even if the target isn't here: it may have left the screen, or entered it before the player
    // came.
    const from = target?.getFishPos() ?? middle();
    const show = isWeaponKind(fishKind) ? undefined : room.players[chairID]?.takeWin(fishScore);
    const reveal = (start: Point) => {
      this.gainCoin(chairID, start, fishScore, fishMulti);
      show?.();
    };
    const isRevealedLater = isSpecial(caughtType) && specialCatches[caughtType](room, caught, () => reveal(middle()));
    if (!isRevealedLater) reveal(from);
    if (target) {
      // The word goes to its winner's collection, although the server may tell everybody.
      if (wordNum && room.isOwnChair(chairID)) flyWord(room, wordNum, from);
      if (fishKind === WeaponKind.phoenix) bus.fire('PHONEIX_KILLED', { fish: target, catchInfo: caught });
      target.killFish(room.isOwnChair(chairID), chairID, fishKind, fishScore);
      showSpecialFishCoinAnim(room.warningNode, fishKind, room.isOwnChair(chairID));
    }
    if (!target || !DROPS_NOTHING.includes(type)) dropGoods(room, caught.catchFishGoodsItem, chairID, from);
  }
}
