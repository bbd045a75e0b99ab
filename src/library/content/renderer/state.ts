import type { Args } from './args';

/** What the renderer knows of the element that it is drawing. Elements are drawn one after another. */
export const temp = {
  /** The columns of the current table. One that its first row lacks doesn't count. */
  columnNames: {} as Record<string, string>,
  currentEntity: null as string | null,
  currentData: {} as Record<string, any>,
  currentArgs: { bind: {} } as Args,
  /** Make copies of what was drawn for the current table. */
  copiers: new Map<string, () => HTMLElement>(),

  /** The views of both bars. Until there is a header nothing needs to be restored. */
  header_instance: { setState() {} } as { setState(isMinimised: boolean): void; [member: string]: any },
  bar_instance: undefined as Record<string, any> | undefined,
  social_header_instance: {},
};
