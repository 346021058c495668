/** Where a path leads: to another address (301), or to a document that answers in its place (200). */
export type HostRule = { from: string; to: string; status: 200 | 301 }

/** `/a/*` is everything below `/a`, but not `/a` itself; `:name` is one part of a path. */
function valuesIn(path: string, pattern: string): Record<string, string> | undefined {
  const [parts, wanted] = [path.split('/'), pattern.split('/')]
  const hasRest = wanted.at(-1) === '*'
  if (hasRest ? parts.length < wanted.length : parts.length !== wanted.length) return undefined
  const values: Record<string, string> = {}
  for (const [index, part] of wanted.entries()) {
    const found = parts[index] ?? ''
    if (part === '*') values.splat = parts.slice(index).join('/')
    else if (part.startsWith(':') && found) values[part.slice(1)] = found
    else if (part !== found) return undefined
  }
  return values
}

/** The first rule that speaks of a path, with its target filled in. */
export function findRule(rules: HostRule[], path: string): Omit<HostRule, 'from'> | undefined {
  for (const { from, to, status } of rules) {
    const values = valuesIn(path, from)
    if (values) return { to: to.replace(/:(\w+)/g, (_, name: string) => values[name] ?? ''), status }
  }
  return undefined
}

/** The rules as static hosts read them, and as this server does. */
export const writeRules = (rules: HostRule[]): string =>
  rules.map(({ from, to, status }) => `${from} ${to} ${status}\n`).join('')

export const readRules = (text: string): HostRule[] =>
  text.split('\n').flatMap((line) => {
    const [from, to, status] = line.split(' ')
    return from && to ? { from, to, status: status === '301' ? 301 : 200 } : []
  })
