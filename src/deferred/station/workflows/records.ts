import { renew } from '../../../library/core/react';
import { newElement } from '../../../library/ui/elements/element';
import { popup } from '../../../library/ui/popup';
import { own } from '../../../pure/own';
import type { Id } from '../../../types/content';
import type { Values } from '../../forms/definition';
import { blocksOf } from '../frame/blocks';
import type { Context } from './definition';

export function keptRecord(module: string, id: Id | undefined): Values | undefined {
  return own<Values>(own(vrel.platforms.station.example_data, module), id ?? '');
}

type Provider = NonNullable<typeof vrel.platforms.station.simulate>;

/** The plug-in that keeps the records. Without one, and when it fails, staff are told that nothing was kept. */
export function provider(): Provider | undefined {
  const { simulate } = vrel.platforms.station;
  if (!simulate) {
    console.warn('No plug-in keeps the records of station modules.');
    popup.unknown_error();
    return undefined;
  }
  return {
    save: (...given) => orTell(() => simulate.save(...given)),
    delete: (...given) => orTell(() => simulate.delete(...given)),
  };
}

/** Whoever closes a form afterwards doesn't get that far: what was typed stays. */
function orTell<Answer>(work: () => Answer): Answer {
  try {
    return work();
  } catch (error) {
    popup.unknown_error();
    throw error;
  }
}

/** Tests one column. Forms hand numbers over as texts, while definitions hold them as numbers. */
export function isHeldBy(record: Values): (expected: [column: string, value: unknown]) => boolean {
  // biome-ignore lint/suspicious/noDoubleEquals: see above
  return ([column, value]) => own(record, column) == value;
}

/** Wherever a record shows: while its form was open, the list may have been drawn anew. */
export function redraw(module: string, { edit_id, clicked_ele = $() }: Context): void {
  const id = String(edit_id ?? $(clicked_ele).attr('data-id'));
  const entries = blocksOf(module).find('[data-id]');
  renew(entries.filter((_index, { dataset }) => dataset.id === id).add(clicked_ele));
}

/** In each block that shows the module, and as that block draws its entries: not by the form that made the record. */
export function showNewEntry(module: string, id: Id): void {
  const { active_module_forms, helpers } = vrel.platforms.station;
  for (const element of blocksOf(module)) {
    const entry = helpers.modules.entry.new(module, active_module_forms[module], id);
    (entry.is('tr') ? tableIn($(element)) : $(element)).append(entry);
    redraw(module, { clicked_ele: entry });
  }
}

function tableIn(block: JQuery): JQuery {
  const table = block.find('table').first();
  return table.length ? table : newElement('table', '', 'module-table').appendTo(block);
}
