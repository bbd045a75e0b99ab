/** Whether the walk through the value's members meets an object again, be it in a circle or by a second path. */
export function isCyclic(value: unknown): boolean {
  const seen = new Set<unknown>();
  const meetsAgain = (visited: unknown): boolean => {
    if (typeof visited !== 'object' || visited === null) return false;
    if (seen.has(visited)) return true;
    seen.add(visited);
    const name = Object.entries(visited).find(([, member]) => meetsAgain(member))?.[0];
    if (name !== undefined) console.log(visited, `cycle at ${name}`);
    return name !== undefined;
  };
  return meetsAgain(value);
}
