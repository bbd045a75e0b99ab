/** What the writing of designs goes by, and keeps. Plug-ins find it on `vrel.play`. */
export const writer = {
  /** Must win over the app's own style. */
  designImportants: [
    'background-color',
    'background-image',
    'background-size',
    'font-family',
    'background',
    'position',
    'color',
  ],
  /** Written a second time for older web views. */
  webkitAttributes: ['border-radius', 'box-shadow'],
  designResponsiveFixer(_size: string, _property: string, value: string): string {
    return value;
  },

  /** Where the design sheets note what they look after. */
  designScopeCheckInterval: false as number | false,
  designScopesConnections: {} as Record<string, any>,
};
