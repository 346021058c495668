import { attributeOf, childrenOf, type SvgNode } from './svgNode'
import { isShapeTag } from './svgShapes'

/** What elements of a drawing hand down to all that lies in them. */
const handedDown = [
  'color visibility fill fill-opacity fill-rule clip-rule',
  'stroke stroke-width stroke-opacity stroke-linecap stroke-linejoin stroke-miterlimit',
  'stroke-dasharray stroke-dashoffset marker-start marker-mid marker-end paint-order font-family',
  'font-size font-weight font-style letter-spacing word-spacing text-anchor',
  'text-transform text-decoration white-space dominant-baseline writing-mode',
].flatMap((names) => names.split(' '))

export type Look = Record<string, string | undefined>

/** The look in an element: its own, and where it has none that of whatever lies around it. */
export function lookOf(node: SvgNode, around: Look): Look {
  let look = around
  for (const name of handedDown) {
    const own = attributeOf(node, name)
    if (!own || own === 'inherit') continue
    if (look === around) look = { ...around }
    look[name] = own
  }
  return look
}

/** Writes into all shapes and texts of a drawing what they take from around them. */
export function handDown(node: SvgNode, around: Look = {}): void {
  const look = lookOf(node, around)
  if (isShapeTag(node.tag) || node.tag === 'text') {
    for (const [name, value] of Object.entries(look)) if (value) node.attributes.set(name, value)
  }
  for (const child of childrenOf(node)) handDown(child, look)
}
