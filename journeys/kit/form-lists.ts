/*
 * Holds the sample lines for fields that offer tiles or repeat a set of columns, in the same shape
 * as the other lines of `TYPES`, into which they are spread. The constants above the list are the
 * choices and columns that its states share. The stored values refer to them by key, so the keys
 * and the stored strings have to change together.
 */
import type { Column } from '../../src/deferred/forms/definition';

/**
 * A key is the value that gets stored, as in `soup,lemonade`, and also the file name of the dish's
 * picture.
 */
const DISHES = {
  soup: 'Fish soup',
  burger: 'Harbour burger',
  risotto: 'Saffron risotto',
  tartare: 'Beetroot tartare',
  lemonade: 'Lemonade',
  cake: 'Lemon cake',
};

/**
 * Turns `soup: 'Fish soup'` into `soup: { name: 'Fish soup', img: '/media/demo/soup.svg' }`, so a
 * new dish needs a drawing under its key.
 */
const DISH_TILES = Object.fromEntries(
  Object.entries(DISHES).map(([key, name]) => [key, { name, img: `/media/demo/${key}.svg` }]),
);

/**
 * The stored `beer:large` joins a drink's key and one of these keys with a colon.
 */
const SIZES = { small: { label: 'Small' }, large: { label: 'Large', class: 'button-green' } };

const DRINKS = {
  coffee: { name: 'Coffee', icon: 'ion-coffee', taphold: SIZES },
  beer: { name: 'Beer', icon: 'ion-beer', helper: 'From the tap', taphold: SIZES },
  wine: { name: 'Wine', text: '1 dl', badge: 'New', badgeClass: 'button-yellow' },
};

/**
 * The name becomes part of the column keys: `line('Dish')` yields `Dish` and `Dish pieces`. Stored
 * rows must spell both exactly so.
 */
const line = (name: string): Column => ({
  label: name,
  helper: 'From the card',
  hide_helper: 1,
  btn_icon: 'ion-android-restaurant',
  data: {
    [name]: { type: 'select', values: DISHES, label: name, noLabel: 1 },
    [`${name} pieces`]: { type: 'bigNumber', minVal: 1, label: 'Pieces', noLabel: 1 },
  },
});

/**
 * `dish` and `side` carry their columns directly in `data`, while `more` is one level deeper and
 * offers its own choices under `values`.
 */
const ORDER = {
  dish: line('Dish'),
  side: line('Side'),
  more: {
    label: 'More',
    helper: 'For the kitchen',
    values: {
      wish: {
        label: 'Wish',
        helper: 'The kitchen does what it can.',
        data: { wish: { type: 'text', label: 'Wish', required: 1 } },
      },
      late: {
        label: 'Later',
        helper: 'Served with the next course.',
        data: { late: { type: 'boolean', label: 'Later' } },
      },
    },
  },
};

/**
 * `age` depends on `child` being 1. In `GUESTS`, Jon has both and Mira has neither.
 */
const GUEST = {
  name: { type: 'text', label: 'Name', required: 1, edit: 1 },
  child: { type: 'boolean', label: 'Child', edit: 1 },
  age: { type: 'number', label: 'Age', dependency: [{ child: 1 }], edit: 1 },
};

const GUESTS = [{ name: 'Mira Keller' }, { name: 'Jon Keller', child: 1, age: 7 }];
/**
 * Only names stand here. This module runs before the importing one sets `kitTables`, so reading
 * the rooms at this point would find nothing.
 */
const ROOMS = { values: 'localCache', localCache_scope: 'kitTables', localCache: 'rooms', defaultIcon: 'ion-home' };

/** The lines of the fields that offer tiles, or repeat their columns. */
export const LISTS_AND_TILES: [column: Column, ...states: Column[]][] = [
  [
    { type: 'grid', label: 'Dishes', values: DISH_TILES, selectable: 'unlimited' },
    { stored: 'soup,lemonade', min_selectable: 2 },
    { stored: '', required: 1, selectable: 1, searchable: 1 },
    { stored: 'cake,burger', label: 'Menu', grid_show_only_selected: 1 },
    {
      stored: 'beer:large',
      label: 'Drinks',
      values: DRINKS,
      with_taphold: 1,
      tapholdable_text: 'Tap twice for a size.',
    },
  ],
  [
    { type: 'grid' },
    { stored: 'ion-navicon', label: 'Icon', values: 'icons' },
    { stored: 'button-green', label: 'Colour', values: 'classes' },
    { stored: 2, label: 'Room', ...ROOMS, grid_new_style: 1, grid_height: '56px' },
    { label: 'Rooms', ...ROOMS, selectable: 2, grid_width: '45%', localCache_show_id: 1 },
  ],
  [
    { type: 'rows', label: 'Dishes', values: ORDER },
    { stored: [{ Dish: 'soup', 'Dish pieces': 2, Side: 'lemonade', 'Side pieces': 1 }] },
    { stored: [{ wish: 'No onions, please' }, { wish: '' }], sortable: 1, one_choice_per_rule: 1 },
    { stored: [{ Dish: 'burger', 'Dish pieces': 1 }], untouchable: 1 },
    { stored: [{ retired: 1 }] },
  ],
  [
    { type: 'values', label: 'Guests', values: GUEST },
    {},
    { stored: GUESTS, values_rules: 'and' },
    { stored: GUESTS, collapse: 'name', sortable: 1 },
    { stored: [{ name: '' }], collapse: 'name', values_line: 1 },
  ],
];
