import { expect, onTestFinished, test } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';

const STORED = 'https://files.example/soup.png';

test.each<[column: object, page: { type?: string; wide?: number[] }, sizes: string]>([
  [{}, {}, '200 200 300px 300px'],
  [{ crop_width: '640', crop_height: 360, container_width: '100%', container_height: '250' }, {}, '640 360 100% 250px'],
  [{ crop_width: 'global' }, {}, '300 300 400px 400px'],
  [{ crop_width: 'global' }, { wide: [800, 450] }, '800 450 900px 550px'],
  [{}, { type: 'square' }, '570 570 670px 670px'],
  [{}, { type: 'match' }, '200 200 300px 300px'],
])('%j on a page with %j has the sizes %s', (column, { type, wide = [] }, sizes) => {
  Object.assign(window, { $crop_width: wide[0], $crop_height: wide[1] });
  onTestFinished(() => void Object.assign(window, { $crop_width: undefined }));
  if (type) formOf({ menu_pics_type: { type: 'select', values: { [type]: type } } });
  const area = formOf({ photo: { type: 'croppie', ...column } })
    .block('photo')
    .find('.kesto-crop-area');
  const { width } = area.parent()[0].style;
  expect([area.attr('cropWidth'), area.attr('cropHeight'), width, area[0].style.height].join(' ')).toBe(sizes);
});

test('the picture type "match" takes the size in which the edited record shows its picture', () => {
  const shown = $('<div data-id="7"><div data-designer="category_pic"></div></div>').appendTo(document.body);
  Object.defineProperties(shown.children()[0], { offsetWidth: { value: 360 }, offsetHeight: { value: 120 } });
  const type = formOf({ category_pic_type: { type: 'select', values: { match: 'match' } } });
  type.block('category_pic_type').wrap('<div class="vrelModal" data-orm-id="7">');
  onTestFinished(() => void shown.add('.vrelModal').remove());
  const area = formOf({ photo: { type: 'croppie' } })
    .block('photo')
    .find('.kesto-crop-area');
  expect([area.attr('cropWidth'), area.attr('cropHeight')]).toEqual(['360', '120']);
});

test('a stored picture stays until somebody takes it away; a required one is then missed', () => {
  const columns = { photo: { type: 'croppie' }, logo: { type: 'croppie', required: 1 } };
  const { form, block, values, errors } = formOf(columns, { data: { photo: STORED, logo: STORED } });
  expect(values()).toEqual({});

  block('logo')[0].click();
  block('photo').find('input')[0].dispatchEvent(new Event('change')); // the file dialog is closed without a file
  expect(values()).toEqual({ photo: STORED, logo: STORED });
  expect(form.helpers.easyCollect('photo')).toBe('');

  block('photo').find('.kesto-crop-change')[0].click();
  expect(values()).toEqual({ photo: '', logo: STORED });
  block('logo').find('.kesto-crop-change')[0].click();
  expect([values(), errors()]).toEqual([undefined, ['Required']]);
});
