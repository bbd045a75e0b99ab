import type { Call } from '../server/call';
import type { Route } from '../server/route';

/** Nobody translates here: a text comes back with the language's code before its first word. */
export const translationRoutes: Route[] = [
  ['POST', 'MAIN', 'api/v4/google_translate/Translate', translateOne],
  ['POST', 'MAIN', 'api/v4/deepl/Translate', translateOne],
  ['POST', 'CLOUD', 'api/HtmlGenerator/BulkTranslator', translateMany],
];

function translateOne({ form }: Call): object {
  return translated(form.text('q'), form.text('target'));
}

function translateMany({ form }: Call): object {
  const texts = Object.entries(form.record('q'));
  return { result: Object.fromEntries(texts.map(([id, html]) => [id, translated(String(html), form.text('target'))])) };
}

function translated(html: string, target: string): object {
  const translatedText = html.replace(/^(\s|<[^>]*>)*/, (tags) => `${tags}[${target}] `);
  return { data: { translations: [{ translatedText }] } };
}
