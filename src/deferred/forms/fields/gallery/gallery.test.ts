import { afterEach, expect, test, vi } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';

declare let localCache: Record<string, any>;

afterEach(() => void Object.assign(vrel, { gallerio: undefined }));

function withChooser(column: object, stored?: number) {
  const [show, keyUp] = [vi.fn(), vi.fn()];
  Object.assign(vrel, { gallerio: { show } });
  const made = formOf({ pic: { type: 'gallery', keyUp, ...column } }, { data: { pic: stored } });
  const press = (words: string): void =>
    [...made.block('pic').find('a')].find((button) => button.text.includes(words))?.click();
  return { ...made, show, keyUp, press };
}

test('without a chooser the picture shows, and stays', () => {
  pics[7] = 'https://files.example/soup.png';
  const { block, values } = formOf({ pic: { type: 'gallery', noLabel: 1 } }, { data: { pic: 7 } });
  expect([block('pic').find('img').attr('src'), block('pic').text(), values()]).toEqual([
    pics[7],
    'This picture can’t be changed here.',
    { pic: '7' },
  ]);
});

test('a document is chosen and cleared, and the hook hears of both', () => {
  const { show, keyUp, press, values, block } = withChooser({ gallery: 'docs', preselected_picture: 'eval: 40 + 2' });
  press('Open documents');
  show.mock.lastCall?.[1](9);
  expect(values()).toEqual({ pic: '9' });
  press('Open documents');
  press('No document');
  expect([values(), keyUp.mock.calls, block('pic').find('.picture-editor').length]).toEqual([
    { pic: '' },
    [[9], []],
    0,
  ]);
  expect(show.mock.calls.map(([gallery, , options]) => [gallery, options])).toEqual([
    ['docs', { preselected_picture: 42, hideOtherGalleries: true }],
    ['docs', { preselected_picture: '', hideOtherGalleries: true }],
  ]);
});

test('a picture that is edited shows anew', () => {
  const open = vi.spyOn(vrel.orm, 'new').mockImplementation(() => {});
  localCache.pics = { 7: { pic_name: 'Soup <b>' } };
  const { keyUp, press, block } = withChooser({}, 7);
  press('Edit picture');
  const [name, isEdit, id, title, , , saved] = open.mock.calls[0] as any[];
  expect([name, isEdit, id, title]).toEqual(['pics_edit', true, 7, 'Soup &lt;b&gt;']);
  pics[7] = 'https://files.example/brighter.png';
  saved();
  expect([block('pic').find('img').attr('src'), keyUp.mock.calls]).toEqual([pics[7], [[7]]]);
});
