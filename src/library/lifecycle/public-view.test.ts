import { beforeEach, expect, test, vi } from 'vitest';

const { load } = vrel.platforms.mobile.modules.app_view;
const openView = vi.spyOn(load, 'public_view').mockReturnValue(undefined);

beforeEach(() => {
  openView.mockClear();
  vrel.appflow.put('public');
  whitelabel = { connect: { uid: 'hk' }, data: { hotel_data: { hk: { qr: 'app?pub=hk:::31' } } } };
});

test.each<[address: string, status: 'public' | false, opened: string | undefined]>([
  ['/', false, undefined],
  ['/?pub=hk:::31', false, undefined], // the start page itself
  ['/?pub=hk:::32', 'public', 'app?pub=hk:::32'],
  ['/?pub=other:::31', 'public', 'app?pub=other:::31'],
])('%s', (address, status, opened) => {
  history.replaceState(null, '', address);
  expect(vrel.app.isPublicView(true)).toBe(status);
  expect(openView).not.toHaveBeenCalled();
  vrel.app.isPublicView();
  expect([openView.mock.lastCall?.[0], vrel.appflow.flags.public]).toEqual([opened, !opened]);
  history.replaceState(null, '', '/');
});

test('a place counts when the address or a plug-in names it', () => {
  const answers = [vrel.app.isPlaceActive()];
  vrel.places = { currentPlace: { id: 1 } };
  answers.push(vrel.app.isPlaceActive());
  vrel.app.invalid_place = true;
  answers.push(vrel.app.isPlaceActive());
  expect(answers).toEqual([false, true, false]);
  vrel.app.invalid_place = false;
  delete vrel.places;
});
