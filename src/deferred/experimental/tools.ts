import { storage } from '../../library/core/storage';
import { div, newElement } from '../../library/ui/elements/element';
import { escapeHtml } from '../../pure/escape-html';
import { CODE_VERSION } from '../../pure/versioned';
import type { Column, Values } from '../forms/definition';
import { newForm } from '../forms/new-form';
import { buttons } from '../ui/dialogs/choices';
import { drawValue } from './console';
import { runInPage, startRemoteCoding } from './remote-coding';

const BUNDLE = 'localUser.bundle';

export function chooseTool(): void {
  const tools = [
    {
      title: 'Enable Real-time Remote Coding',
      text: 'Send code from your dev-machine directly to this device',
      icon: 'kesto-icon kesto-icon-launch-8',
      class: 'button-purple-blue',
      click: startRemoteCoding,
    },
    {
      title: 'Change FQDN / Bundle ID',
      text: 'Click to set your own bundle id / fqdn and change the app',
      icon: 'kesto-icon kesto-icon-database-query',
      class: 'button-gallery',
      condition: () => !storage.get(BUNDLE),
      click: askForApp,
    },
    {
      title: 'Restore FQDN',
      text: 'Click to restore the app to original state and remove your custom fqdn',
      icon: 'kesto-icon kesto-icon-database-delete',
      class: 'button-red',
      condition: () => !!storage.get(BUNDLE),
      click: () => startAs(''),
    },
    {
      title: 'Execute a command',
      text: 'Enter script code and run it on this device',
      icon: 'kesto-icon kesto-icon-code',
      class: 'button-orange-blue',
      click: askForCommand,
    },
  ];
  buttons(label('please_choose'), tools, true);
}

const LINE: Column = { type: 'text', new: true, required: true, show_helper: true, formWidth: '100%' };

function askForApp(): void {
  const helper = "Enter your bundle id. It's the last part of your fqdn, e.g: myrestaurant";
  const columns = { bundle: { ...LINE, label: 'Bundle ID', helper } };
  const values = { bundle: storage.get(BUNDLE) };
  newForm({ title: 'Change FQDN / Bundle ID', columns, values, onSaved: ({ bundle }) => startAs(bundle) }).show();
}

/** Without a key the app is its own again. */
function startAs(bundle: string): void {
  if (bundle) storage.set(BUNDLE, bundle);
  else storage.delete(BUNDLE);
  for (const key of ['whitelabel', 'user_lang', CODE_VERSION]) storage.delete(key);
  loader.start();
  location.reload();
}

function askForCommand(): void {
  const result = div('experimental-result');
  const run = ({ cmd }: Values): void => {
    result.empty().append(newElement('pre', escapeHtml(cmd)), '<br>');
    const show = (value: unknown): unknown => result.append(drawValue(value));
    vrel.try(() => show(runInPage(cmd)), show);
  };
  const columns = { cmd: { ...LINE, label: 'Enter Command', helper: 'Enter a script command, e.g: options.version' } };
  newForm({ title: 'Command', columns, onSaved: run, html_after: result }).show();
}
