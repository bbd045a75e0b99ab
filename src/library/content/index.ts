import { kesto_extend_bottom_top_profile } from './bars/plugin-entry';
import { blockHeader } from './block-header';
import { htmlGen } from './html-block';
import { pageStyle } from './page-style';
import { play } from './play';
import { vue } from './view/vue';

export const modules = { play, vue, header: blockHeader, htmlGen, style: pageStyle };

/** What plug-ins call to stand in the bars. */
export const hooks = { kesto_extend_bottom_top_profile };
