import { ajax_qk } from '../basic/ajax-qk';
import * as offline from '../basic/offline';
import { picture } from '../basic/picture';
import { setUpRequests } from '../basic/request-setup';
import { extendDates } from '../pure/add-days';
import { contains } from '../pure/text-search';
import { getUrlParameter } from '../pure/url-parameter';

Object.assign(window, { contains, getUrlParameter });
Object.assign(window, { ...offline, ajax_qk, picture, container: $('#content') });
extendDates();
setUpRequests();
