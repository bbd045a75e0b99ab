import { expect, test, vi } from 'vitest';
import { moduleWith, settle, slowServers, withModules } from '../../../../journeys/support/unit/modules';
import type { Flow } from '../definition';

withModules();

const titles = () =>
  $('.vrelModal')
    .not('[data-success]')
    .get()
    .map((dialog) => $(dialog).find('h2').first().text());
const note = () => void vrel.modal.new('Note');
const leave = () => vrel.modal.closeLast();

const query = { flow_type: 'query' };
const close = { flow_type: 'close_last_modal' };
const popup = { flow_type: 'popup', modal_title: 'Saved', footer_buttons: '[{"id":"ok","btn_title":"OK"}]' };
const reload = { flow_type: 'reloadView' };
const wait = { flow_type: 'pleaseWait', flow_chain: '' };

test.each<[what: string, flows: Flow[], meanwhile: () => void, left: string[]]>([
  ['the last one of then, not a newer one', [query, close], note, ['Menu', 'Note']],
  ['none in place of one that was left', [query, close], leave, ['Menu']],
  ['one after the other', [query, reload, close, close], note, ['Note']],
  ['all of then', [query, { ...close, closeAll: 1 }], note, ['Note']],
  ['the one that the workflow has opened beside', [query, close, wait], () => {}, ['Menu', 'Dish']],
  [
    'the one that it has opened since',
    [query, { flow_type: 'pleaseWait' }, query, close],
    note,
    ['Menu', 'Dish', 'Note'],
  ],
  ['the one that was answered', [query, popup, { ...close, flow_condition: 'ok' }], note, ['Menu', 'Dish', 'Note']],
  [
    'none in place of a message that was read',
    [popup, { flow_type: 'delay', flow_chain: '' }, { ...close, flow_chain: 2 }],
    leave,
    ['Menu', 'Dish'],
  ],
])('a dialog that closes when an answer comes: %s', async (_what, flows, meanwhile, left) => {
  const calls = slowServers();
  moduleWith(flows);
  for (const title of ['Menu', 'Dish']) vrel.modal.new(title);
  vrel.custom_modules.workflows.play_workflow('', 'click', 3, 7);
  await settle();
  meanwhile();
  for (let answered = 0; answered < calls.length; answered += 1) await calls[answered].answer({});
  $('.vrel-modal-footer-btn').trigger('click');
  await settle(2000);
  expect(titles()).toEqual(left);
});

test('a page that goes when an answer comes is the one of then', async () => {
  const { swiper } = vrel.plugins;
  vi.spyOn(Element.prototype, 'clientWidth', 'get').mockReturnValue(390); // a slider without a width has no pages
  vrel.play.temp.header_instance = { setState() {} };
  $('<div id="slider"><div class="swiper-wrapper"></div></div>').appendTo(document.body);
  swiper.noSwiperAnimation = true;
  swiper.ele(true);
  const calls = slowServers();
  moduleWith([query, { flow_type: 'deleteSwiperSlide' }]);
  for (const name of ['Menu', 'Dish']) swiper.new({ 'data-name': name });
  vrel.custom_modules.workflows.play_workflow('', 'click', 3, 7);
  await settle();
  swiper.new({ 'data-name': 'Note' });
  await calls[0].answer({});
  await settle(500);
  const left = mySwiper?.slides.map(({ dataset }) => dataset.name);
  expect([left, swiper.getActive().attr('data-name')]).toEqual([['Menu', 'Note'], 'Note']);
});
