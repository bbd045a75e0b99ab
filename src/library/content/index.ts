import { blockHeader } from './block-header';
import { htmlGen } from './html-block';
import { pageStyle } from './page-style';
import { play } from './play';
import { vue } from './view/vue';

export const modules = { play, vue, header: blockHeader, htmlGen, style: pageStyle };
