import { vi } from 'vitest';
import { world } from '#server/core/players';
import { ALL_STEPS, tutorial } from '#server/core/tutorial';
import { clock } from '~/engine/clock';
import { ports } from '~/engine/ports';
import { seeded } from './seeded';

/**
 * Another player with a client of his own in this process: all its modules are there once more. It plays over the network
 * of the first one, `connect` comes before; its time passes with `step`.
 */
export async function openFriend(seed: number) {
  vi.resetModules();
  // Its spies would be those of all.
  vi.doUnmock('~/common/ui/screens');
  await import('~/app/program');
  const own = {
    ...(await import('~/app/services')),
    ...(await import('~/app/visit')),
    ...(await import('~/common/datamodel/hall/AccountInfo')),
    ...(await import('~/common/net/connections')),
    ...(await import('~/common/net/ProtoBuilder')),
    ...(await import('~/config/settings')),
    ...(await import('~/config/state')),
    ...(await import('~/engine/clock')),
    ...(await import('~/engine/director')),
    ...(await import('~/engine/ports')),
    ...(await import('~/game/world/FishManager')),
  };
  own.clock.date = clock.date;
  Object.assign(own.ports, { openSocket: ports.openSocket, request: ports.request, random: seeded(seed) });
  own.loadSchemas();
  for (const service of Object.values(own.services)) service.init();

  const player = world.createPlayer();
  tutorial(player).steps = ALL_STEPS;
  own.session.SessionId = world.openSession(player);
  own.HallConnection.connectServer('localhost', own.settings.ServerPort);
  return {
    player,
    step: (seconds: number) => own.director.step(seconds),
    /** Once the connection is open. */
    signIn: () => own.AccountInfo.sendSimulatorLoginRequest(''),
    enter: () => own.visitRoom(0),
    get room() {
      return own.FishManager.gameLayer;
    },
  };
}
