import { btn } from '../../../library/ui/elements/button';
import { type Content, div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { isOn } from '../../../pure/flag';
import { own } from '../../../pure/own';
import type { Loader } from '../loader';

/** A script of the servers in `vrel.modules`. It may force filters on the table that has its name. */
export interface TableModule {
  qable_filters?: Record<string, unknown>;
  qable_filters_output?: Content;
  qable_filters_click_function?(): void;
  /** Draws the module again, and so its table. */
  run?(): void;
  [member: string]: any;
}

export function addModuleFilters(paged: Loader): void {
  const { args, id } = paged;
  const forced = own(vrel.modules, id)?.qable_filters;
  if (!forced) return;
  const entries = Object.entries(forced).map(([key, value]) => ({ [key]: value }));
  args.required_filters = [...(args.required_filters || []), ...entries];
  paged.having_module_filters = true;
}

/** Tells that the module narrows the rows, and ends that. */
export function addModuleButton(paged: Loader): void {
  const module = own(vrel.modules, paged.id);
  if (!module || !paged.having_module_filters || isOn(paged.args.readOnly)) return;
  const end = (): void => {
    // The next table takes over what this one has been asked.
    for (const key of Object.keys(module.qable_filters ?? {})) delete paged.filters[key];
    module.qable_filters_click_function?.();
    delete module.qable_filters;
    paged.having_module_filters = false;
    module.run?.();
  };
  const line = div('w-100 text-left', `${icon(globalThis.icon.times)} ${label('filtered_view')}`);
  paged.frame.prepend(btn('kesto-qable-module-filter', [line, module.qable_filters_output], () => vrel.try(end)));
}
