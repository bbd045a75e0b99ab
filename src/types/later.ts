// What the app calls already and a later part will bring, as that part describes it: page names as `declare var`,
// members of `vrel` as one-line additions to `LaterVrel`. Whoever builds a thing deletes its line here; the real type
// then comes from `globals.d.ts` or the library's namespace.

declare var random: { string(length?: number): string };
declare var kesto_get_editLang: () => string;

interface LaterVrel { localizations: Record<string, Record<string, string>> }
interface LaterVrel { helpers: { getText(text: Record<string, string>): string } }
interface LaterVrel { plugins: LaterPlugins }
interface LaterPlugins { popover: { tip(element: JQuery, side: string, content?: unknown, settings?: object, minWidth?: number): JQuery; show(element: JQuery): void } }
interface LaterPlugins { swipe: { verticalDraggableToBottom(element: JQuery, scroller: JQuery, onClose: () => void, unused?: unknown, fromTop?: boolean, noFollow?: boolean): void; horizontalDraggableEdgeToRight(element: JQuery, onMove: (distance: number) => void, onClose: () => void): void } }
interface LaterVrel { play: { methods: { headers: { _all: { getLogo(): string } } } } }
