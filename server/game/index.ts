import { Service } from '../core/service';
import { loginAnswers } from './login';

/** The game server; it runs all rooms. */
export const game = new Service('game', [loginAnswers]);
