import { groupapp } from './group-apps';
import { mobile } from './mobile';
import { shownView } from './shown-view';

export const modules = { public: shownView };

export const platforms = { groupapp, mobile };
