import { Service } from '../core/service';
import { loginAnswers } from './login';

/** The hall server. */
export const hall = new Service('hall', [loginAnswers]);
