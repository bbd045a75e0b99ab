import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const bars = () => $('body > .kesto-loader').length;
const modal = () =>
  $('<div class="vrelModal" aria-hidden="false"><div class="vrelModal-header"></div></div>').appendTo(document.body);

beforeEach(() => {
  vi.useFakeTimers();
  document.body.replaceChildren();
  localStorage.clear();
  global_settings = {};
});
afterEach(() => {
  vi.useRealTimers();
});

test('one bar shows however often work starts', () => {
  loader.start();
  loader.start();
  expect(bars()).toBe(1);
  loader.stop();
  expect(bars()).toBe(0);
});

test('an open modal is marked in place of a bar, and a wait modal keeps its own mark', () => {
  const form = modal();
  const wait = modal().attr('vrel-modal-please-wait-loader', 1);
  wait.children().addClass('kesto-is-loading');
  loader.start();
  expect(bars()).toBe(0);
  expect(form.attr('data-loader')).toBe('1');
  expect(form.attr('vrel-modal-please-wait-loader')).toBe(undefined);
  loader.stop();
  expect(form.attr('data-loader')).toBe(undefined);
  expect($('.kesto-is-loading').parent().is(wait)).toBe(true);
  expect(wait.attr('vrel-modal-please-wait-loader')).toBe('1');
});

test('the indicator of a plug-in shows to guests, and never at a station', () => {
  const showFunction = vi.fn(() => '<b>Wait</b>');
  window.$KESTO_REGISTER_LOADING_INDICATOR = { pot: { showFunction } };
  global_settings = { loading_indicators_active: 'pot', loading_indicators_opts: '{"overlay":"red"}' };
  loader.start();
  loader.start();
  expect([bars(), $('body > .kesto-loader b').length]).toEqual([2, 2]);
  expect(showFunction).toHaveBeenCalledWith('{"overlay":"red"}');
  loader.stop();
  expect(bars()).toBe(0);

  vrel.storage.set('app', '{"station_enabled":true}');
  loader.start();
  expect($('.kesto-loader-progress')).toHaveLength(1);
});

test('an indicator that fails leaves no modal marked', () => {
  const showFunction = () => {
    throw new Error('no');
  };
  window.$KESTO_REGISTER_LOADING_INDICATOR = { pot: { showFunction } };
  global_settings = { loading_indicators_active: 'pot' };
  modal();
  loader.start();
  expect($('[data-loader]')).toHaveLength(1);
  loader.stop();
  expect($('[data-loader]')).toHaveLength(0);
});

test('a flashed icon replaces the one before, lies above a popup, and goes by itself', () => {
  $('<div class="plainmodal-overlay">').css('z-index', 999).appendTo(document.body);
  const flash = () => $('.plainmodal-overlay.loader');
  loader.animateIcon('error');
  loader.animateIcon('success', '', 'Saved');
  expect(flash()).toHaveLength(1);
  expect(flash().css('z-index')).toBe('1000');
  vi.advanceTimersByTime(1999);
  expect(flash().text()).toBe('Saved');
  vi.advanceTimersByTime(1);
  expect(flash()).toHaveLength(0);
  loader.animateIcon('', '', 'Saved', 800, document.body);
  vi.advanceTimersByTime(800);
  expect(flash()).toHaveLength(0);
});
