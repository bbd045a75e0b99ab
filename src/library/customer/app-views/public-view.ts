import { sameId } from '../../../pure/same-id';
import { isRunningApp, isRunningGroup } from '../../apps/other-apps/standing';
import { active } from '../../core/active';
import { appflow } from '../../core/appflow';
import { isWhiteLabelApp } from '../../core/running-app';
import { swiper } from '../../ui/pages';
import { shownView } from '../shown-view';
import { drawView, updateView, type ViewData } from '../shown-view/show';
import { readSettings, readView, stopFollowingViews, tellNotFound } from './read-view';
import { newStatistic } from './scan-record';
import { keepOfferOfLink, parseViewLink, type View } from './view-link';

/** Opens the view that a link or a scanned code names, in place of the start page. False when it may not be opened. */
export function public_view(link: string): false | undefined {
  const view = parseViewLink(link);
  if (!view || !mayOpen(view)) {
    tellNotFound();
    return false;
  }
  keepOfferOfLink(link);
  stopFollowingViews();
  const finalize = (): void => appflow.ready('subApp');
  let current: ViewData;
  readView(view, 'on', finalize, (data, _stamp, isFirst) => {
    current = data;
    if (!isFirst) {
      updateView(data);
      if (!$('#slider [data-offer]').length) swiper.home(); // it was gone, and is online again
      return;
    }
    visit(view);
    readSettings(view.uid, (settings) => {
      if (sameId(whitelabel.connect?.uid, view.uid)) fqdn = settings?.fqdn ?? fqdn;
      newStatistic(view.id);
      finalize();
    });
    vrel.whitelabel.callback = () => {
      active.override_hotel = isRunningGroup() && !isRunningApp(view.uid) ? view.uid : null;
      vrel.whitelabel.online();
      drawView(current);
    };
    vrel.app.initApp();
  });
  return undefined;
}

/** An app shows only views of its own, save for group apps, also while a member is visited. */
function mayOpen({ uid }: View): boolean {
  const isForeign = isWhiteLabelApp() && !sameId(whitelabel.connect?.uid, uid);
  return !isForeign || isRunningGroup() || globalThis.$KESTO_ALLOW_OTHER_APPS === true;
}

/** The guest is a visitor in the view's app; the app that was started stays as it is stored. */
function visit({ uid, key }: View): void {
  shownView.active = key;
  if (!sameId(whitelabel.connect?.uid, uid)) whitelabel = { data: {}, connect: { type: 1, uid } };
  whitelabel.connect.public = true;
}
