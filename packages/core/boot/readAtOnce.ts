/**
 * React would wait once more for a promise that is fulfilled already, and show for a third of a second what stands in for the
 * part. With these marks it reads the value at once.
 */
export function readAtOnce<Value>(promise: Promise<Value>): Promise<Value> {
  promise.then(
    (value) => Object.assign(promise, { status: 'fulfilled', value }),
    () => undefined,
  )
  return promise
}
