import { byKey, registry } from '../../pure/registry';

const registerFormType = byKey('$KESTO_REGISTER_FORM_TYPES', 'form_type', 'form_collect', 'KestovaEngineObject');

/** What plug-ins add to forms, tables and the bottom bar, and what they take out. */
export const registrations = {
  kesto_register_qable_type: byKey('$KESTO_REGISTER_QABLE_TYPE'),
  kesto_register_qable_statistic: byKey(
    '$KESTO_REGISTER_QABLE_STATISTIC',
    'title',
    'color',
    'backgroundColor',
    'icon',
    'format',
  ),
  kesto_register_form_validation: byKey('$KESTO_REGISTER_FORM_VALIDATION'),
  kesto_register_bottom_bar_home_counter: byKey('$KESTO_REGISTER_BOTTOM_BAR_HOME_COUNTER', 'fn', 'condition'),

  /** A type of form field, which may come with its own look in table cells. */
  kesto_register_form_type(
    type: string,
    render: (form: any) => any,
    collect: (form: any) => any,
    engineObject?: unknown,
    tableCell?: (...cell: any[]) => any,
  ): void {
    registerFormType(type, render, collect, engineObject);
    registrations.kesto_register_qable_type(type, tableCell);
  },

  /** Categories of this type are drawn by a plug-in. */
  kesto_unregister_category_play(type: string): void {
    registry('$KESTO_UNREGISTER_CATEGORY_PLAY')[type] = true;
  },
  kesto_unregister_font_for_station(stationType: string): void {
    registry('$KESTO_UNREGISTER_FONT')[stationType] = true;
  },

  // Shows the names of columns in forms
  kesto_enable_user_debug_mode(): void {
    window.$KESTO_ENABLE_USER_DEBUG_MODE = true;
  },
  kesto_disable_user_debug_mode(): void {
    delete window.$KESTO_ENABLE_USER_DEBUG_MODE;
  },
  kesto_is_user_debug_mode_enabled(): true | undefined {
    return window.$KESTO_ENABLE_USER_DEBUG_MODE;
  },
};
