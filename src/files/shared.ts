/** The library's modules that deferred scripts import, by path. The build fills them in; tests import them as usual. */
export const shared = {};
