import { beforeEach, expect, test, vi } from 'vitest';

const { getFileInformation } = vrel.firebase.helpers;
const [tip, openMenu, fileOpener2, open, openOutside] = Array.from({ length: 5 }, () => vi.fn());
const stored = (name: string) => `https://files.example/o/uploads%2Fa1-Z-${name}?alt=media`;

beforeEach(() => {
  vi.clearAllMocks();
  Object.assign(vrel.plugins, { popover: { tip }, fileOpener2 });
  Object.assign(vrel.plugins.rightClick, { openMenu });
  Object.assign(globalThis, { isDeviceApp: false, platform: 'BROWSER', cordova: undefined, external: openOutside });
  window.open = open;
});

const iconOf = (chip: JQuery) => chip.find('.vrel-upload-icon').children().attr('class');

test.each<[name: string | false, icon: string]>([
  ['plan.xlsx', 'kesto-icon kesto-icon-excel f-30'],
  ['plan.json', 'kesto-icon kesto-icon-json f-30'],
  ['plan.pdf.png', 'kesto-icon kesto-icon-pdf f-30'],
  ['plan', 'kesto-icon kesto-icon-receipt f-30'],
  [false, 'kesto-icon kesto-icon-receipt f-30'],
])('%s has its icon', (name, icon) => {
  expect(iconOf(getFileInformation(name))).toBe(icon);
});

test('a stored file shows its name as it was written, opens, and can be downloaded or taken away', () => {
  const address = stored('%3Cimg%20src%3Dx%20onerror%3Dalert(1)%3E.docx');
  const chip = getFileInformation(address, true).appendTo(document.body);
  expect(chip.attr('data-link')).toBe(address);
  expect(chip.find('.vrel-upload-file-name').text()).toBe('<img src=x onerror=alert(1)>');
  expect(chip.find('img')).toHaveLength(0);
  expect(tip.mock.lastCall?.[2]).toContain('&lt;img src=x');
  chip.find('.vrel-upload-icon').trigger('click');
  expect(open.mock.lastCall?.[0]).toMatch(/^https:.*\?url=https%3A%2F%2Ffiles\.example%2Fo/);
  const download = vi.spyOn(globalThis, 'fetch').mockRejectedValue('offline');
  chip.find('.button-download').trigger('click');
  expect(download).toHaveBeenCalledWith(address);
  chip.find('.closer').trigger('click');
  expect(chip[0].isConnected).toBe(false);
});

test('an address that would run code neither opens nor downloads', () => {
  for (const address of ['javascript:alert(1)//.pdf', 'java\nscript:alert(1)/kesto-storage', 'data:text/html,.png']) {
    const chip = getFileInformation(address);
    chip.find('*').trigger('click');
    expect(chip.find('.button-download')).toHaveLength(0);
  }
  for (const fn of [open, openOutside]) expect(fn).not.toHaveBeenCalled();
  expect($('.vrel-img-zoom')).toHaveLength(0);
  getFileInformation('data:image/png;base64,AAEC').find('.vrel-upload-icon').trigger('click');
  expect($('.vrel-img-zoom img').attr('src')).toBe('data:image/png;base64,AAEC');
});

test('the installed app opens files in its own ways', () => {
  Object.assign(globalThis, { isDeviceApp: true, platform: 'ANDROID' });
  const click = () => getFileInformation(stored('menu.pdf')).find('.vrel-upload-icon').trigger('click');
  click();
  expect(openOutside.mock.lastCall).toEqual([
    expect.stringMatching(/kesto-pdf-viewer\?file=https%3A/),
    false,
    false,
    true,
  ]);
  platform = 'IOS';
  click();
  expect(openOutside.mock.lastCall).toEqual([stored('menu.pdf')]);
  expect(getFileInformation(stored('menu.pdf')).find('.button-download')).toHaveLength(0);

  Object.assign(globalThis, { cordova: { plugins: { fileOpener2: {} } } });
  click();
  const [, choices] = openMenu.mock.lastCall ?? [];
  choices[1].trigger('click');
  expect(fileOpener2).toHaveBeenCalledWith('menu', stored('menu.pdf'));
});

test('a chosen picture shows itself and says that it will be uploaded', () => {
  const chip = getFileInformation('terrace.jpg', 0, '1', 1, 'data:image/png;base64,AAEC');
  expect(chip.attr('class')).toBe('vrel-form-new-value');
  expect(chip.find('img').attr('src')).toBe('data:image/png;base64,AAEC');
  expect(chip.find('.badge').text()).toBe('New');
  expect(tip.mock.lastCall?.[2]).toContain('will be uploaded');
  expect(getFileInformation('terrace.jpg', 0, 2).attr('class')).toBe('vrel-form-existing-value j-shadow');
});

test('a file that waits on the device shows under its own name', () => {
  const files: Record<string, unknown> = { 17: { name: '<b>plan</b>.pdf' }, 19: 'data:image/png;base64,AAEC' };
  globalThis.kesto_get_offline_upload = (id, _image, callback) =>
    callback?.((files[id] && { upload: { file: files[id] } }) as any);
  const chip = getFileInformation('{"offlineStoredId":"17"}');
  expect(chip.find('.vrel-upload-file-name').text()).toBe('<b>plan</b>.pdf');
  expect(iconOf(chip)).toBe('kesto-icon kesto-icon-pdf f-30');
  expect(iconOf(getFileInformation('{"offlineStoredId":"18"}'))).toBe('kesto-icon kesto-icon-receipt f-30');
  expect(getFileInformation('{"offlineStoredId":"19"}').text()).toBe('Picture');
});
