import { isOn } from '../../pure/flag';
import type { Unset } from '../../pure/nothing';
import { runAll } from '../../pure/run-all';
import { whenRemoved } from '../ui/when-removed';
import { serviceUrl } from './service';

export type Picked = (
  lat: number,
  lng: number,
  locality: string,
  postalCode: string,
  mapLink: string,
  name: string,
  countryCode: string,
  countryName: string,
) => void;

interface Place {
  name: string;
  url: string;
  geometry: { location: { lat(): number; lng(): number } };
  address_components?: { types: string[]; long_name: string; short_name: string }[];
}

/** Enter reports a pick even where no suggestion is chosen. */
type Words = { name: string; geometry?: undefined };

/** Holds 1 while the text of an input is that of a picked place. */
export const PICKED = 'data-autocomplete-selected';
const BOUND = 'data-autocomplete-binded';
/** The service puts the suggestions of each input at the end of the page. */
const LISTS = '.pac-container';
const RETRY = 1000;

const waiting: (() => void)[] = [];

/** The place search of the maps service. */
export const address_lookup = {
  loading_api: false as boolean | 'finished',

  /** Loads the service's script, once. The callback waits for it however long that takes. */
  api(callback?: (() => void) | Unset): void {
    if (address_lookup.loading_api === 'finished') {
      if (callback) callback();
      return;
    }
    if (callback) waiting.push(callback);
    if (address_lookup.loading_api) return;
    address_lookup.loading_api = true;
    if (globalThis.isGoogleLoading) finish();
    else load();
  },

  /** Lets an input suggest places, or only addresses. */
  autoComplete(element: JQuery | HTMLElement, picked?: Picked | Unset, onlyAddresses?: unknown): void {
    const input = $(element);
    // A script that a plug-in loads may still be on its way: then the next call binds.
    const maps = (window as any).google?.maps;
    if (input.attr(BOUND) || !maps?.places) return;
    input.attr(BOUND, random.string(8));

    // Before the service hears the key, and closes its list: who chooses with Enter doesn't mean to send the form.
    input.on('keydown', (event) => {
      if (event.key === 'Enter' && $(LISTS).find('.pac-item-selected').is(':visible')) event.preventDefault();
    });
    input.on('input', () => void input.attr(PICKED, 0));

    const olderLists = $(LISTS);
    const search = new maps.places.Autocomplete(input[0], isOn(onlyAddresses) ? { types: ['geocode'] } : {});
    search.addListener('place_changed', () => {
      if (!input.val()) {
        window.alert(label('please_enter_text'));
        return;
      }
      const place: Place | Words = search.getPlace();
      if (!place.geometry) return;
      input.attr(PICKED, 1);
      if (picked) handOver(place, picked);
    });
    // The service never tidies up, and doesn't tell which list it has made.
    whenRemoved(input, () => {
      for (const target of [search, input[0]]) maps.event?.clearInstanceListeners(target);
      $(LISTS).not(olderLists).first().remove();
    });
  },
};

function load(): void {
  const script = document.createElement('script');
  script.src = serviceUrl('maps', 'maps/api/js', { libraries: 'places' });
  script.onload = finish;
  script.onerror = () => {
    script.remove();
    setTimeout(load, RETRY);
  };
  document.head.append(script);
}

function finish(): void {
  address_lookup.loading_api = 'finished';
  runAll(waiting.splice(0));
}

function handOver({ geometry, address_components: parts = [], url, name }: Place, picked: Picked): void {
  const [locality, code, country] = ['locality', 'postal_code', 'country'].map(
    (type) => parts.filter(({ types }) => types.includes(type)).pop() ?? { long_name: '', short_name: '' },
  );
  const { location } = geometry;
  const [lat, lng] = [location.lat(), location.lng()];
  picked(lat, lng, locality.long_name, code.long_name, url, name, country.short_name, country.long_name);
}
