import { isUnset } from '../../../../pure/nothing';
import { isGroup } from '../../../../pure/rows/offer';
import type { Id } from '../../../../types/content';
import { play } from '../../../content/play';
import { temp } from '../../../content/renderer/state';
import { stayHere } from '../../../core/trip';
import { statistic } from '../../../server/statistic';

interface OfferTaps {
  /** Takes the place of everything that a tap does, save for the statistic. */
  offer_click?: (id: Id) => void;
}

/** Draws an offer that opens when it is tapped. */
export function getOffer(id: Id, container: JQuery, args?: OfferTaps | null): void {
  if (isUnset(id) || !kesto_get_localCache('offers', id)) return;
  const element = (): void => {
    statistic.add(`a:o:${id}`);
    stayHere();
    if (args?.offer_click) {
      args.offer_click(id);
      return;
    }
    const { content } = vrel.platforms.mobile.modules;
    if (isGroup(kesto_get_localCache('offers', id) || {})) content.show_offers(id);
    else content.show_content(id, 0);
    temp.header_instance.setState(false);
  };
  play.offer(id, container, { bind: { element } });
}
