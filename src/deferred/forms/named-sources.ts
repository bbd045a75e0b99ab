import { active } from '../../library/core/active';
import { classes } from '../../library/core/classes';
import drawings from '../../library/ui/icons/icons.json';
import { openDialogs } from '../../library/ui/modal/stack';
import { parseJson } from '../../pure/json';
import { getContinents, getCountryName, getCurrencyName } from '../texts/tables';

export type NamedSources = Record<'select' | 'grid' | 'hidden', Record<string, () => any>>;

const ARTICLE_FORMS = ['default', 'articles', 'reservation', 'request'];

/** Choices and values that a definition only names. Those of the owners' design tools are empty in the app. */
export const namedSources = (): NamedSources => ({
  select: {
    countries: () => getCountryName(),
    continents: () => getContinents(true),
    languages: () => getLanguage('', true),
    currencies: () => getCurrencyName(),
    qk_currency_cats() {
      const keys = Object.keys(globalThis.qk_currency_cats ?? parseJson(global_settings.qk_currency_cats));
      return Object.fromEntries(['default', ...keys].map((key) => [key, key]));
    },
    animationsIn: () => ({}),
    animationsOut: () => ({}),
  },

  grid: {
    icons() {
      const tile = (icon: string) => ({ icon, name: icon.replace(/^(ion|fa|kesto-icon)-/, '') });
      return Object.fromEntries(
        Object.values(drawings)
          .flat()
          .map((icon) => [icon, tile(icon)]),
      );
    },
    classes() {
      const tile = (value: string, name: string) => ({ name, value, icon: `kesto-icon-circle-2 kesto-icon ${value}` });
      return Object.fromEntries(Object.entries(classes.colors).map(([value, name]) => [value, tile(value, name)]));
    },
  },

  hidden: {
    activeArticle: () =>
      openDialogs()
        .filter((_index, dialog) => ARTICLE_FORMS.includes(dialog.dataset.ormForm ?? ''))
        .last()
        .attr('data-orm-id'),
    activeLocation: () => undefined,
    publicOrContent: () => undefined,
    parentOffer: () => active.offer_parent,
    activeCategory: () => active.category,
    activeOffer: () => active.offer,
    'vrel.active.filterID': () => (active as { filterID?: unknown }).filterID,
    randomString: () => random.string(15),
    // Stored ids of this name have eight characters too.
    'randomString(5)': () => random.string(8),
    'randomString(8)': () => random.string(8),
    randomPassword: () => random.name(),
    randomName: () => random.name(),
  },
});
