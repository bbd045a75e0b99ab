import { isOn } from '../../pure/flag';
import { isUnset, type Unset } from '../../pure/nothing';
import { own } from '../../pure/own';
import { sameId } from '../../pure/same-id';
import { withId } from '../../pure/selectors';
import { inContext, systemVariable } from './context';

/** Where the text stands that is resolved. */
export interface Place {
  /** The row of a data source that it is drawn for. */
  id?: string | number | Unset;
  /** Only this table's row is meant: of other sources, the text tells what was clicked there. */
  ofTable?: string;
  /** Elements are looked for in here, else in the whole page. */
  targetContainer?: JQuery | Element | Unset;
  /** An element's text is read as a number. */
  float?: unknown;
  /** What has no value counts as 0. */
  returnZero?: unknown;
}

interface Kind {
  /** Its name in an expression. */
  key: string;
  /** Gets the four parameters of the expression. */
  value(parameters: string[], place: Place): unknown;
  /** The business wrote these values itself, so they may hold markup. All others may be a guest's. */
  isMarkup?: boolean;
}

const setting = ([name]: string[]): unknown => own<any>(global_settings, name);

/** What an expression can stand for. */
export const workflowExpressionList: Record<string, Kind> = {
  workflow: { key: 'W', value: ([, workflowId, flowId, field]) => inContext(workflowId, flowId, field) },
  data: { key: 'D', value: ([name]) => inContext('D', 'D', name) },
  view_data: { key: 'V', value: rowField },
  url_parameter: { key: 'URI', value: ([name]) => getUrlParameter(name) },
  system_variable: { key: 'SYS', value: ([name]) => systemVariable(name) },
  variable: { key: 'LET', value: moduleVariable, isMarkup: true },
  column: { key: 'COL', value: ([moduleId, column]) => `_custom_module_${moduleId}.${column}` },
  settings: { key: 'GS', value: setting, isMarkup: true },
  base: { key: 'BASE', value: ([moduleId]) => `_custom_module_${moduleId}` },
  viewFilter: { key: 'F', value: setting, isMarkup: true },
  element: { key: 'EL', value: elementText },
};

/** Of the row that is being drawn; else of the one last acted on, in the named view or in the last one on the page. */
function rowField([sourceId, viewId, moduleId, field]: string[], { id, ofTable }: Place): unknown {
  const lastInstance = $('[data-gc-instance]').last().attr('data-gc-instance');
  if (lastInstance === undefined) return '';

  const table = `GC-M${moduleId}V${viewId}D${sourceId}`;
  const drawn = !isUnset(id) && (ofTable ?? table) === table && kesto_get_localCache(table, id);
  if (drawn) return own(drawn, field);

  const valueIn = (view: string | number): unknown => inContext(view, 'DataSources', field) || '';
  const lastView = own(vrel.custom_modules.instanceOptions, lastInstance)?.viewId ?? viewId;
  // What the meant row leaves empty is empty: the row of another view is somebody else's.
  const isMeant = sameId(inContext(viewId, 'DataSources', '$moduleId'), moduleId);
  return valueIn(viewId) || (isMeant ? '' : valueIn(lastView));
}

function moduleVariable([moduleId, variableId]: string[]): unknown {
  const variables = own(vrel.custom_modules.loaded_modules, moduleId)?.variables;
  return own(variables, variableId)?.variable_value;
}

function elementText([what, id]: string[], { targetContainer, float }: Place): string | number {
  const element = $(targetContainer || document.documentElement).find(withId(id));
  const text = what === 'text' ? element.first().text() : '';
  if (!isOn(float)) return text;
  return text ? parseFloat(text.replace(/[^\d.-]/g, '')) : 0;
}
