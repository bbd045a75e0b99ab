import { afterEach, expect, test, vi } from 'vitest';
import { keepPlace } from './keep-place';

afterEach(() => {
  vi.restoreAllMocks();
  vrel.modal.closeAll();
  $(document.body).empty();
});

test.each(['before', 'after'])('what is drawn anew %s its dialog closes gets the focus back', (moment) => {
  vi.spyOn(Element.prototype, 'getClientRects').mockReturnValue([{}] as any); // all is in sight
  const list = $('<div><button>a</button><button>b</button></div>').appendTo(document.body);
  list.children().last().trigger('focus');
  const dialog = vrel.modal.new('Answer', '', true);
  dialog.find('.cancel').trigger('focus');
  const goOn = keepPlace(list);
  list.html('<button>a</button><button>new</button>');
  if (moment === 'before') goOn();
  vrel.modal.close(dialog);
  if (moment === 'after') goOn();
  expect(document.activeElement?.textContent).toBe('new');
});
