// Plays the script of the maps service, over three places, with the habits of the real one: its lists stand at the end
// of the page and stay there, a pick raises no event on the input, and the place comes a moment later.
(() => {
  /** @type {(type: string, long_name: string, short_name?: string) => object} */
  const part = (type, long_name, short_name = long_name) => ({ types: [type, 'political'], long_name, short_name });
  /** @type {(name: string, code: string, city: string, lat: number, lng: number) => any} */
  const place = (name, code, city, lat, lng) => ({
    name,
    vicinity: `${code} ${city}`,
    formatted_address: `${name}, ${code} ${city}, Switzerland`,
    url: `https://maps.example/?q=${lat},${lng}`,
    geometry: { location: { lat: () => lat, lng: () => lng } },
    address_components: [part('locality', city), part('postal_code', code), part('country', 'Switzerland', 'CH')],
  });
  const PLACES = [
    place('Seeweg 4', '8001', 'Zürich', 47.366, 8.541),
    place('Mühleweg 12', '8400', 'Winterthur', 47.499, 8.729),
    place('Marktgasse 1', '3011', 'Bern', 46.948, 7.447),
  ];

  /** @type {(tag: string, className: string, ...children: (Node | string)[]) => HTMLElement} */
  function create(tag, className, ...children) {
    const element = Object.assign(document.createElement(tag), { className });
    element.append(...children);
    return element;
  }

  class Autocomplete {
    /** @type {(() => void)[]} */
    listeners = [];
    #input;
    #list = create('div', 'pac-container');
    /** @type {any[]} */
    #offered = [];
    #selected = -1;
    #picked = {};

    constructor(/** @type {HTMLInputElement} */ input) {
      this.#input = input;
      this.#offer([]);
      document.body.append(this.#list);
      input.autocomplete = 'off';
      input.addEventListener('input', () => this.#search());
      input.addEventListener('blur', () => this.#offer([]));
      input.addEventListener('keydown', (event) => this.#answerKey(event));
    }

    addListener(/** @type {string} */ event, /** @type {() => void} */ listener) {
      if (event === 'place_changed') this.listeners.push(listener);
    }

    getPlace() {
      return this.#picked;
    }

    #search() {
      const text = this.#input.value.trim().toLowerCase();
      this.#offer(PLACES.filter(({ formatted_address }) => text && formatted_address.toLowerCase().includes(text)));
    }

    #offer(/** @type {any[]} */ places) {
      this.#offered = places;
      this.#selected = -1;
      const items = places.map((offered) => {
        const words = [create('span', 'pac-item-query', offered.name), create('span', '', offered.vicinity)];
        const item = create('div', 'pac-item', create('span', 'pac-icon pac-icon-marker'), ...words);
        item.addEventListener('mousedown', (event) => event.preventDefault()); // the input keeps the focus
        item.addEventListener('click', () => this.#pick(offered));
        return item;
      });
      const { left, bottom, width } = this.#input.getBoundingClientRect();
      const box = `position: absolute; left: ${left + scrollX}px; top: ${bottom + scrollY}px; width: ${width}px`;
      this.#list.style.cssText = items.length ? box : 'display: none';
      this.#list.replaceChildren(...items);
    }

    #answerKey(/** @type {KeyboardEvent} */ { key }) {
      if (key === 'Escape') this.#offer([]);
      if (key === 'Enter') this.#pick(this.#offered[this.#selected] ?? { name: this.#input.value });
      if (key !== 'ArrowDown' && key !== 'ArrowUp') return;
      const { length } = this.#offered;
      this.#selected = (key === 'ArrowDown' ? this.#selected + 1 : Math.max(this.#selected, 0) + length - 1) % length;
      for (const [index, item] of [...this.#list.children].entries())
        item.classList.toggle('pac-item-selected', index === this.#selected);
    }

    #pick(/** @type {any} */ picked) {
      this.#input.value = picked.formatted_address ?? picked.name;
      this.#offer([]);
      setTimeout(() => {
        this.#picked = picked;
        for (const tell of this.listeners) tell.call(this);
      }, 50);
    }
  }

  const event = { clearInstanceListeners: (/** @type {any} */ target) => target.listeners?.splice(0) };
  Object.assign(window, { google: { maps: { places: { Autocomplete }, event } } });
})();
