import { expect, test } from 'vitest';

const { video } = vrel.helpers;
const source = (markup?: string) => $(markup ?? '').attr('src');

test('saved references', () => {
  expect(video.getParamsFromSaved('type=youtube&v_id=abc&x=1')).toEqual({ type: 'youtube', id: 'abc' });
  expect(video.getParamsFromSaved('')).toEqual({ type: 'fb', id: 'fb' });
  expect(video.getParamsFromSaved(null)).toEqual({});
});

test.each([
  [
    'youtube',
    { mute: 1, loop: '1' },
    'https://www.youtube.com/embed/a%22b?autoplay=1&mute=1&showinfo=0&controls=0&loop=1&playlist=a%22b&iv_load_policy=3&rel=0',
  ],
  ['vimeo', null, 'https://player.vimeo.com/video/a%22b?autoplay=1&title=0&byline=0&portrait=0'],
  ['facebook', null, 'https://www.facebook.com/plugins/video.php?href=a%22b&show_text=0&width=100%25'],
  ['other', null, undefined],
])('a player of %s', (type, options, expected) => {
  expect(source(video.embeddVideo('a"b', type, options))).toBe(expected);
});

test("the page's own players", () => {
  const [film] = $(video.embeddInline('/a"b.mp4', { loop: true, width: 'width="300"', poster: '/p.jpg' }));
  expect(film.getAttributeNames()).toEqual(['width', 'loop', 'playsinline', 'poster']);
  expect([film.getAttribute('width'), source(film.innerHTML)]).toEqual(['300', '/a"b.mp4#t=0.1']);
  const [sound] = $(video.embededAudio('javascript:alert(1)', { disable_download: 1 }));
  expect([sound.getAttribute('controlslist'), source(sound.innerHTML)]).toEqual(['nodownload', '']);
});
