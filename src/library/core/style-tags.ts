import { isUnset, type Unset } from '../../pure/nothing';

/** Style sheets that are written while the app runs. */
export const css = {
  /** Timers of the design writer, by the id of the sheet that they look after. */
  intervals: {} as Record<string, ReturnType<typeof setInterval>>,

  /** Writes a sheet in place of an earlier one with the same id. It goes when `aliveCheck` says false. */
  new(text: string, givenId?: string | number | Unset, aliveCheck?: (() => boolean) | Unset): void {
    const id = isUnset(givenId) ? '' : String(givenId);
    for (const old of id ? document.querySelectorAll('style') : []) if (old.id === id) old.remove();
    const style = document.createElement('style');
    if (id) style.id = id;
    style.textContent = text;
    document.body.append(style);
    if (!aliveCheck) return;
    const timer = setInterval(() => {
      if (aliveCheck() !== false) return;
      clearInterval(timer);
      style.remove();
    }, 300);
  },

  /**
   * The element's inline declarations without those of the given properties. The element stays as it is.
   * For plug-ins.
   */
  removeCSS(element: any, properties: string[]): string[] {
    const declarations = ($(element).attr('style') ?? '').split(';');
    return declarations.filter((declaration) => !properties.includes(declaration.split(':')[0]));
  },

  /** Removes a class, or with `like` every class that contains the text. */
  removeClass<T>(name: string, element: T, like = false): T {
    const classes = ($(element as any).attr('class') ?? '').split(/\s+/);
    const kept = classes.filter((other) => (like ? !other.includes(name) : other !== name));
    $(element as any).attr('class', kept.join(' '));
    return element;
  },
};
