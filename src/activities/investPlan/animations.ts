import { animation, clip, picture, pop } from '~/common/widget/motion';
import { defineAnimations } from '~/engine/widgets/skeleton';

defineAnimations({
  'hall/plan': animation(
    { plan1: picture('hall/plan/1'), plan2: picture('hall/plan/2'), plan3: picture('hall/plan/3') },
    { plan1: clip(0.6, { plan1: pop() }), plan2: clip(0.6, { plan2: pop() }), plan3: clip(0.6, { plan3: pop() }) },
  ),
});
