/*
 * Checks that of several targets sent with one id, just the last stays in the sky.
 */
import { expect, test } from 'vitest';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { openTable } from '../../../test/help/openTable';

test('a target whose id comes again makes way for the new one', () => {
  const { room } = openTable();
  // The first repeat has the same kind, the second another.
  for (const fishKind of [3, 3, 5])
    FishInfo.setFishSpawnList([{ fishKind, fishID: 7, pathID: 1, speed: 100, multiple: 10 }]);
  expect(room.fishData.map((target) => target._fishType)).toEqual([6]);
});
