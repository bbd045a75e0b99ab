import { css } from '@codemirror/lang-css';
import { html } from '@codemirror/lang-html';
import { javascript } from '@codemirror/lang-javascript';
import { json } from '@codemirror/lang-json';
import { basicSetup, EditorView } from 'codemirror';

export interface Editor {
  get(): string;
  destroy(): void;
}

/** Any other language is edited without colours. */
const LANGUAGES = new Map(Object.entries({ css, html, javascript, json }));

/** Stands behind an area and takes over from it, also from somebody who is typing there. */
export function createEditor(area: HTMLTextAreaElement, language: string): Editor {
  const view = new EditorView({
    doc: area.value,
    extensions: [
      basicSetup,
      LANGUAGES.get(language)?.() ?? [],
      EditorView.lineWrapping,
      EditorView.contentAttributes.of({ 'aria-label': language }),
    ],
  });
  area.after(view.dom);
  if (document.activeElement === area) {
    view.dispatch({ selection: { anchor: area.selectionStart, head: area.selectionEnd } });
    view.focus();
  }
  return { get: () => view.state.doc.toString(), destroy: () => view.destroy() };
}
