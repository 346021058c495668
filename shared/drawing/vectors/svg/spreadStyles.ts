import { attributeOf, descendantsOf, type SvgNode } from './svgNode'

type Part = { tag?: string; id?: string; classes: string[]; isChild: boolean }
/** Of two rules that weigh the same, the later one counts. */
type Rule = { parts: Part[]; weight: number; place: number; look: [string, string][] }

/** Declarations as pairs; what would fetch something from elsewhere is left out. */
function declarationsIn(text: string): [string, string][] {
  return text.split(';').flatMap((line): [string, string][] => {
    const end = line.indexOf(':')
    const name = line.slice(0, end).trim().toLowerCase()
    const value = line
      .slice(end + 1)
      .replace(/!important/i, '')
      .trim()
    const isOwn = !/url\(\s*['"]?(?!#)[^'"\s)]/i.test(value)
    return end > 0 && /^[a-z-]+$/.test(name) && value && isOwn ? [[name, value]] : []
  })
}

/** Names, classes and ids, within one another or not. Anything else, such as a pointer over it, is no look of a drawing. */
function readSelector(text: string): Part[] | undefined {
  const parts: Part[] = []
  let isChild = false
  for (const piece of text.trim().replaceAll('>', ' > ').split(/\s+/)) {
    if (piece === '>') {
      isChild = true
      continue
    }
    if (!/^(\*|[\w-]+)?([.#][\w-]+)*$/.test(piece) || !piece) return undefined
    const tag = /^[\w-]+/.exec(piece)?.[0]
    const classes = Array.from(piece.matchAll(/\.([\w-]+)/g), ([, name = '']) => name)
    parts.push({ tag, id: /#([\w-]+)/.exec(piece)?.[1], classes, isChild })
    isChild = false
  }
  return parts
}

function readSheet(css: string): Rule[] {
  const plain = css.replace(/\/\*[^]*?\*\//g, '').replace(/@[^{;]*(;|\{([^{}]*\{[^{}]*\})*[^{}]*\})/g, '')
  return Array.from(plain.matchAll(/([^{}]+)\{([^{}]*)\}/g)).flatMap(([, selectors = '', body = ''], place) => {
    const look = declarationsIn(body)
    return selectors.split(',').flatMap((selector): Rule[] => {
      const parts = readSelector(selector)
      if (!parts?.length) return []
      const weight = parts.reduce(
        (sum, { tag, id, classes }) => sum + (id ? 10_000 : 0) + classes.length * 100 + (tag ? 1 : 0),
        0,
      )
      return [{ parts, weight, place, look }]
    })
  })
}

const fits = (node: SvgNode, { tag, id, classes }: Part): boolean => {
  if ((tag && tag !== node.tag) || (id && id !== attributeOf(node, 'id'))) return false
  const own = classes.length ? (attributeOf(node, 'class') ?? '').split(/\s+/) : []
  return classes.every((name) => own.includes(name))
}

function matches(node: SvgNode, parts: Part[], last = parts.length - 1): boolean {
  const part = parts[last]
  if (!part || !fits(node, part)) return false
  if (last === 0) return true
  for (let at = node.parent; at; at = at.parent) {
    if (matches(at, parts, last - 1)) return true
    if (part.isChild) return false
  }
  return false
}

/** By what their last part names, so that each element asks only the rules that could mean it. */
function indexOf(rules: Rule[]): Map<string, Rule[]> {
  const index = new Map<string, Rule[]>()
  for (const rule of rules) {
    const { id, classes = [], tag } = rule.parts.at(-1) ?? {}
    const key = id ? `#${id}` : classes[0] ? `.${classes[0]}` : (tag ?? '*')
    const found = index.get(key)
    if (found) found.push(rule)
    else index.set(key, [rule])
  }
  return index
}

/** Writes all styles into attributes, which everybody else reads: those of the sheets first, then an element's own. */
export function* spreadStyles(root: SvgNode, css: string): Generator<number, void> {
  const index = indexOf(readSheet(css))
  const nodes = [root, ...descendantsOf(root)]
  for (const node of nodes) {
    const classes = (attributeOf(node, 'class') ?? '').split(/\s+/).map((name) => `.${name}`)
    const keys = index.size ? ['*', node.tag, ...classes, `#${attributeOf(node, 'id') ?? ''}`] : []
    const rules = keys.flatMap((key) => index.get(key) ?? []).filter(({ parts }) => matches(node, parts))
    const own = attributeOf(node, 'style')
    for (const { look } of rules.toSorted(
      (first, second) => first.weight - second.weight || first.place - second.place,
    )) {
      for (const [name, value] of look) node.attributes.set(name, value)
    }
    if (own) for (const [name, value] of declarationsIn(own)) node.attributes.set(name, value)
    node.attributes.delete('style')
    yield 1
  }
}
