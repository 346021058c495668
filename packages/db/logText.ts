/** One line for the console about a failure. */
export function formatErrorForLog(value: unknown): string {
  if (value instanceof Error) return value.stack || value.message
  if (typeof value !== 'object' || value === null) return String(value)
  const { message, code, status, hint, details } = value as { [field: string]: unknown }
  const parts = [
    typeof message === 'string' && message,
    (typeof code === 'string' || typeof code === 'number') && `code=${code}`,
    typeof status === 'number' && `status=${status}`,
    typeof hint === 'string' && `hint=${hint}`,
    typeof details === 'string' && `details=${details}`,
  ].filter((part) => part !== false)
  return parts.length > 0 ? parts.join(' | ') : jsonText(value, Infinity)
}

/** Any value as text for a log line; long structures are cut at the third level. */
export function describeValueForLog(value: unknown): string {
  if (typeof value === 'function') return `[Function ${value.name || 'anonymous'}]`
  if (value instanceof Error) return `${value.name}: ${value.message}`
  return typeof value === 'object' && value !== null ? jsonText(value, 3) : String(value)
}

function jsonText(value: object, depth: number): string {
  const seen = new Set<unknown>()
  const copy = (part: unknown, level: number): unknown => {
    if (typeof part === 'bigint') return String(part)
    if (typeof part !== 'object' || part === null) return part
    if (seen.has(part)) return '[Circular]'
    seen.add(part)
    if (level >= depth) return Array.isArray(part) ? '[Array]' : '[Object]'
    if ('toJSON' in part) return part
    if (Array.isArray(part)) return part.map((item) => copy(item, level + 1))
    return Object.fromEntries(Object.entries(part).map(([key, item]) => [key, copy(item, level + 1)]))
  }
  try {
    return JSON.stringify(copy(value, 0))
  } catch {
    return Object.prototype.toString.call(value)
  }
}
