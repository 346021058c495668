import { attributeOf, type SvgNode } from '~/modules/vectors/services/svg/svgNode'

/** What elements of a drawing hand down to all that lies in them. */
const handedDown = [
  'color visibility fill fill-opacity fill-rule clip-rule',
  'stroke stroke-width stroke-opacity stroke-linecap stroke-linejoin stroke-miterlimit',
  'stroke-dasharray stroke-dashoffset marker-start marker-mid marker-end paint-order font-family',
  'font-size font-weight font-style letter-spacing word-spacing text-anchor',
  'text-transform text-decoration white-space dominant-baseline',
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
