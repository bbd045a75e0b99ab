import * as fullScreen from '../basic/full-screen';
import * as identity from '../basic/identity';
import { ImgCache } from '../basic/image-cache';
import { label } from '../basic/label';
import { label_this } from '../basic/label-this';
import { language } from '../basic/language';
import { loader } from '../basic/loader';
import { locale } from '../basic/locale';
import { time } from '../basic/time';
import * as unsavedChanges from '../basic/unsaved-changes';
import { extendDates } from '../pure/add-days';
import { contains } from '../pure/text-search';
import { getUrlParameter } from '../pure/url-parameter';

Object.assign(window, { contains, getUrlParameter, label, label_this, language, loader, locale, time });
Object.assign(window, { ImgCache, lang_unsetted: false, ...fullScreen, ...identity, ...unsavedChanges });
extendDates();
