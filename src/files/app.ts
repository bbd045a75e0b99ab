import { wearTokens } from '../library/ui/tokens';
import { extendBuiltIns } from '../pure/built-ins';
import { lastLook } from '../pure/last-look';
import { contains } from '../pure/text-search';
import { getUrlParameter } from '../pure/url-parameter';
import { boot } from '../start/boot';

Object.assign(window, { vrel: boot, V: boot, contains, getUrlParameter });
extendBuiltIns();
wearTokens(lastLook.get().tokens ?? {});
