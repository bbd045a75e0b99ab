import type { Unset } from '../../../pure/nothing';

/** What callers hand over as buttons: a list that may have empty places or, from plug-ins, one button alone or markup. */
export type GivenButtons = (JQuery | Unset)[] | Unset;

/** A message without its only button would hold people for good. */
export const givenButtons = (buttons: GivenButtons): JQuery[] =>
  ($.makeArray(buttons || []) as (JQuery | Unset)[]).filter((button) => !!button).map((button) => $(button as JQuery));
