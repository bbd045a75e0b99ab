import { expect, test, vi } from 'vitest';

const { react } = vrel;

test('an element has one update function, and is handed to it', () => {
  const [first, second] = [vi.fn(), vi.fn()];
  const row = $('<p>');
  react.on(row, first);
  expect(react.on(row, second)).toBe(row);
  expect(react.react(null, null, row)).toBe(row);
  expect(first).not.toHaveBeenCalled();
  expect(second.mock.calls).toEqual([[row]]);
});

test('a container updates what is inside it, even after a failure', () => {
  const warned = vi.spyOn(console, 'warn').mockReturnValue();
  const container = $('<div><p class="a"></p><p class="b"></p><p class="b"></p></div>');
  const updated: string[] = [];
  container.find('p:not(:last)').each((_index, element) => {
    react.on(element, () => {
      updated.push(element.className);
      if (element.className === 'a') throw new Error('no');
    });
  });
  react.react(container);
  react.react(container, '.b');
  expect(updated).toEqual(['a', 'b', 'b']);
  expect(warned.mock.calls).toEqual([['react error...: ', new Error('no')]]);
});
