/*
 * Lets chair 3 and then the own chair win a word card, and counts the cards in the word layer
 * after each.
 */
import { expect, test } from 'vitest';
import { FishType } from '~/common/define/targets';
import { OWN_CHAIR, openTable } from '../../../test/help/openTable';

test("a word card that another player wins doesn't fly to the own ones", () => {
  const { room, win } = openTable();
  const cards = [3, OWN_CHAIR].map((chair) => {
    win(FishType.FISH_FROZEN, chair, { wordNum: 2 });
    return room.wordLayer.children.length;
  });
  expect(cards).toEqual([0, 1]);
});
