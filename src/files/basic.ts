import { extendDates } from '../pure/add-days';
import { contains } from '../pure/text-search';
import { getUrlParameter } from '../pure/url-parameter';

Object.assign(window, { contains, getUrlParameter });
extendDates();
