import { expect, test } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';
import { moduleWith, settle, withModules } from '../../../journeys/support/unit/modules';
import './demo_modules.js';

withModules();

test('the spa greets whoever is there, and not the customer before', async () => {
  fakeServers();
  moduleWith([], { views: { 20: {} } });
  const { profile } = vrel.firebase.auth.user_data;
  for (const displayName of ['Mira', undefined]) {
    profile.displayName = displayName;
    window.$KESTO_REGISTER_BUTTON_FUNCTION?.open_spa('1');
    await settle();
    expect(getUrlParameter('name')).toBe(displayName);
  }
});
