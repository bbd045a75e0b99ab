import { randomUUID } from 'node:crypto';
import { escapeHtml } from '../../src/pure/escape-html';
import { Failure } from './failure';
import type { Exchange } from './http';

/**
 * Sign-in by redirect: the client leaves the app for a page of this service, where a person says who they are, and
 * asks for the result when it is back. There is one person at this machine, so one result is kept for whoever asks.
 */
export class RedirectSignIn {
  #result: object | undefined;

  /** The page that plays all other providers. With a name it is the answer of the person, who goes back to the app. */
  answer({ response, url }: Exchange): void {
    const asked = url.searchParams;
    const back = new URL(asked.get('redirectUrl') ?? '/', url);
    if (!/^https?:$/.test(back.protocol)) throw new Failure(400, 'The way back must be a page');
    const [email, name] = [asked.get('email'), asked.get('name')];
    if (!email) {
      response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' });
      response.end(page(asked, back.href));
      return;
    }
    const token = JSON.stringify({ sub: email, email, name });
    const form = new URLSearchParams({ id_token: token, access_token: token, oauth_token_secret: randomUUID() });
    form.set('providerId', asked.get('providerId') ?? '');
    this.#result = {
      type: asked.get('authType'),
      eventId: asked.get('eventId'),
      sessionId: randomUUID(),
      urlResponse: `${url.origin}${url.pathname}?${form}`,
    };
    response.writeHead(302, { location: back.href }).end();
  }

  takeResult(): object {
    const result = this.#result ?? { type: 'unknown', error: { code: 'auth/no-auth-event', message: 'No sign-in' } };
    this.#result = undefined;
    return { authEvent: result };
  }
}

const page = (asked: URLSearchParams, back: string): string => `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>Sign in</title>
<style>
  body { font: 16px/1.5 system-ui; max-width: 20rem; margin: 15vh auto; padding: 0 1rem }
  input, button { font: inherit; box-sizing: border-box; width: 100%; margin: 0.25rem 0 1rem; padding: 0.5rem }
</style>
<h1>Sign in</h1>
<p>This local page stands in for ${escapeHtml(asked.get('providerId') ?? '')}.</p>
<form>
  ${[...asked].map(([key, value]) => `<input type="hidden" name="${escapeHtml(key)}" value="${escapeHtml(value)}">`).join('')}
  <label>Name<input name="name" value="Alex Example"></label>
  <label>E-mail<input name="email" type="email" required value="alex@example.com"></label>
  <button>Sign in</button>
</form>
<a href="${escapeHtml(back)}">Back without signing in</a>`;

/**
 * For redirect sign-in the client loads a script from outside and fetches the result through it, unless the page has
 * `gapi` already. This one asks with a plain request.
 */
export function sendRedirectScript(response: Exchange['response']): void {
  response.writeHead(200, { 'content-type': 'text/javascript' });
  response.end(`window.gapi = { load: (_, { callback }) => callback(), iframes: { getContext: () => ({
  open: ({ url }, opened) => opened({
    restyle() {},
    ping: async () => {},
    register: async (_, tell) => tell(await (await fetch(url)).json()),
  }),
}) } };`);
}
