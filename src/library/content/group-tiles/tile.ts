import { attr } from '../../ui/elements/element';
import { begin, type PlayArgs } from '../renderer/args';
import { comeAlive } from '../renderer/come-alive';
import { newDrawing } from '../renderer/drawing';
import { answerTaps, root } from '../renderer/root';
import { steps } from '../renderer/steps';
import { fill } from '../renderer/template';

/** Draws a member of the group app, as the list that is open describes it. */
export function drawGroupTile(key: string, container: JQuery | Element, given?: PlayArgs | null): JQuery | undefined {
  const args = begin(given);
  const members: Record<string, any>[] = whitelabel.data.pages?.[`page-${vrel.active.page}`] ?? [];
  args.index = members.findIndex(({ _key }) => _key === key);
  const data = members[args.index];
  if (!data) return undefined;
  const tile = steps.apply_args(answerTaps(root('hotels', key, args), args), args);
  const drawn = fill(vrel.play.templates.hotels.hotels, tile, newDrawing(key, data, args));
  const element = attr(drawn, { 'designer-group': 'hotels' });
  return comeAlive(element, container, args, { type: 'hotels', key: 'hotels', id: key, data });
}
