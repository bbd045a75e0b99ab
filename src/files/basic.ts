import { label } from '../basic/label';
import { label_this } from '../basic/label-this';
import { loader } from '../basic/loader';
import { locale } from '../basic/locale';
import { extendDates } from '../pure/add-days';
import { contains } from '../pure/text-search';
import { getUrlParameter } from '../pure/url-parameter';

Object.assign(window, { contains, getUrlParameter, label, label_this, loader, locale });
extendDates();
