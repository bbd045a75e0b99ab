/** Runs a plug-in's code. When it fails there is no result, and the staff keep all the rest. */
export function guarded<Result>(work: () => Result): Result | undefined {
  try {
    return work();
  } catch (error) {
    console.error('A plug-in fails.', error);
    return undefined;
  }
}
