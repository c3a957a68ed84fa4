import { AudioManager } from '~/common/audio/AudioManager';
import { type CatchInfo, FishInfo } from '~/common/datamodel/fish/FishInfo';
import { FishType, getLocalType, isSpecial, isWeaponKind, WeaponKind } from '~/common/define/targets';
import type { Point } from '~/engine/actions';
import { BindTool } from '~/engine/observable';
import { showSpecialFishCoinAnim } from '../effects/banners';
import { CoinFlight } from '../effects/coinFlight';
import { createEffect, SHUAI_DAI_LE } from '../effects/createEffect';
import type { fish } from '../world/fish';
import { isBomb } from '../world/fishTypes';
import { dropGoods, flyWord, MIDDLE } from './loot';
import { RoomFeature } from './RoomFeature';
import { specialCatches } from './specialCatches';

declare module '~/engine/events' {
  interface Events {
    PHONEIX_KILLED: { fish: fish; catchInfo: CatchInfo };
  }
}

const PAYS_VOUCHERS: number[] = [FishType.FISH_ZHENZHUBEI, FishType.FISH_XIAOFEIYU];
/** Seconds after which nobody knows what a total was for. */
const NEWS = 2;
const DROPS_NOTHING: number[] = [FishType.FISH_GANGKUIYU, FishType.FISH_HAIGUAI];

/** What the server says was caught: the target's end, and what it brings to the seat that shot it. */
export class Catches extends RoomFeature {
  private coins!: CoinFlight;
  /** What the own bombs have paid for themselves, until that of their victims is added. */
  private readonly bombs = new Map<number, CatchInfo>();

  override onLoad() {
    const { room } = this;
    // Not to the planes: the others' coins would rain on the own one.
    this.coins = new CoinFlight(room.coinLayer, {
      goalOf: (chair) => room.players[chair]?.getCoinWorldPos(),
      onLanded: (chair) => room.players[chair]?.onCoinLanded(),
    });
    this.bind(FishInfo, 'catchFish', ({ value }) => value && this.catchFish(value));
    this.bind(FishInfo, 'catchSweepFishResult', ({ value }) => {
      if (!value) return;
      const { chairID, sweepID, fishIDList, fishScore, fishMulti, catchSweepFishResultGoodsItem } = value;
      room.seats.withSeat(chairID);
      for (const id of fishIDList) room.getFishByFishid(id)?.killFish(room.isOwnChair(chairID), chairID);
      this.gainCoin(chairID, MIDDLE, fishScore, fishMulti);
      room.players[chairID]?.changeScore(fishScore);
      dropGoods(room, catchSweepFishResultGoodsItem, chairID, MIDDLE);
      if (room.isOwnChair(chairID)) this.praiseBomb(this.bombs.get(sweepID), fishScore, fishMulti);
      this.bombs.delete(sweepID);
    });
  }

  /** One total, as large as the bang. */
  private praiseBomb(bomb: CatchInfo | undefined, fishScore: number, fishMulti: number) {
    const { banners, bingoAnim } = this.room;
    const score = fishScore + (bomb?.fishScore ?? 0);
    const multi = fishMulti + (bomb?.fishMulti ?? 0);
    const open = () => bingoAnim.addChild(createEffect(SHUAI_DAI_LE, { score, multi }).setPosition(0, 210));
    if (score > 0) banners.show(open, NEWS);
    AudioManager.playEffect('audio/win_big');
  }

  /** Coins that fly from a place in the world to a seat. A multiple of 0 follows from the score. */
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
    // One that has left the screen, fell to something else or flew before the player came, counts all the same.
    const from = target?.getFishPos() ?? MIDDLE;
    if (isBomb(type) && room.isOwnChair(chairID)) this.bombs.set(caught.fishID, caught);
    const seat = room.players[chairID];
    if (!target && PAYS_VOUCHERS.includes(type)) seat?.changeGift(fishScore);
    const show = isWeaponKind(fishKind) ? undefined : seat?.takeWin(fishScore);
    const reveal = (start: Point) => {
      this.gainCoin(chairID, start, fishScore, fishMulti);
      show?.();
    };
    const isRevealedLater = isSpecial(caughtType) && specialCatches[caughtType](room, caught, () => reveal(MIDDLE));
    if (!isRevealedLater) reveal(from);
    if (target) {
      if (wordNum) flyWord(room, wordNum, chairID, from);
      if (fishKind === WeaponKind.phoenix)
        BindTool.dispatchEvent('PHONEIX_KILLED', { fish: target, catchInfo: caught });
      target.killFish(room.isOwnChair(chairID), chairID, fishKind, fishScore);
      showSpecialFishCoinAnim(room.warningNode, fishKind, room.isOwnChair(chairID));
    }
    if (!target || !DROPS_NOTHING.includes(type)) dropGoods(room, caught.catchFishGoodsItem, chairID, from);
  }
}
