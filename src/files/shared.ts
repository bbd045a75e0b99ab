/** The modules of a script that later scripts import, by path. The build fills them in; tests import them as usual. */
export const shared = {};
