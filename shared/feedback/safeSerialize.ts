const textOfError = (error: Error) => error.stack || `${error.name}: ${error.message}`

/** Any value as a text for the log of the page. */
export function safeSerialize(value: unknown, depth = 3): string {
  if (typeof value === 'string') return value
  if (typeof value === 'function') return `[Function ${value.name || 'anonymous'}]`
  if (typeof value !== 'object' || value === null) return String(value)
  if (value instanceof Error) return textOfError(value)
  if (depth <= 0) return '[…]'
  const written = new WeakSet<object>()
  const replace = (_key: string, part: unknown) => {
    if (typeof part === 'bigint') return String(part)
    if (typeof part !== 'object' || part === null) return part
    if (part instanceof Error) return textOfError(part)
    if (written.has(part)) return '[Circular]'
    written.add(part)
    return part
  }
  try {
    return JSON.stringify(value, replace, 2)
  } catch {
    return plainText(value)
  }
}

function plainText(value: object): string {
  try {
    // Whatever the object calls itself is better than nothing.
    return `${value as { toString: () => string }}`
  } catch {
    return '[unserialisable]'
  }
}
