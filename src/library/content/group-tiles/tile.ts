import { active } from '../../core/active';
import { attr } from '../../ui/elements/element';
import { begin, type PlayArgs } from '../renderer/args';
import { comeAlive } from '../renderer/come-alive';
import { newDrawing } from '../renderer/drawing';
import { answerTaps, root } from '../renderer/root';
import { steps } from '../renderer/steps';
import { fill } from '../renderer/template';

/** Draws a member of the group app, as the list of its page describes it. */
export function drawGroupTile(key: string, container: JQuery | Element, given?: PlayArgs | null): JQuery | undefined {
  const args = begin(given);
  const page = $(container).attr('data-page') ?? `page-${active.page}`;
  const members: Record<string, any>[] = whitelabel.data.pages?.[page] ?? [];
  args.index = members.findIndex(({ _key }) => _key === key);
  if (args.index < 0) return undefined;
  // An instance adds the text tables to its data, and the list is stored.
  const data = { ...members[args.index] };
  const tile = steps.apply_args(answerTaps(root('hotels', key, args), args), args);
  const drawn = fill(vrel.play.templates.hotels.hotels, tile, newDrawing(key, data, args));
  const element = attr(drawn, { 'designer-group': 'hotels' });
  return comeAlive(element, container, args, { type: 'hotels', key: 'hotels', id: key, data });
}
