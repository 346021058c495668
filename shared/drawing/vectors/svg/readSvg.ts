import { settleLengths } from './settleLengths'
import { spreadStyles } from './spreadStyles'
import type { SvgNode } from './svgNode'

/** What could act, reach out or bring a page of its own along. */
const refusedTags = /^(script|foreignobject|iframe|object|embed|handler|listener|animate\w*|set|discard|audio|video)$/i

const isOwnPicture = (address: string) => /^data:image\/(?!svg)/i.test(address)
const isOutside = (address: string) => /^(https?:)?\/\//i.test(address)

/** Pictures of other sites keep their address, by which the server can fetch them; nothing here ever does. */
function isAllowed(tag: string, name: string, value: string): boolean {
  if (/^on/i.test(name)) return false
  if (name === 'href') {
    const address = value.trim()
    return address.startsWith('#') || (tag === 'image' && (isOwnPicture(address) || isOutside(address)))
  }
  return !/url\(\s*['"]?(?!#)[^'"\s)]/i.test(value) && !/javascript:/i.test(value)
}

const signs: Record<string, string> = { lt: '<', gt: '>', amp: '&', quot: '"', apos: "'", nbsp: '\u00a0' }

function decoded(text: string, entities: Map<string, string>): string {
  if (!text.includes('&')) return text
  return text.replace(/&(#x?[\da-f]+|[\w.-]+);/gi, (found, name: string) => {
    if (!name.startsWith('#')) return signs[name] ?? entities.get(name) ?? found
    const code = /^#x/i.test(name) ? Number.parseInt(name.slice(2), 16) : Number(name.slice(1))
    return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : ''
  })
}

/** `svg:path` is a path; elements of other programs are none of the drawing. */
function plainTag(name: string): string | undefined {
  const [prefix, tag] = name.includes(':') ? name.split(':') : ['svg', name]
  return prefix === 'svg' && tag && !refusedTags.test(tag) ? tag : undefined
}

function plainAttribute(name: string): string | undefined {
  if (name === 'xlink:href') return 'href'
  if (name === 'xml:space') return 'white-space'
  if (name === 'inkscape:label') return 'data-name'
  return name.includes(':') || name === 'xmlns' ? undefined : name
}

export class SvgProblem extends Error {}

const damaged = (why: string) => new SvgProblem(`SVG parse error: ${why}`)

const opening = /<([A-Za-z_][\w:.-]*)/y
const attribute = /\s*([^\s=<>"'/]+)\s*=\s*(?:"([^"]*)"|'([^']*)')/y
const closing = /\s*(\/?)>/y

/**
 * Reads a drawing without the browser's own parser: so it can be done bit by bit, and nothing in it is live. Tells after
 * each element how far it is, as a share. Throws for markup that is not well formed.
 */
export function* readSvg(markup: string): Generator<number, SvgNode> {
  const entities = new Map<string, string>()
  const outermost: SvgNode = { tag: '', attributes: new Map(), content: [] }
  const open: { node: SvgNode; name: string }[] = [{ node: outermost, name: '' }]
  const sheets: string[] = []
  let at = 0

  const run = (pattern: RegExp) => {
    pattern.lastIndex = at
    const found = pattern.exec(markup)
    if (found) at = pattern.lastIndex
    return found
  }
  const skipTo = (end: string) => {
    const found = markup.indexOf(end, at)
    if (found < 0) throw damaged(`"${end}" is missing`)
    at = found + end.length
    return found
  }
  const add = (text: string) => {
    const { node } = open.at(-1) ?? { node: outermost }
    if (node.tag === 'style') sheets.push(text)
    else if (text && node !== outermost) node.content.push(text)
  }
  const readType = () => {
    const start = at
    const end = markup.indexOf('>', at)
    const inner = markup.indexOf('[', at)
    if (inner >= 0 && inner < end) skipTo(']')
    skipTo('>')
    for (const [, name = '', , text = ''] of markup
      .slice(start, at)
      .matchAll(/<!ENTITY\s+([\w.-]+)\s+(["'])([^]*?)\2/g)) {
      // A long one, named often, would fill the memory.
      if (text.length < 1000) entities.set(name, text)
    }
  }

  while (at < markup.length) {
    const next = markup.indexOf('<', at)
    if (next < 0) break
    if (next > at) add(decoded(markup.slice(at, next), entities))
    at = next
    if (markup.startsWith('<!--', at)) skipTo('-->')
    else if (markup.startsWith('<![CDATA[', at)) {
      const start = at + 9
      add(markup.slice(start, skipTo(']]>')))
    } else if (markup.startsWith('<!', at)) readType()
    else if (markup.startsWith('<?', at)) skipTo('?>')
    else if (markup.startsWith('</', at)) {
      const start = at + 2
      const name = markup.slice(start, skipTo('>')).trim()
      if (open.length < 2 || open.pop()?.name !== name) throw damaged(`</${name}> closes nothing`)
    } else {
      const name = run(opening)?.[1]
      if (!name) throw damaged('a sign is out of place')
      const tag = plainTag(name)
      const node: SvgNode = { tag: tag ?? '', attributes: new Map(), content: [], parent: open.at(-1)?.node }
      for (let found = run(attribute); found; found = run(attribute)) {
        const own = plainAttribute(found[1] ?? '')
        const value = decoded(found[2] ?? found[3] ?? '', entities)
        if (own && isAllowed(node.tag, own, value) && !node.attributes.has(own)) node.attributes.set(own, value)
      }
      const end = run(closing)
      if (!end) throw damaged(`<${name}> is not well formed`)
      if (tag && tag !== 'style') node.parent?.content.push(node)
      if (!end[1]) open.push({ node, name })
      yield at / markup.length
    }
  }
  const root = outermost.content.find((part) => typeof part !== 'string')
  if (open.length > 1) throw damaged(`<${open.at(-1)?.name}> is not closed`)
  if (root?.tag !== 'svg') throw damaged('malformed XML')
  root.parent = undefined
  yield* spreadStyles(root, sheets.join('\n'))
  settleLengths(root)
  return root
}

/** The same without a pause, for drawings that are small or read where nobody waits. */
export function readSvgAtOnce(markup: string): SvgNode {
  const work = readSvg(markup)
  for (;;) {
    const { done, value } = work.next()
    if (done) return value
  }
}
