import { afterAll } from 'vitest';
import { type HostedService, type HostedServiceOptions, startHostedService } from '../../../platform/hosted/service';
import { CONFIG } from '../hosted-client';

/** A service for all tests of the file. The page's `vrel.firebase` talks to it from its first use on. */
export async function servePage(around?: HostedServiceOptions['around']): Promise<HostedService> {
  const service = await startHostedService({ around });
  Object.assign(options.hostedService, CONFIG, { local: { host: 'localhost', port: service.port } });
  afterAll(async () => {
    await vrel.firebase.fb?.delete();
    await service.stop();
  });
  return service;
}
