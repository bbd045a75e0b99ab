const PATIENCE = 15_000;

/**
 * A database that stays silent must not keep the guest before an empty page: after a while they may start anew. Returns
 * what to call when the answer has come, which counts also when it is late.
 */
export function expectAnswer(): () => void {
  let question: JQuery | undefined;
  const timer = setTimeout(() => {
    loader.stop();
    const reload = vrel.ele.btn('info', label('reload'), () => location.reload());
    question = vrel.popup.classic(label('failed'), label('no_inet_text'), false, [reload], '', 'overrideable');
  }, PATIENCE);
  return () => {
    clearTimeout(timer);
    vrel.popup.close(question);
  };
}
