import { asButton } from '../../../../library/ui/elements/as-button';
import { checkbox } from '../../../../library/ui/elements/controls/checkbox';
import { div } from '../../../../library/ui/elements/element';
import { part } from '../../../../library/ui/elements/part';
import { modal } from '../../../../library/ui/modal';
import { popup } from '../../../../library/ui/popup';
import { eachRegistered } from '../../../../pure/registry';
import { guarded, runAll } from '../../../../pure/run-all';
import { field } from '../parts';
import { SHORTEST_PASSWORD } from '../password';
import { markControlWrong } from './mark-wrong';

interface Step {
  blocks: JQuery;
  /** Plug-ins draw into blocks that stand in the page. */
  addPluginFields(): void;
  /** Hands on the password and what the plug-ins' fields hold, or says what is wrong. */
  read(next: (password: string, params: Record<string, unknown>) => void): void;
}

/** The second step of a registration. */
export function passwordStep(): Step {
  const password = field('password', 'password', 'kesto-icon-password', 'your_password', {
    autocomplete: 'new-password',
  });
  const terms = termsBlock();
  const ofPlugins = eachRegistered('$KESTO_REGISTER_BOTTOM_BAR_REGISTER_FORM', (entry, name) => ({
    ...entry,
    name,
    block: part('div', 'register_terms_container', { 'data-custom': name }),
  }));
  const collected = ({ collectFn, block }: (typeof ofPlugins)[number]): unknown => guarded(() => collectFn(block));

  return {
    blocks: div('', [password, terms, ofPlugins.map(({ block }) => block)]).children(),
    addPluginFields: () => runAll(ofPlugins.map((added) => () => added.fn(added.block))),
    read(next) {
      const [line, box] = [password.find('input'), terms.find('input')];
      const typed = String(line.val());
      const faults: [control: JQuery, textKey: string][] = [];
      if (!box.prop('checked')) faults.push([box, 'please_accept_terms']);
      if (typed.length < SHORTEST_PASSWORD) faults.push([line, 'auth/weak-password']);
      for (const [control, textKey] of faults) markControlWrong(control, label(textKey));
      if (faults.length) popup.unknown_error(faults[0][1]);
      else next(typed, Object.fromEntries(ofPlugins.map((added) => [added.name, collected(added)])));
    },
  };
}

function termsBlock(): JQuery {
  const block = part(
    'div',
    'register_terms_container',
    {},
    checkbox(`terms-${random.string()}`, label('accept_terms')),
  );
  asButton(block.find('strong')).on('click', (event) => {
    event.preventDefault(); // reading them is not accepting them
    vrel.social_terms((frame) => modal.new('', frame, true, [], '', { no_cancel_button: true }));
  });
  return block;
}
