/**
 * An element of a drawing, as plain data: nothing of it ever acts or is fetched. Styles have become attributes, and names
 * stand without their prefix.
 */
export type SvgNode = {
  tag: string
  attributes: Map<string, string>
  content: (SvgNode | string)[]
  parent?: SvgNode
}

export const attributeOf = (node: SvgNode, name: string): string | undefined => node.attributes.get(name)

export const childrenOf = (node: SvgNode): SvgNode[] => node.content.filter((part) => typeof part !== 'string')

export const textOf = (node: SvgNode): string =>
  node.content.map((part) => (typeof part === 'string' ? part : textOf(part))).join('')

/** All that lies in an element, in the order of the drawing. */
export function* descendantsOf(node: SvgNode): Generator<SvgNode> {
  for (const child of childrenOf(node)) {
    yield child
    yield* descendantsOf(child)
  }
}

/** From the inside outwards, as far as the nearest `svg`, which is not among them. */
export function* ancestorsOf(node: SvgNode): Generator<SvgNode> {
  for (let at = node.parent; at && at.tag !== 'svg'; at = at.parent) yield at
}

const known = new WeakMap<SvgNode, Map<string, SvgNode>>()

export function elementWithId(root: SvgNode, id: string): SvgNode | undefined {
  let ids = known.get(root)
  if (!ids) {
    ids = new Map()
    for (const node of descendantsOf(root)) {
      const own = attributeOf(node, 'id')
      if (own && !ids.has(own)) ids.set(own, node)
    }
    known.set(root, ids)
  }
  return ids.get(id)
}

/** The id in "url(#id)". */
export const idInUrl = (text = ''): string | undefined => /url\(\s*['"]?#([^)'"]+)['"]?\s*\)/.exec(text)?.[1]

/** The number with which a text begins; what is none counts as the other value. */
export function numberIn(text: string | undefined, otherwise = 0): number {
  const found = Number.parseFloat(text ?? '')
  return Number.isFinite(found) ? found : otherwise
}

export const numberOf = (node: SvgNode, name: string, otherwise = 0): number =>
  numberIn(attributeOf(node, name), otherwise)

/** Numbers between blanks and commas; what is none is left out. */
export const numbersIn = (text = ''): number[] =>
  text
    .trim()
    .split(/[\s,]+/)
    .map(Number.parseFloat)
    .filter(Number.isFinite)

const units: Record<string, number> = { in: 96, cm: 96 / 2.54, mm: 96 / 25.4, pt: 96 / 72, pc: 16 }

/** A length in pixels. Percent and "em" are shares of a whole. */
export function pixelsIn(text: string | undefined, whole = 0): number | undefined {
  const found = /^\s*([-+]?(?:\d+\.?\d*|\.\d+)(?:e[-+]?\d+)?)\s*([a-z%]*)/i.exec(text ?? '')
  if (!found) return undefined
  const [value, unit = ''] = [Number(found[1]), found[2]?.toLowerCase()]
  if (unit === '%') return (value / 100) * whole
  return value * (unit === 'em' || unit === 'rem' ? whole : (units[unit] ?? 1))
}

export const hasClass = (node: SvgNode, name: string): boolean =>
  (attributeOf(node, 'class') ?? '').split(/\s+/).includes(name)
