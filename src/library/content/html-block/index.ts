import type { Unset } from '../../../pure/nothing';
import { div } from '../../ui/elements/element';
import { customDesign } from '../designs/custom-design';
import { cleanRow, type RowFn } from './clean-row';

type BySize<Value> = Record<string, Value>;

/** Blocks that businesses draw in the platform's designer: markup and styles for each size of screen. */
export const htmlGen = {
  /** Shows a block in the target. What the designer made only for phones serves all sizes. */
  play(
    target: JQuery,
    instanceId: string,
    markupBySize: BySize<string> | null | undefined,
    stylesBySize: BySize<Record<string, any>>,
    containerStyle?: string | Record<string, string> | null,
    everyRowFn?: RowFn | Unset,
    wantedSize?: string | number | Unset,
  ): void {
    const size = wantedSize || 1024;
    const markup = markupBySize ?? {};
    if (stylesBySize[479]) stylesBySize[size] ??= stylesBySize[479];
    if (markup[479]) markup[size] ??= markup[479];

    const content = div('fleft inline-block', markup[size], { 'data-designer': 'kesto-htmlgen-container' });
    if (typeof containerStyle === 'string') content.attr('style', containerStyle);
    else if (containerStyle) content.css(containerStyle);
    const block = div('kesto-block', content, { 'data-gc-instance': instanceId });
    target.empty().append(block).attr({ 'data-device': size, 'data-designer-size': size });

    const scope = `[data-gc-instance="${instanceId}"]`;
    customDesign(stylesBySize, instanceId, null, scope, size, undefined, true);
    for (const row of block.find('.kesto-htmlgen-ele').get()) cleanRow($(row), everyRowFn);
  },
};
