/** Fails when the answer takes longer: without a line the hosted service's client waits for ever, and says nothing. */
export function within<T>(milliseconds: number, answer: Promise<T>): Promise<T> {
  return new Promise((answered, failed) => {
    const timer = setTimeout(() => failed(new Error('The hosted service is silent.')), milliseconds);
    answer.then(answered, failed).finally(() => clearTimeout(timer));
  });
}
