// Plays the script of the maps service: an input offers three places, and tells when one of them is picked.
(() => {
  /** @type {(type: string, long_name: string, short_name?: string) => object} */
  const part = (type, long_name, short_name = long_name) => ({ types: [type, 'political'], long_name, short_name });
  /** @type {(name: string, street: string, code: string, city: string, lat: number, lng: number) => any} */
  const place = (name, street, code, city, lat, lng) => ({
    name,
    formatted_address: `${street}, ${code} ${city}, Switzerland`,
    url: `https://maps.example/?q=${lat},${lng}`,
    geometry: { location: { lat: () => lat, lng: () => lng } },
    address_components: [part('locality', city), part('postal_code', code), part('country', 'Switzerland', 'CH')],
  });
  const PLACES = [
    place('Harbour Kitchen', 'Seeweg 4', '8001', 'Zürich', 47.366, 8.541),
    place('Mill Bakery', 'Mühleweg 12', '8400', 'Winterthur', 47.499, 8.729),
    place('Old Town', 'Marktgasse 1', '3011', 'Bern', 46.948, 7.447),
  ];

  class Autocomplete {
    #picked = {};
    /** @type {(() => void)[]} */
    #listeners = [];

    constructor(/** @type {HTMLInputElement} */ input) {
      const list = document.createElement('datalist');
      list.id = `places-${Math.random().toString(36).slice(2)}`;
      for (const { formatted_address } of PLACES) list.append(new Option(formatted_address));
      input.after(list);
      input.setAttribute('list', list.id);
      input.addEventListener('input', () => {
        const picked = PLACES.find(({ formatted_address }) => formatted_address === input.value);
        if (!picked) return;
        this.#picked = picked;
        for (const tell of this.#listeners) tell.call(this);
      });
    }

    addListener(/** @type {string} */ event, /** @type {() => void} */ listener) {
      if (event === 'place_changed') this.#listeners.push(listener);
    }

    getPlace() {
      return this.#picked;
    }
  }

  Object.assign(window, { google: { maps: { places: { Autocomplete } } } });
})();
