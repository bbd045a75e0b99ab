/** Downloads a file and hands its text out only when the content matches the published digest. */
export async function fetchChecked(address: string, digest: string | undefined, timeout = 5000): Promise<string> {
  const request = new AbortController();
  const timer = setTimeout(() => request.abort(), timeout);
  try {
    const response = await fetch(address, { signal: request.signal });
    if (!response.ok) throw new Error(`${address} answers ${response.status}`);
    const content = new Uint8Array(await response.arrayBuffer());
    if (!digest || digest !== (await digestOf(content))) throw new Error(`${address} does not match its digest`);
    return new TextDecoder().decode(content);
  } finally {
    clearTimeout(timer);
  }
}

async function digestOf(content: Uint8Array<ArrayBuffer>): Promise<string> {
  const hash = new Uint8Array(await crypto.subtle.digest('SHA-256', content));
  return `sha256-${btoa(String.fromCharCode(...hash))}`;
}

/** Runs a script's text in the page's global scope. What it throws reaches the page's error handler, not the caller. */
export function runScript(text: string, address: string): void {
  const script = document.createElement('script');
  script.text = `${text}\n//# sourceURL=${address}`;
  document.head.append(script);
  script.remove();
}

/** Attaches a style sheet in place of an earlier one with the same file name. */
export function attachStyle(address: string): void {
  for (const old of document.querySelectorAll<HTMLLinkElement>('link[rel="stylesheet"]'))
    if (fileName(old.href) === fileName(address)) old.remove();
  const link = document.createElement('link');
  link.rel = 'stylesheet';
  link.href = address;
  document.head.append(link);
}

const fileName = (address: string): string | undefined => address.split('?')[0].split('/').pop();
