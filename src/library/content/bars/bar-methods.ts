import { shownPage } from '../../core/active';

/** What the bindings of both bars call. */
export const barMethods = {
  /** Designs address a bar by the page that is open. */
  getId(slider: typeof mySwiper): string {
    const page = shownPage(slider)?.dataset;
    return [page?.offerParent, page?.offer, page?.category].join('-');
  },

  getState(this: any): string {
    return this.minimized_state;
  },
  setState(this: any, isMinimised: boolean): void {
    this.minimized_state = isMinimised === true ? 'minimized' : this.defaultState;
  },

  getColor: (setting: string): string | undefined => (global_settings as Record<string, any>)[setting],
};

/** Every entry's methods together: they all live in the instance of their bar. */
export function entryMethods(kind: 'bars' | 'headers', apart: string[] = []): Record<string, any> {
  const entries = Object.entries(vrel.play.methods[kind]).filter(([name]) => name !== '_all' && !apart.includes(name));
  return Object.assign({}, ...entries.map(([, methods]) => methods));
}
