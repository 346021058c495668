function withResolvers<T>() {
  let resolve!: (value: T | PromiseLike<T>) => void
  let reject!: (reason?: unknown) => void
  const promise = new Promise<T>((onResolve, onReject) => {
    resolve = onResolve
    reject = onReject
  })
  return { promise, resolve, reject }
}

/** Older phones lack this one, and the PDF reader cannot start without it. */
export function supplyPromiseFactory(): void {
  if (!('withResolvers' in Promise)) Object.assign(Promise, { withResolvers })
}
