/** Browsers before 2024 lack it, and so does Node 20. Import this before what relies on it. */
if (!('withResolvers' in Promise)) {
  Object.assign(Promise, {
    withResolvers<Value>() {
      const settle: { resolve?: (value: Value) => void; reject?: (reason: unknown) => void } = {}
      const promise = new Promise<Value>((resolve, reject) => Object.assign(settle, { resolve, reject }))
      return { promise, ...settle }
    },
  })
}
