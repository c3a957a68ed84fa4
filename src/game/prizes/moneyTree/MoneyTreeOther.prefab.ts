import { prefab } from '~/common/ui/prefab';
import { node } from '~/common/widget/kit';
import { MoneyTreeOther } from './MoneyTreeOther';

/** Empty: everything that it shows is added below the seats. */
export default prefab(MoneyTreeOther, () => node({}));
