import { vi } from 'vitest';
import { world } from '#server/core/players';
import { ALL_STEPS, tutorial } from '#server/core/tutorial';
import { clock } from '~/engine/clock';
import { ports } from '~/engine/ports';
import { seeded } from './seeded';

/**
 * Another player with his own client in this process, for which all modules are loaded again. Call `connect` before: he
 * uses the same network. `step` moves his time.
 */
export async function openFriend(seed: number) {
  vi.resetModules();
  // The spies would be shared by all clients.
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
    /** Call it when the connection is open. */
    signIn: () => own.AccountInfo.sendSimulatorLoginRequest(''),
    enter: () => own.visitRoom(0),
    get room() {
      return own.FishManager.gameLayer;
    },
  };
}
