import { beforeEach, expect, test } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';
import { runningApp } from '../../../journeys/support/unit/running-app';

beforeEach(() => void runningApp());

test('every logged event is reported, with the call stack where it says "trace", and without secrets', async () => {
  const calls = fakeServers();
  vrel.errorHandler.log('save_new_user', 'not logged in', 24, 'trace', true);
  vrel.errorHandler.log('sign-in', '%time%', '', { code: 7, password: 'secret' });
  await expect.poll(() => calls.length).toBe(2);
  const [first, second] = calls.map(({ fields }) => fields);
  expect(first).toMatchObject({
    error_type: 'MOBILE save_new_user',
    error_file: 'not logged in',
    error_line: '24',
    domain: 'demo',
    sendEmail: '1',
  });
  expect(first.error_message).toContain('error-reports.test');
  expect([second.error_file, second.sendEmail]).toEqual([expect.stringMatching(/^\d{10} \| \d/), '0']);
  expect(JSON.parse(second.error_message)).toEqual({ code: 7, password: '***' });
});
