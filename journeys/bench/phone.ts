import type { Browser } from 'playwright-core';

/** A cheap phone: so many times slower than this machine. */
const SLOWDOWN = 4;
const SCREEN = { width: 390, height: 844, deviceScaleFactor: 1, mobile: true };

interface Visit {
  /** The value of an expression, or of the promise that it gives. */
  evaluate(expression: string): Promise<any>;
  close(): Promise<unknown>;
}

/**
 * A guest's phone. No debugger is attached to its pages, as to every page of Playwright's: the browser would work out a
 * call stack for each line of the log and for each error that is caught, which takes a slow phone a while.
 */
export async function newPhone(browser: Browser, proxyServer: string) {
  const devtools = await browser.newBrowserCDPSession();
  // Else it would reach this machine without the proxy.
  const line = { proxyServer, proxyBypassList: '<-loopback>' };
  const { browserContextId } = await devtools.send('Target.createBrowserContext', line);
  return {
    async open(url: string): Promise<Visit> {
      const { targetId } = await devtools.send('Target.createTarget', { url: 'about:blank', browserContextId });
      const { sessionId } = await devtools.send('Target.attachToTarget', { targetId });
      let sent = 0;
      const send = (method: string, params: object): Promise<any> => {
        const id = ++sent;
        devtools.send('Target.sendMessageToTarget', { sessionId, message: JSON.stringify({ id, method, params }) });
        return new Promise((resolve, reject) => {
          devtools.on('Target.receivedMessageFromTarget', function hear(event) {
            const answer = JSON.parse(event.message);
            if (event.sessionId !== sessionId || answer.id !== id) return;
            devtools.off('Target.receivedMessageFromTarget', hear);
            const failure = answer.error ?? answer.result.exceptionDetails;
            if (failure) reject(new Error(JSON.stringify(failure)));
            else resolve(answer.result);
          });
        });
      };
      await send('Emulation.setDeviceMetricsOverride', SCREEN);
      await send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
      await send('Page.navigate', { url });
      return {
        evaluate: async (expression) =>
          (await send('Runtime.evaluate', { expression, awaitPromise: true, returnByValue: true })).result.value,
        close: () => devtools.send('Target.closeTarget', { targetId }),
      };
    },
    close: () => devtools.send('Target.disposeBrowserContext', { browserContextId }),
  };
}
