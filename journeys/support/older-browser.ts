import type { Page } from 'playwright-core';

/** Takes from a page what the oldest browsers that the build promises lack: functions, selectors, and rules with these. */
export const ageBrowser = (page: Page) => page.addInitScript(forget);

function forget(): void {
  const iterator = Object.getPrototypeOf(Object.getPrototypeOf([].values()));
  const newer: [owner: object, names: string][] = [
    [window, 'BroadcastChannel Iterator requestIdleCallback scheduler structuredClone'],
    [Array.prototype, 'at findLast findLastIndex toReversed toSorted toSpliced with'],
    [iterator, 'drop every filter find flatMap forEach map reduce some take toArray'],
    [Map, 'groupBy'],
    [Object, 'groupBy hasOwn'],
    [Promise, 'try withResolvers'],
    [Set.prototype, 'difference intersection isDisjointFrom isSubsetOf isSupersetOf symmetricDifference union'],
    [String.prototype, 'at isWellFormed toWellFormed'],
    [AbortSignal, 'abort any timeout'],
    [AbortSignal.prototype, 'reason throwIfAborted'],
    [Crypto.prototype, 'randomUUID'],
    [Element.prototype, 'checkVisibility'],
    [HTMLElement.prototype, 'hidePopover inert showPopover togglePopover'],
    [HTMLFormElement.prototype, 'requestSubmit'],
    [HTMLInputElement.prototype, 'showPicker'],
    [Navigator.prototype, 'locks storage userActivation'],
    [URL, 'canParse parse'],
  ];
  for (const [owner, names] of newer) for (const name of names.split(' ')) Reflect.deleteProperty(owner, name);

  const unknown = /:(autofill|dir\(|focus-visible|has\(|modal|popover-open|user-)/;
  for (const { prototype } of [Document, DocumentFragment, Element] as any[])
    for (const name of ['closest', 'matches', 'querySelector', 'querySelectorAll'].filter(
      (name) => name in prototype,
    )) {
      const native = prototype[name];
      prototype[name] = function (selector: string) {
        if (unknown.test(selector)) throw new DOMException(`'${selector}' is not a valid selector.`, 'SyntaxError');
        return native.call(this, selector);
      };
    }

  const prune = (rules: CSSRuleList): void => {
    for (const rule of rules) {
      if (rule instanceof CSSStyleRule && unknown.test(rule.selectorText)) rule.style.cssText = '';
      else if (rule instanceof CSSGroupingRule) prune(rule.cssRules);
    }
  };
  const pruneNew = ({ target }: Event): void => {
    const { sheet } = target as HTMLLinkElement;
    if (sheet) prune(sheet.cssRules);
  };
  document.addEventListener('load', pruneNew, true);
}
