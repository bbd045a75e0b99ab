import { afterEach, expect, test, vi } from 'vitest';
import { formOf } from '../../../journeys/support/unit/forms';
import type { Columns, Values } from './definition';

afterEach(() => vi.unstubAllGlobals());

const NOTE = { type: 'textarea' };

test.each<[columns: Columns, data: Values | undefined, hasMouse: boolean, focused: string | undefined]>([
  [{ code: { type: 'hidden' }, off: { disabled: 1 }, name: {}, note: NOTE }, undefined, true, 'name'],
  [{ name: {}, note: NOTE }, undefined, false, undefined],
  [{ name: {}, note: NOTE }, { name: 'Mira' }, true, undefined],
  [{ note: NOTE }, { note: 'Late' }, true, 'note'],
])('of the form %j with %j, where there is a mouse: %s, the focus goes to %s', async (columns, data, matches, key) => {
  vi.stubGlobal('matchMedia', () => ({ matches }));
  vi.spyOn(Element.prototype, 'getClientRects').mockReturnValue([{}] as unknown as DOMRectList);
  formOf(columns, { data }).form.show();
  await Promise.resolve();
  expect(document.activeElement?.getAttribute('name') ?? undefined).toBe(key);
  vi.restoreAllMocks();
});

const aMoment = () => new Promise((done) => setTimeout(done, 5));

async function pressEnter(field: JQuery, press: KeyboardEventInit = {}): Promise<void> {
  await aMoment();
  field[0].dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true, ...press }));
  await aMoment();
}

test.each<[Columns, KeyboardEventInit, saves: boolean]>([
  [{ name: {} }, {}, true],
  [{ name: {}, code: { type: 'hidden' } }, {}, true],
  [{ name: {} }, { repeat: true }, false],
  [{ name: {} }, { isComposing: true }, false],
  [{ name: { type: 'address' } }, {}, false],
  [{ name: {}, late: { type: 'boolean' } }, {}, false],
])('Enter in the form %j, pressed as %j, saves: %s', async (columns, press, saves) => {
  const { form, saved, block } = formOf(columns);
  form.show();
  await pressEnter(block('name').find('input'), press);
  expect(saved).toHaveBeenCalledTimes(saves ? 1 : 0);
});

test('Enter saves once where the owner of the form listens too, and presses no button that is off', async () => {
  const { form, saved, block } = formOf({ name: {} });
  form.show();
  const [field, save] = [block('name').find('input'), form.btns[0]];
  await pressEnter(field);
  await pressEnter(field);
  expect(saved).toHaveBeenCalledTimes(2);
  save.addClass('disabled');
  await pressEnter(field);
  expect(saved).toHaveBeenCalledTimes(2);
  save.removeClass('disabled');
  form.popup?.on('keydown', () => form.callback());
  await pressEnter(field);
  expect(saved).toHaveBeenCalledTimes(3);
});
