import type { FormationItem } from '~/common/datamodel/fish/FishInfo';
import { FRAME } from '~/common/define/frame';
import { getLocalType } from '~/common/define/targets';
import { isReviewed } from '~/config/settings';
import { fish } from './fish';
import { flownAfter, OUT_OF_SIGHT, placesOf } from './formationPlaces';
import { LineFish, type Route, routeOf } from './LineFish';
import type { RoomController } from './RoomController';

/** These formations are hidden while a store reviews the app. */
const HIDDEN = [105, 107, 108];

/** Moves a target of a formation, whose speed changes on the way. */
class FormationFish extends LineFish {
  private seconds = 0;

  constructor(route: Route) {
    // At a speed of 1, `super.advance` takes pixels instead of seconds.
    super(route, 1);
  }

  override advance(seconds: number) {
    const flown = flownAfter(this.seconds);
    this.seconds += seconds;
    super.advance(flownAfter(this.seconds) - flown);
  }
}

export const FishMatrixManager = {
  /** A formation that flies straight down as a whole. Each entry gets the place with its index; others get none. */
  createFishMatrix(room: RoomController, kind: number, entries: FormationItem[]) {
    if (isReviewed() && HIDDEN.includes(kind)) return;
    for (const [index, place] of placesOf(kind).entries()) {
      const entry = entries[index];
      if (!entry) return;
      const [x, y] = [place.x - FRAME.width / 2, place.y - FRAME.height / 2];
      const route = routeOf([
        { x, y, angle: 180 },
        { x, y: -FRAME.height / 2 - OUT_OF_SIGHT, angle: 180 },
      ]);
      new fish(room, getLocalType(entry.fishKind), entry.multiple, new FormationFish(route)).enter(entry.fishID);
    }
  },
};
