/*
 * Defines one clip for each plan's picture. The screen builds the name from the tab's index plus
 * one, so the numbering must stay.
 */
import { animation, clip, pop, single } from '~/common/widget/motion';
import { defineAnimations } from '~/engine/widgets/skeleton';

defineAnimations({
  'hall/plan': animation(
    { plan1: single('hall/plan/1'), plan2: single('hall/plan/2'), plan3: single('hall/plan/3') },
    { plan1: clip(0.6, { plan1: pop() }), plan2: clip(0.6, { plan2: pop() }), plan3: clip(0.6, { plan3: pop() }) },
  ),
});
