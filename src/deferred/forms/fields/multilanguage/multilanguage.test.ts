import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';
import type { Column } from '../../definition';

beforeEach(() => {
  [qk_languages, qk_disabledLangs, qk_startLang, languages.activeLang] = ['en,de,fr', 'fr', 'en', 'en'];
});

function fieldOf(column: Column, stored?: unknown) {
  const form = formOf({ a: { multilanguage: 1, ...column } }, { data: { a: stored } });
  const control = form.block('a').find('input, textarea');
  return {
    ...form,
    shown: () => control.val(),
    write: (text: string) => control.val(text).trigger('input'),
    switchTo: (code: string) => form.block('a').find(`[data-lang="${code}"]`).trigger('click'),
    badge: () => form.block('a').find('.auto-translate > .badge'),
    texts: () => JSON.parse(form.values()?.a),
  };
}

/** Translations that are answered when the test says so. */
function holdTranslations() {
  const asked = vi.spyOn(vrel.api.google.translate, 'translate').mockImplementation(() => {});
  onTestFinished(() => asked.mockRestore());
  const callback = (position: 3 | 4) => asked.mock.lastCall?.[position] as (...values: unknown[]) => void;
  return { asked, answer: (text: string) => callback(3)({}, text), fail: () => callback(4)() };
}

test.each([
  ['only what is there', {}, '{"de":"","en":"Soup"}', 'Soup', '{"en":"Soup"}'],
  ['a stand-in for the start language', { start: 'de' }, { en: 'Soup' }, 'Soup', '{"en":"Soup","de":"Soup"}'],
  ['a language that is switched off', {}, '{"fr":"Soupe","en":"Soup"}', 'Soup', '{"en":"Soup","fr":"Soupe"}'],
  ['a plain text, in the language of the user', { user: 'de' }, 'Suppe', '', '{"de":"Suppe"}'],
  ['a plain text, when that is not offered', { user: 'it', start: 'de' }, 'Suppe', 'Suppe', '{"de":"Suppe"}'],
  ['a plain text with braces', {}, 'Hello {name}', 'Hello {name}', '{"en":"Hello {name}"}'],
  ['the first language for a start that is not offered', { start: 'fr' }, { en: 'Soup' }, 'Soup', '{"en":"Soup"}'],
  ['the start language when none is offered', { offered: '' }, 'Soup', 'Soup', '{"en":"Soup"}'],
  ['nothing', {}, '[]', '', '{}'],
])('an untouched field keeps %s', (_case, app: Record<string, string>, stored, shown, value) => {
  [qk_startLang, languages.activeLang, qk_languages] = [app.start ?? 'en', app.user ?? 'en', app.offered ?? 'en,de,fr'];
  for (const type of ['text', 'textarea']) {
    const field = fieldOf({ type }, stored);
    expect([field.shown(), field.values()]).toEqual([shown, { a: value }]);
  }
});

test.each([
  [{ counter: 6 }, 'Suppen!', 'Soup<br>of the day', 'Suppen'],
  [{ type: 'textarea' }, 'Suppe\ndes Tages', 'Soup\nof the day', 'Suppe<br>des Tages'],
])('%j keeps what is written in each language, and what is only looked at', (column, typed, english, german) => {
  const { switchTo, write, shown, texts } = fieldOf(column, { en: 'Soup<br>of the day' });
  switchTo('de');
  write(typed);
  switchTo('en');
  expect([shown(), texts()]).toEqual([english, { en: 'Soup<br>of the day', de: german }]);
});

test.each(['text', 'textarea'])('%s is set from outside in the language that shows, or in all', (type) => {
  const { form, switchTo, shown, texts } = fieldOf({ type }, { en: 'Soup' });
  switchTo('de');
  form.form_setValue('a', 'Suppe');
  expect(texts()).toEqual({ en: 'Soup', de: 'Suppe' });
  form.form_setValue('a', '{"en":"Tea","de":"Tee"}');
  expect([shown(), texts()]).toEqual(['Tee', { en: 'Tea', de: 'Tee' }]);
});

test('required languages are named, as far as they can be filled in', () => {
  const { form, values, errors, write } = fieldOf({ required: 1, 'multilanguage-required': 'en,de,fr' });
  values();
  expect(errors()).toEqual(['Missing language: EnglishMissing language: GermanRequired']);
  write('Soup');
  expect([values(), errors()]).toEqual([undefined, ['Missing language: German']]);
  form.args.disable_validations = true;
  expect(values()).toEqual({ a: '{"en":"Soup"}' });
});

test('connected fields switch along, one step far, whichever of them is pressed', () => {
  const column = (connectWith?: string) => ({ multilanguage: 1, connectWith });
  const { form, block } = formOf({ a: column('b'), b: column('a, c'), c: column() });
  const press = (key: string, code: string): string => {
    block(key).find(`[data-lang="${code}"]`).trigger('click');
    return form.container.find('[aria-pressed="true"]').text();
  };
  expect([press('a', 'de'), press('b', 'en'), press('b', 'de')]).toEqual(['DEDEEN', 'ENENEN', 'DEDEDE']);
});

test('a translation is asked for once, and goes to its language also after a switch', () => {
  const { asked, answer } = holdTranslations();
  const { switchTo, badge, shown, texts } = fieldOf({ type: 'textarea' }, { en: 'Soup —<br>hot' });
  expect(badge()).toHaveLength(0);
  switchTo('de');
  badge().trigger('click').trigger('click');
  expect(asked.mock.calls.map((call) => call.slice(0, 3))).toEqual([['Soup -\nhot', 'en', 'de']]);
  switchTo('en');
  answer('Suppe -\nheiss');
  expect([shown(), texts()]).toEqual(['Soup —\nhot', { en: 'Soup —<br>hot', de: 'Suppe -<br>heiss' }]);
});

test('a text stays when its translation fails, is empty or comes after new words, and it can be asked for again', () => {
  const { answer, fail } = holdTranslations();
  const { switchTo, badge, write, shown } = fieldOf({}, { en: 'Soup', de: 'Brühe' });
  const after = (outcome: () => void) => {
    badge().trigger('click');
    outcome();
    return [shown(), badge().hasClass('loading')];
  };
  switchTo('de');
  expect(after(fail)).toEqual(['Brühe', false]);
  expect(document.body.textContent).toContain('The text could not be translated.');
  expect(after(() => answer(''))).toEqual(['Brühe', false]);
  expect(after(() => write('Eintopf') && answer('Suppe'))).toEqual(['Eintopf', false]);
  expect(after(() => answer('Suppe'))).toEqual(['Suppe', true]);
});

test('a type of a plug-in gets a bar of its own, and hears of its switches', () => {
  const heard: unknown[] = [];
  const beforeSwitch = (active: JQuery, pressed: JQuery) => heard.push(`${active.text()}>${pressed.text()}`);
  const { form } = formOf({});
  const bar = form.form_types.multilanguage({ en: 'a<br>b' }, beforeSwitch, (text: string) => heard.push(text));
  (bar as JQuery).find('[data-lang="en"]').trigger('click').trigger('click');
  expect(heard).toEqual(['>EN', 'a\nb', 'EN>EN']);
});
