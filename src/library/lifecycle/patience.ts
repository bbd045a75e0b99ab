const PATIENCE = 15_000;

/**
 * The guest has nothing to look at until the database answers. If it stays silent, they may start anew. Returns what to
 * call when the answer has come, which counts also when it is late.
 */
export function expectAnswer(): () => void {
  loader.start();
  let question: JQuery | undefined;
  const timer = setTimeout(() => {
    loader.stop();
    const reload = vrel.ele.btn('info', label('reload'), () => location.reload());
    question = vrel.popup.classic(label('failed'), label('no_inet_text'), false, [reload], '', 'overrideable');
  }, PATIENCE);
  return () => {
    clearTimeout(timer);
    loader.stop();
    vrel.popup.close(question);
  };
}
