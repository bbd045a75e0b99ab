import type { PlayArgs } from './args';

export const temp = {
  /** The element that is being drawn, for plug-ins. The app's own templates are handed a `Drawing`. */
  columnNames: {} as Record<string, string>,
  currentEntity: null as string | null,
  currentData: {} as Record<string, any>,
  currentArgs: {} as PlayArgs,

  /** The instances of both bars. Until there is a header nothing needs to be restored. */
  header_instance: { setState() {} } as { setState(isMinimised: boolean): void; [member: string]: any },
  bar_instance: undefined as Record<string, any> | undefined,
  social_header_instance: {},
};

let unfinished = 0;

/** A plug-in may draw an element inside another one. When it goes on with the outer one, `temp` tells of that again. */
export function nestable<Given extends unknown[], Result>(
  draw: (...given: Given) => Result,
): (...given: Given) => Result {
  return (...given) => {
    const { columnNames, currentEntity, currentData, currentArgs } = temp;
    unfinished++;
    try {
      return draw(...given);
    } finally {
      if (--unfinished) Object.assign(temp, { columnNames, currentEntity, currentData, currentArgs });
    }
  };
}
