/*
 * Creates the model that sends the game server's heartbeats and counts its answers after `init()`.
 */
import { CMD_GAME } from '../define/CMD_GAME';
import { GameConnection } from '../net/connections';
import { HeartBeatModel } from './HeartBeatInfo';

export const GameHeartBeatInfo = new HeartBeatModel(
  'GameHeartBeatInfo',
  GameConnection,
  CMD_GAME.HEART_BEAT,
  'gameServer.heartBeat.c2s.HeartBeat',
);
