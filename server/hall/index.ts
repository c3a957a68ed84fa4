import { Service } from '../core/service';
import { activityAnswers } from './activities';
import { bagAnswers } from './bag';
import { boardAnswers } from './board';
import { bountyAnswers } from './bounty';
import { broadcasts } from './broadcasts';
import { cannonAnswers } from './cannon';
import { cardAnswers } from './cards';
import { dailyGiftAnswers } from './dailyGifts';
import { doubleElevenAnswers } from './doubleEleven';
import { exchangeAnswers } from './exchange';
import { festivalAnswers } from './festival';
import { flashSaleAnswers } from './flashSale';
import { growthFundAnswers } from './growthFund';
import { invitationAnswers } from './invitation';
import { loginAnswers } from './login';
import { lotteryAnswers } from './lottery';
import { mailAnswers } from './mail';
import { matchAnswers } from './matches';
import { nodeAnswers } from './nodes';
import { noviceAnswers } from './novice';
import { packAnswers } from './packs';
import { paymentAnswers } from './payments';
import { profileAnswers } from './profile';
import { questionAnswers } from './questions';
import { rankingAnswers } from './rankings';
import { reelAnswers } from './reels';
import { shareAnswers } from './share';
import { shopAnswers } from './shop';
import { skinPackAnswers } from './skinPacks';
import { skinAnswers } from './skins';
import { taskAnswers } from './tasks';
import { vipAnswers } from './vip';

/** The hall server. */
export const hall = new Service('hall', [
  loginAnswers,
  profileAnswers,
  skinAnswers,
  bagAnswers,
  exchangeAnswers,
  cannonAnswers,
  bountyAnswers,
  activityAnswers,
  questionAnswers,
  invitationAnswers,
  matchAnswers,
  paymentAnswers,
  shopAnswers,
  packAnswers,
  vipAnswers,
  cardAnswers,
  doubleElevenAnswers,
  flashSaleAnswers,
  skinPackAnswers,
  growthFundAnswers,
  taskAnswers,
  noviceAnswers,
  festivalAnswers,
  reelAnswers,
  lotteryAnswers,
  dailyGiftAnswers,
  shareAnswers,
  rankingAnswers,
  mailAnswers,
  boardAnswers,
  broadcasts,
  nodeAnswers,
]);
