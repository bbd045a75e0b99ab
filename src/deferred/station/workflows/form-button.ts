import { getText } from '../../../library/core/get-text';
import { btn } from '../../../library/ui/elements/button';
import { icon } from '../../../library/ui/elements/icon';
import { eachListed } from '../../../pure/each-listed';
import { isOn } from '../../../pure/flag';
import type { Values, Words } from '../../forms/definition';
import type { Form } from '../../forms/form';
import type { TriggerRun } from './run-trigger';

interface Options {
  button_class?: string;
  button_icon?: string;
  button_label?: Words;
  /** The first press only asks. */
  button_secure?: unknown;
  /** Each names one column. */
  setValues?: Values[];
  on?: { click?: string[] };
}

const ARMED = 3500;

/** A further button of a form. It stores nothing itself: it hands the values to its triggers. */
export function addFormButton(run: TriggerRun, form: Form, options: Options): void {
  const colour = options.button_class || '';
  const face = `${options.button_icon ? icon(options.button_icon) : ''} ${getText(options.button_label)}`;
  const button = btn(colour, face);
  let isArmed = false;

  const arm = (): void => {
    isArmed = true;
    button.removeClass(colour).addClass('button-new').html(label('are_you_sure'));
    setTimeout(() => {
      isArmed = false;
      button.removeClass('button-new').addClass(colour).html(face);
    }, ARMED);
  };
  const press = (_button: JQuery, values: Values): void => {
    if (isOn(options.button_secure) && !isArmed) arm();
    else handOver(run, form, options, values);
  };
  form.addBtn(button, press, true);
}

function handOver(run: TriggerRun, form: Form, { setValues, on }: Options, values: Values): void {
  const mistake = mistakeIn(run, on);
  if (mistake) {
    alert(mistake);
    return;
  }
  const preset = eachListed(setValues, 'setValues', (one) => Object.entries(one)[0]);
  form.close();
  loader.animateIcon();
  run.args.data = { ...(run.args.withStored?.(values) ?? values), ...Object.fromEntries(preset) };
  for (const trigger of on?.click ?? []) run.fire(trigger);
}

/** For whoever writes the definition. */
function mistakeIn(run: TriggerRun, on: Options['on']): string {
  if (!on) return 'missing actions [on]';
  if (!on.click) return 'missing click-trigger';
  const missing = on.click.filter((trigger) => !run.has(trigger));
  return missing.length ? `missing some handlers -- ${missing.join(',')}` : '';
}
