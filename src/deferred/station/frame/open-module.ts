import { dialogWish } from '../../../library/core/dialog-wish';
import { getText } from '../../../library/core/get-text';
import { react, renew } from '../../../library/core/react';
import { deepMergeLists } from '../../../pure/deep-merge';
import { eachListed } from '../../../pure/each-listed';
import { own } from '../../../pure/own';
import { blocks, stationBlock } from './blocks';
import { activePage, formName, formsOf, moduleOf } from './helpers';
import { RECORDS, storedSettings } from './stored-settings';
import { restartTimers } from './timers';

/** What all modules share. */
export const allModules = {
  init: openModule,
  helpers: { merge_opts: mergeStored },
  temp_data: {
    /** For plug-ins: the module was opened from the side menu, and not on the dashboard. */
    back_button: false,
    intervals: { 'station-header-time': null } as Record<string, number | null>,
  },
};

/** Shows a module in a block. Its `init` runs again whenever the block is updated, as after each change of content. */
function openModule(key: string, askedForm: string, block: JQuery, given?: object): void {
  dialogWish.drop(); // a form that is still on its way would open over this module
  const module = moduleOf(key);
  const forms = formsOf(key);
  const form = formName(key, askedForm);
  const variant = form === 'default' ? undefined : own<any>(forms, form);
  const opts = storedSettings.get(`${activePage()}-${key}-${block.attr('data-dashboard-no')}`) || given;
  if (variant?.workflows === 'inherit') variant.workflows = forms.default?.workflows;

  if (module) restartTimers(module);
  if (module?.customInit) {
    module.init?.(block, opts);
    return;
  }
  vrel.platforms.station.active_module_forms[key] = form;
  mergeStored(key);
  // Opened from the top bar, a module has no block under its own key: its listeners get an empty selection.
  eachListed(module?.listeners, `the listeners of ${key}`, (listener) => listener(stationBlock(key)));
  eachListed(module?.buttons, `the buttons of ${key}`, (button) =>
    blocks.containerIconText(block, button.text, button.icon, button.button_class || 'button-header', () =>
      button.click(),
    ),
  );

  if (module?.init) {
    if (!block.attr('data-react')) react.on(block, () => module.init?.(block, opts));
    renew(block);
    return;
  }
  if (variant) for (const [name, value] of Object.entries(forms.default ?? {})) variant[name] ||= value;
  const create = (): void => vrel.platforms.station.workflows.new(key, form, '', { onSuccess() {} });
  const words = forms?.[form]?.create_title;
  if (words) blocks.containerIconText(block, getText(words), icon.plus_circle, 'button-green', create);
  else blocks.containerIcon(block, icon.plus_circle, 'button-green', create, label('new'));
}

/** Adds what this device has kept of a module: its options, and its records. */
export function mergeStored(key: string): void {
  const { example_data } = vrel.platforms.station;
  const module = moduleOf(key);
  const opts = storedSettings.get(`module_opts_${key}`);
  const records = storedSettings.get(RECORDS + key);
  if (opts && module) module.opts = deepMergeLists(module.opts || {}, opts);
  if (records) example_data[key] = deepMergeLists(example_data[key] || {}, records);
}
