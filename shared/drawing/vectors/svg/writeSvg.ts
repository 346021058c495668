/*
 * Writes elements back as SVG markup and finds the definitions they depend on. writeSvg goes down
 * the tree, escaping texts and attribute values and leaving out references that are neither local
 * nor embedded data. definitionsFor follows ids from the given elements to gradients, filters and
 * the like, so that a part of a drawing can be written with all it names.
 */
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { attributeOf, descendantsOf, elementWithId, type SvgNode } from './svgNode'

/** What only a style can say. */
const onlyStyles = new Set(['mix-blend-mode', 'isolation', 'text-transform', 'white-space', 'mask-type'])

export function writeAttributes(attributes: Iterable<[string, string | undefined]>): string {
  // Undefined leaves an attribute out, whereas an empty string is still written.
  const given = Array.from(attributes).filter(([, value]) => value !== undefined)
  // These join in one style attribute behind the plain ones: fill "red" and isolation "isolate"
  // become fill="red" style="isolation:isolate".
  const styles = given.filter(([name]) => onlyStyles.has(name)).map(([name, value]) => `${name}:${value}`)
  const plain = given.filter(([name]) => !onlyStyles.has(name))
  return [...plain, ...(styles.length ? [['style', styles.join(';')]] : [])]
    .map(([name, value = '']) => ` ${name}="${escapeMarkup(value)}"`)
    .join('')
}

/** Pictures of other sites are none of what is kept. */
const isKept = ([name, value]: [string, string]) => name !== 'href' || /^\s*(#|data:)/.test(value)

export const writeSvg = (node: SvgNode): string =>
  `<${node.tag}${writeAttributes(Array.from(node.attributes).filter(isKept))}>${node.content
    .map((part) => (typeof part === 'string' ? escapeMarkup(part) : writeSvg(part)))
    .join('')}</${node.tag}>`

const idsNamedIn = (node: SvgNode): string[] =>
  Array.from(node.attributes).flatMap(([name, value]) => {
    // A reference is a bare "#id" without url(), so it needs its own reading; anything else in an
    // href names no element here.
    if (name === 'href') return value.startsWith('#') ? [value.slice(1)] : []
    // One value may name several ids. Values of 500 characters or more are not searched.
    return value.length < 500 ? Array.from(value.matchAll(/url\(\s*['"]?#([^)'"]+)/g), ([, id = '']) => id) : []
  })

/** Whatever elements name, such as their gradients, and what those name in turn. */
export function definitionsFor(root: SvgNode, nodes: SvgNode[]): SvgNode[] {
  const found = new Set<SvgNode>()
  // Elements already in the selection, at whatever depth, are no definitions, or they would be
  // written twice.
  const inside = new Set(nodes.flatMap((node) => [node, ...descendantsOf(node)]))
  const waiting = [...inside]
  // Each new find joins the queue with its descendants, as a gradient may name another. The check
  // against `found` ends circles in which two elements name each other.
  for (let node = waiting.pop(); node; node = waiting.pop()) {
    for (const id of idsNamedIn(node)) {
      const named = elementWithId(root, id)
      if (!named || found.has(named) || inside.has(named)) continue
      found.add(named)
      waiting.push(named, ...descendantsOf(named))
    }
  }
  // What lies within another find is written along with it, so just the outermost ones are
  // returned.
  return [...found].filter((node) => {
    for (let at = node.parent; at; at = at.parent) if (found.has(at)) return false
    return true
  })
}

/** Whether it brings along pictures, which are stored as files. */
export const holdsPictures = (nodes: SvgNode[]): boolean =>
  nodes.some((node) =>
    [node, ...descendantsOf(node)].some((part) => part.tag === 'image' && !!attributeOf(part, 'href')),
  )
