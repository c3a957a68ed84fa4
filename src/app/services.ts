import { UserInfoDataManager } from '~/account/UserInfoDataManager';
import { activities } from '~/activities/activities';
import { DaoJuLiBaoManager } from '~/activities/propPack/DaoJuLiBaoManager';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { ChatInfo } from '~/common/datamodel/game/ChatInfo';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import { HongBaoFanBeiInfo } from '~/common/datamodel/game/HongBaoFanBeiInfo';
import { RequestUserInfoListDataCache } from '~/common/datamodel/game/RequestUserInfoListDataCache';
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import { TableInfo } from '~/common/datamodel/game/TableInfo';
import { UserScoreInfo } from '~/common/datamodel/game/UserScoreInfo';
import { GameHeartBeatInfo, HallHeartBeatInfo } from '~/common/datamodel/HeartBeatInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { GuideInfo } from '~/common/datamodel/hall/GuideInfo';
import { HallActivityInfo } from '~/common/datamodel/hall/HallActivityInfo';
import { HallExternInfo } from '~/common/datamodel/hall/HallExternInfo';
import { HallFortUpgradeInfo } from '~/common/datamodel/hall/HallFortUpgradeInfo';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { HallTaskInfo } from '~/common/datamodel/hall/HallTaskInfo';
import { InvitationInfo } from '~/common/datamodel/hall/InvitationInfo';
import { KefuInfo } from '~/common/datamodel/hall/KefuInfo';
import { MessageInfo } from '~/common/datamodel/hall/MessageInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { RankingInfo } from '~/common/datamodel/hall/RankingInfo';
import { RescueCoinInfo } from '~/common/datamodel/hall/RescueCoinInfo';
import { ServerInfo } from '~/common/datamodel/hall/ServerInfo';
import { SignInfo } from '~/common/datamodel/hall/SignInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { UIManager } from '~/common/datamodel/hall/UIManager';
import { ZhaoCaiInfo } from '~/common/datamodel/hall/ZhaoCaiInfo';
import { SystemMessageInfo } from '~/common/datamodel/SystemMessageInfo';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { GuideManager } from '~/common/guide/GuideManager';
import { PurcharseConfig } from '~/platform/payment/PurcharseConfig';
import { WebPlatform } from '~/platform/web/WebPlatform';
import { Payouts } from '~/shop/exchange/payouts';
import { IpAdressInfo } from './outside/IpAdressInfo';
import { MatchInfo } from './outside/MatchInfo';
import { MessageBoardInfo } from './outside/MessageBoardInfo';
import { PropertyInfo } from './outside/PropertyInfo';
import { TaskInfo } from './outside/TaskInfo';

/**
 * The services in the order of their start, which matters: of two receivers for a command code the later one wins, and
 * listeners are called in the order in which they were added. An activity names its services in its record.
 */
export const services = {
  WebPlatform,
  SystemMessageInfo,
  AccountInfo,
  HallActivityInfo,
  HallFortUpgradeInfo,
  HallGoodsInfo,
  HallTaskInfo,
  HallHeartBeatInfo,
  InvitationInfo,
  IpAdressInfo,
  MatchInfo,
  MessageBoardInfo,
  MessageInfo,
  PayInfo,
  TaskSystemInfo,
  RankingInfo,
  RescueCoinInfo,
  ServerInfo,
  SignInfo,
  ZhaoCaiInfo,
  KefuInfo,
  HallExternInfo,
  ChatInfo,
  GameGoodsInfo,
  GameHeartBeatInfo,
  PropertyInfo,
  RoomInfo,
  TableInfo,
  TaskInfo,
  UserScoreInfo,
  GuideInfo,
  FishInfo,
  GoodsInfoDataCache,
  RewardDesk,
  Payouts,
  DataManager,
  PurcharseConfig,
  RequestUserInfoListDataCache,
  UserInfoDataManager,
  UIManager,
  HongBaoFanBeiInfo,
  DaoJuLiBaoManager,
  GuideManager,
  ...Object.fromEntries(activities.flatMap(({ services = {} }) => Object.entries(services))),
} satisfies Record<string, { init(): void }>;
