/** Whether the owner of a site lets us read a path of it. */
export type MayRead = (path: string) => boolean

type Rule = { allows: boolean; path: string }

/** `*` stands for anything and `$` for the end. Each piece is looked for once, from left to right. */
function fits({ path }: Rule, wanted: string): boolean {
  const isWhole = path.endsWith('$')
  const [first = '', ...others] = (isWhole ? path.slice(0, -1) : path).split('*')
  if (!wanted.startsWith(first)) return false
  let at = first.length
  for (const [index, piece] of others.entries()) {
    const isLast = isWhole && index === others.length - 1
    const found = isLast ? Math.max(wanted.length - piece.length, at) : wanted.indexOf(piece, at)
    if (found < 0 || !wanted.startsWith(piece, found)) return false
    at = found + piece.length
  }
  return !isWhole || at === wanted.length
}

/** Reads `robots.txt`: what stands there for us by name, else for everybody. The longest rule counts. */
export function readRobots(text: string): MayRead {
  const groups = new Map<string, Rule[]>()
  let [names, isNaming]: [string[], boolean] = [[], false]
  for (const line of text.slice(0, 500_000).split(/\r?\n|\r/)) {
    const [, field = '', value = ''] = /^\s*([\w-]+)\s*:([^#]*)/.exec(line) ?? []
    const name = field.toLowerCase()
    const written = value.trim()
    if (name === 'user-agent') {
      names = [...(isNaming ? names : []), written.toLowerCase()]
      isNaming = true
      for (const one of names) if (!groups.has(one)) groups.set(one, [])
    } else if (name === 'allow' || name === 'disallow') {
      isNaming = false
      if (written) for (const one of names) groups.get(one)?.push({ allows: name === 'allow', path: written })
    }
  }
  const rules = groups.get('zorvex') ?? groups.get('*') ?? []
  return (path) => {
    const [strongest] = rules
      .filter((rule) => fits(rule, path))
      .toSorted((a, b) => b.path.length - a.path.length || Number(b.allows) - Number(a.allows))
    return strongest?.allows ?? true
  }
}
