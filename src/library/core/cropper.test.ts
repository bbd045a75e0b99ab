import { expect, test } from 'vitest';

const { cropper } = vrel;
const files = [new File(['a'], 'a.txt', { type: 'text/plain' }), new File(['b'], 'b.txt', { type: 'text/plain' })];
const chosen = (list: File[]) => Object.defineProperty(document.createElement('input'), 'files', { value: list });

test('reads a chosen file', async () => {
  const address = await new Promise((done) => cropper.readInput($(chosen(files)), done, 1));
  expect(address).toBe(`data:text/plain;base64,${btoa('b')}`);
  expect(() => cropper.readInput(chosen([]), () => {})).toThrow();
});

test('hands over what the crop box holds', () => {
  const getCroppedCanvas = ({ width, height }: { width: number; height: number }) => ({
    toDataURL: (type: string) => `${type} ${width}x${height}`,
  });
  const element = Object.assign(document.createElement('img'), { cropper: { getCroppedCanvas } });
  cropper.getResult(element, (address) => expect(address).toBe('image/png 300x300'));
  expect.assertions(1);
});

test('the first chosen picture shows in every preview beside the input', async () => {
  document.body.innerHTML = '<div><p><img class="preview"></p><img class="preview"></div><img class="preview">';
  const [empty, input] = [chosen([]), chosen(files)];
  $('div').append(empty, input);
  tools.readURL(empty);
  tools.readURL(input);
  const shown = () => [...document.querySelectorAll('.preview')].map((picture) => picture.getAttribute('src'));
  const address = `data:text/plain;base64,${btoa('a')}`;
  await expect.poll(shown).toEqual([address, address, null]);
});
