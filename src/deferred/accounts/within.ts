/**
 * Fails when the answer takes longer, as an unanswered request does: without a line the hosted service's client waits
 * for ever, and says nothing.
 */
export function within<T>(milliseconds: number, answer: Promise<T>): Promise<T> {
  return new Promise((answered, failed) => {
    const silence = Object.assign(new Error('The hosted service is silent.'), { status: 0 });
    const timer = setTimeout(() => failed(silence), milliseconds);
    answer.then(answered, failed).finally(() => clearTimeout(timer));
  });
}
