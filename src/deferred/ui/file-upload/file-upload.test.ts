import { beforeEach, expect, test, vi } from 'vitest';

beforeEach(() => {
  document.body.innerHTML = '';
});

const picture = (index: number) => new File(['x'], `${index}.png`, { type: 'image/png' });

/** Chooses files in the tile's free input. */
function choose(tile: JQuery, files: unknown[]): void {
  const input = tile.children('input').last();
  Object.defineProperty(input[0], 'files', { value: files });
  input.trigger('change');
}

test('callers hear of each choice, read texts, and decide whether a tapped file goes', async () => {
  const [onChange, onSelected, onTap, onText] = [vi.fn(), vi.fn(), vi.fn(), vi.fn()];
  const tile = vrel.ele.fileUpload('menu', { multiple: 1 }, onChange, '', onSelected, onTap, onText).appendTo('body');
  choose(tile, [new File(['soup'], 'menu.txt')]);
  expect(onChange).toHaveBeenCalledTimes(1);
  await expect.poll(() => onSelected.mock.calls.length).toBe(1);
  const preview = tile.find('.vrel-form-new-value').trigger('click');
  expect(preview.attr('data-file-input')).toBe(onSelected.mock.calls[0][0]);
  expect(preview[0].isConnected).toBe(true);
  onTap.mock.calls[0][2]();
  expect(preview[0].isConnected).toBe(false);
  await expect.poll(() => onText.mock.calls).toEqual([['soup']]);
});

test.each([
  [10, 10],
  [11, 0],
])('of %i pictures at once %i show themselves', async (count, shown) => {
  const tile = vrel.ele.fileUpload('menu', { multiple: true }).appendTo('body');
  choose(
    tile,
    Array.from({ length: count }, (_, index) => picture(index)),
  );
  await expect.poll(() => tile.find('.vrel-form-new-value').length).toBe(count);
  expect(tile.find('.vrel-upload-icon img')).toHaveLength(shown);
  expect(tile.find('[aria-label="Remove: 9.png"]')).toHaveLength(1);
});

test('a file that can no longer be read is left out', async () => {
  vi.spyOn(FileReader.prototype, 'readAsDataURL').mockImplementation(function (this: FileReader) {
    this.dispatchEvent(new ProgressEvent('error'));
  });
  const tile = vrel.ele.fileUpload('menu').appendTo('body');
  choose(tile, [picture(1)]);
  await expect.poll(() => $('.kesto-toast-title').text()).toBe('Import failed 1.png');
  expect(tile.find('.vrel-form-new-value, [data-file-input]')).toHaveLength(0);
});
