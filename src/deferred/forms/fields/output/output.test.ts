import { expect, test, vi } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';

test.each([
  ['<b onclick="go()">Note</b>', '<b onclick="go()">Note</b>'],
  [{ en: 'Welcome', de: 'Willkommen' }, 'Welcome'],
  [() => ({ en: 'Welcome', de: 'Willkommen' }), 'Welcome'],
  ['eval: column.col + " of <i>" + form.data.guest + "</i>"', 'note of <i>Eve<img src="x"></i>'],
])('shows %j, and is no part of the values', (value, markup) => {
  const data = { guest: 'Eve<img src=x onerror=alert(1)>' };
  const { block, values } = formOf({ note: { type: 'output_text', value, required: 1 } }, { data });
  expect(block('note').find('.vrel-form-output').html()).toBe(markup);
  expect(values()).toStrictEqual({});
});

test('an element is shown as it is, with its click', () => {
  const pressed = vi.fn();
  const button = vrel.ele.btn('', 'Choose', pressed);
  const { block } = formOf({ picker: { type: 'output_text', value: button } });
  block('picker').find('.vrel-form-output > *')[0].click();
  expect(pressed).toHaveBeenCalledOnce();
});

test('a picture comes from its address, else from the pictures of the app', () => {
  pics = { 7: '/soup.jpg' };
  const byId = { type: 'output_pic', value: 7 };
  const { form } = formOf({ byId, fixed: { ...byId, static_picture: '/cake.jpg' } });
  expect(Array.from(form.container.find('img'), (image) => image.getAttribute('src'))).toEqual([
    '/soup.jpg',
    '/cake.jpg',
  ]);
});

test.each([
  [{ params: 'type=youtube&v_id=tour' }, 'https://www.youtube.com/embed/tour'],
  [{ videoid: '42', videotype: 'vimeo', params: 'type=youtube&v_id=tour' }, 'https://player.vimeo.com/video/42'],
  [undefined, 'This video is not available.'],
])('the poster of the video %j gives way to one player', (row, shown) => {
  videos = { 3: row && { src: '/poster.jpg', ...row } };
  const { block } = formOf({ film: { type: 'output_vid', value: 3, noLabel: 1 } });
  expect(block('film').find('iframe')).toHaveLength(0);
  block('film').find('[data-designer="pic"]').trigger('click').trigger('click');
  const players = Array.from(block('film').find('iframe'), ({ src }) => src.split('?')[0]);
  expect(players.join() || block('film').text()).toBe(shown);
});

test('a document opens in the viewer; one without a file says so', () => {
  const opened = vi.spyOn(window, 'open').mockReturnValue(null);
  globalThis.$ADDRESSES = { documentViewer: 'https://docs.example/viewer' };
  docs = { 1: { id: 1, files: { en: 'https://files.example/a b.pdf?x=1&y' } }, 2: { id: 2 } };
  const { form } = formOf({ menu: { type: 'output_doc', value: 1 }, lost: { type: 'output_doc', value: 2 } });
  form.container.find('.kesto-btn').trigger('click');
  expect(opened.mock.calls.map(([address]) => address)).toEqual([
    'https://docs.example/viewer?url=https%3A%2F%2Ffiles.example%2Fa%20b.pdf%3Fx%3D1%26y',
  ]);
  expect($('.vrelModal').text()).toContain('Sorry, the PDF is not available.');
});
