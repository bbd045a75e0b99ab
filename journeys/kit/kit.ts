/*
 * Puts the page together: it sets the global values that the sections rely on, applies the colours
 * of the chosen look and appends the sections that the address asks for. `SECTIONS` maps each
 * title to a function, so a section is built only when it is shown. The settings must come before
 * the last statement, which calls those functions. Imported modules run earlier still, so their
 * top-level code can't count on these values.
 */
import { applyTokens } from '../../src/library/ui/tokens';
import { bars } from './bars';
import { buttons } from './buttons';
import { cells } from './cells';

import * as content from './content';
import { customers } from './customers';
import { dates } from './dates';
import { designHandles } from './design-handles';
import { dialogs } from './dialogs';
import { choices, lists, messages, progress, tiles } from './display';
import { fields, keyboard, searchAndCheck } from './fields';
import { files } from './files';
import { fieldsInTable, formFields } from './form-fields';
import { forms } from './forms';
import { icons } from './icons';
import { menus } from './menus';
import { navigation } from './navigation';
import { pictures } from './pictures';
import { popovers } from './popovers';
import { richTexts } from './rich-text';
import { tables } from './tables';
import { widgets } from './widgets';

/** Colours of different businesses: `/kit/kit.html?look=dark`. */
const LOOKS: Record<string, object> = {
  harbour: { mobile_color: '#0f3d4c', background: '#f6f3ee', 'button-green': '#1f7a5a', 'button-blue': '#12506a' },
  bakery: { mobile_color: '#7a3b12' },
  dark: { mobile_color: '#7fb4ff', background: '#14161c', 'button-green': '#3fa97c' },
};

// The start-up, which finds these out and takes its ring away, is not part of the page.
globalThis.isDeviceApp = false;
// Module code is strict, where assigning to an undeclared name throws, so this and the `qk_` names
// must already exist as globals.
fqdn = location.host;
$('.firstLoader').remove();
qk_currency = 'CHF';
qk_languages = 'en,de,fr';
// A name that `LOOKS` doesn't have, such as `?look=pub`, falls back to the harbour colours.
applyTokens(LOOKS[getUrlParameter('look')] ?? LOOKS.harbour);

/**
 * Each function must return an array. `fieldsInTable` returns a single element, hence the wrapper.
 */
const SECTIONS: Record<string, () => JQuery[]> = {
  Dialogs: dialogs,
  Menus: menus,
  Buttons: buttons,
  Bars: bars,
  Tiles: tiles,
  Choices: choices,
  Messages: messages,
  Lists: lists,
  Progress: progress,
  Fields: fields,
  'Dates and times': dates,
  Forms: forms,
  'Form fields': formFields,
  'Fields in a table': () => [fieldsInTable()],
  'Search and check': searchAndCheck,
  'Number keyboard': keyboard,
  'Rich text': richTexts,
  Pictures: pictures,
  Tables: tables,
  Navigation: navigation,
  Popovers: popovers,
  Widgets: widgets,
  'Design handles': designHandles,
  Files: files,
  'Table cells': cells,
  Offers: content.offers,
  Categories: content.categories,
  Articles: content.articles,
  'Group app': content.members,
  Customers: customers,
  Icons: icons,
};

const { div, new: create } = vrel.ele;
/**
 * `only` takes precedence over `section` below. Its value has to be an exact key of `SECTIONS`,
 * because the entry found is called straight away.
 */
const [only, alone] = [getUrlParameter('only'), getUrlParameter('section')];
/**
 * The order is that of `SECTIONS`, not of the address: `?section=Menus,Dialogs` still shows
 * Dialogs first. Titles must match exactly, and unknown ones are ignored.
 */
const titles = Object.keys(SECTIONS).filter((title) => !alone || alone.split(',').includes(title));
const section = (title: string): JQuery => create('section', [create('h2', title), div('kit-row', SECTIONS[title]())]);

/** One section can fill the screen as in the app (`/kit/kit.html?only=Offers`), or some stand alone (`?section=Dialogs,Menus`). */
$('#content').append(only ? SECTIONS[only]() : div('kit', titles.map(section)));
