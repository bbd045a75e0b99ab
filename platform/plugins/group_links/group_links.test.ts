import { expect, test, vi } from 'vitest';
import './group_links.js';

const { groupapp, mobile } = vrel.platforms;

test('on the start page of a group, an empty category opens the list of members, and one that leads elsewhere does so', () => {
  vi.spyOn(groupapp.helpers, 'isGroupAppAndActive').mockReturnValue(true);
  const opened: unknown[] = [];
  groupapp.steps.init = class {
    constructor() {
      opened.push('members');
    }
  } as any;
  mobile.modules.content.show_content = (...place: unknown[]) => void opened.push(place);
  const category = (id_category: number, category_opts = '') => ({ id_category, id_menu_cart: 5, category_opts });
  const cats = { 51: category(51), 52: category(52, '{"is_link":"1","is_link_category":"53"}'), 53: category(53) };
  Object.assign(localCache, { cats });
  const box = $('<div>').appendTo(document.body);
  for (const id of [51, 52]) mobile.modules.content.helpers.getCategory(id, box);
  box.children().each((_index, tile) => tile.click());
  expect(opened).toEqual(['members', [5, '53']]);
});
