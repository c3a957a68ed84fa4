/*
 * Plays the box that deals the drawn word cards, then removes itself and passes the other goods to
 * the RewardDesk. The animation drives the steps: its text event turns the cards, and the end of
 * the dealing clip closes the popup. Without cards nothing is played and the goods are shown at
 * once.
 */
import { AudioManager } from '~/common/audio/AudioManager';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { updateImage } from '~/common/widget/assets';
import { Component } from '~/engine/component';
import type { Skeleton } from '~/engine/widgets/skeleton';
import { MOST, RARE } from './box';
import type { Prize } from './prizes';

/** Deals the word cards from a box, then shows the other goods. */
export class openBox extends Component {
  openBoxNode!: Skeleton;

  init({ wordList, listtabel }: Prize) {
    const end = () => {
      this.node.destroy();
      RewardDesk.show(listtabel);
    };
    const cards = wordList.slice(0, MOST);
    if (!cards.length) {
      end();
      return;
    }
    const { openBoxNode: box } = this;
    const clip = `card1_${cards.length}`;
    box.onEvent = (event) => {
      if (event === 'text') this.turn(cards);
      else AudioManager.playEffect('audio/openBox');
    };
    // The clip for a rare card also completes, but only the dealing clip, such as card1_3 for
    // three cards, may end the popup.
    box.onComplete = (name) => name === clip && end();
    for (const _ of cards.filter((card) => card === RARE)) {
      box.addAnimation(0, 'card2');
      AudioManager.playEffect('audio/shuang');
    }
    box.addAnimation(0, clip);
  }

  /** Turns the cards round. A rare one shines. */
  private turn(cards: number[]) {
    for (const [index, card] of cards.entries()) {
      const [light, face] = this.openBoxNode.part(`card${index}`)!.children;
      updateImage(face!, `hall/goods/${card}`);
      light!.active = true;
      if (card === RARE) updateImage(light!, 'hall/light/burst');
    }
  }
}
