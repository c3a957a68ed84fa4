import { prefab } from '~/common/ui/prefab';
import { node } from '~/common/widget/kit';
import { MoneyTreeOther } from './MoneyTreeOther';

/** All that it shows stands among the seats. */
export default prefab(MoneyTreeOther, () => node({}));
