import { createDeepObject } from '../../pure/deep-object';
import { isUnset, type Unset } from '../../pure/nothing';
import { own } from '../../pure/own';
import { byKey, registered, registry } from '../../pure/registry';
import type { CustomColor } from '../../types/registries';
import { play } from '../content/play';
import { elementFrom } from '../content/renderer/extensions';

type Extension = (element: any, opts: any, data?: any) => any;

/** How plug-ins change what the app draws. */
export const templates = {
  /** A later registration that names no condition or no sources leaves those of an earlier one. */
  kesto_extend_template(
    scope: string,
    template: string,
    key: string,
    fn: Extension,
    _unused?: unknown,
    condition?: (() => unknown) | Unset,
    excludedSources?: unknown[] | Unset,
  ): void {
    registry('$KESTO_EXTEND_TEMPLATES', scope, template)[key] = fn;
    if (!isUnset(condition)) registry('$KESTO_EXTEND_TEMPLATES_CONDITION', scope, template)[key] = condition;
    if (!isUnset(excludedSources))
      registry('$KESTO_EXTEND_TEMPLATES_EXCLUDED_SOURCES', scope, template)[key] = excludedSources;
  },

  /**
   * Passes an element through the extensions of a template, or through the one that `opts.key` names. In a row of content,
   * `key` is a column like any other.
   */
  kesto_call_templates(scope: string, template: string, element: any, opts?: any, isRow = false): any {
    const options = isUnset(opts) ? {} : opts;
    options.newRow ??= newReceiptRow;
    const extensions: Record<string, Extension> = registered('$KESTO_EXTEND_TEMPLATES', scope, template) ?? {};
    if (options.key && !isRow) {
      const only = own(extensions, options.key);
      return only?.(element, options) ?? element;
    }

    const excluded = registered('$KESTO_EXTEND_TEMPLATES_EXCLUDED_SOURCES', scope, template);
    let extended = element;
    for (const [key, extend] of Object.entries(extensions)) {
      if (excluded?.[key]?.includes?.(options.templateSource)) continue;
      try {
        extended = elementFrom(extend(extended, options), extended);
      } catch (error) {
        console.warn(`kesto_call_templates for ${scope} template: ${template} failed : `, error);
      }
    }
    return extended;
  },

  /** Adds to the renderer: a method, a template, a binding, ... of an element's group and name. */
  kesto_extend_play(group: string, name: string, kind: string, member: string, fn: unknown): void {
    createDeepObject(play, [kind, group, name])[member] = fn;
  },

  kesto_extend_profile_page: byKey(
    '$KESTO_EXTEND_PROFILE_PAGE',
    'title',
    'icon',
    'image',
    'clickFunction',
    'condition',
    'onLoad',
  ),

  /** Lets settings of the app give style rules their colour. */
  kesto_register_custom_color(
    key: CustomColor['key'],
    mobileSelectors: CustomColor['mobileSelectors'],
    adminSelectors: CustomColor['adminSelectors'],
    cssAttributes: CustomColor['cssAttributes'],
    important?: boolean,
  ): void {
    const selectors = [mobileSelectors, adminSelectors].filter(Array.isArray);
    registry('$KESTO_REGISTER_CUSTOM_COLOR')[[key, ...selectors, cssAttributes].map(String).join('')] = {
      key,
      mobileSelectors,
      adminSelectors,
      cssAttributes,
      important,
    };
  },
};

/** A line below an ordered article at the station, which later fills in the total. */
function newReceiptRow(label: string, price?: number | string | Unset): JQuery {
  const singlePrice = $('<div class="col-md-2 col-xs-3 mobile-price-col">');
  if (!isUnset(price)) singlePrice.attr('data-single-price', price);
  const amount = Number.parseFloat(String(price));
  if (amount) singlePrice.text(`${format.price(amount)} ${kesto_get_currency()}`);
  return $('<div class="kesto-block kesto-receipt-suborder">').append(
    '<div class="col-md-1 col-xs-1">',
    $('<div class="col-md-5 col-xs-5">').append(` ${label}`),
    singlePrice,
    '<div class="col-md-2 col-xs-3 total-col">',
  );
}
