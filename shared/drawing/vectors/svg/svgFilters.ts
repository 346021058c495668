/*
 * Reads an SVG filter in two ways: as one shadow with offset, blur and colour, or as a list of CSS
 * filter functions. Both start from stepsOf, which finds the filter by the id in its "url(#id)"
 * and gives no steps if there is none, so both then return undefined. Tags of steps are compared
 * in small letters.
 */
import { attributeOf, childrenOf, elementWithId, idInUrl, numberOf, type SvgNode } from './svgNode'

type FilterShadow = { enabled: true; offsetX: number; offsetY: number; blur: number; color: string }

/** The steps of the filter that a value names. */
function stepsOf(filter: string | undefined, root: SvgNode): SvgNode[] {
  const found = elementWithId(root, idInUrl(filter) ?? '')
  return found?.tag === 'filter' ? childrenOf(found) : []
}

export function shadowFromSvgFilter(filter: string | undefined, root: SvgNode): FilterShadow | undefined {
  // The steps fill in one shared shadow, later ones overwriting earlier ones. An feOffset of 2 and
  // 3 followed by an feGaussianBlur of 4 gives offsetX 2, offsetY 3, blur 4 and the colour set
  // here.
  const shadow: FilterShadow = { enabled: true, offsetX: 0, offsetY: 0, blur: 0, color: 'rgba(0,0,0,0.5)' }
  let isFound = false
  for (const step of stepsOf(filter, root)) {
    const tag = step.tag.toLowerCase()
    const moves = tag === 'feoffset' || tag === 'fedropshadow'
    const blurs = tag === 'fegaussianblur' || tag === 'fedropshadow'
    const color = tag === 'feflood' || tag === 'fedropshadow' ? attributeOf(step, 'flood-color') : undefined
    if (moves) Object.assign(shadow, { offsetX: numberOf(step, 'dx'), offsetY: numberOf(step, 'dy') })
    if (blurs) shadow.blur = numberOf(step, 'stdDeviation')
    if (color) shadow.color = color
    // A flood by itself is no shadow; it takes an offset or a blur to make one.
    isFound ||= moves || blurs
  }
  return isFound ? shadow : undefined
}

function cssOf(step: SvgNode): string | undefined {
  const own = (name: string, otherwise: string) => attributeOf(step, name) ?? otherwise
  const blur = numberOf(step, 'stdDeviation')
  switch (step.tag.toLowerCase()) {
    case 'fegaussianblur':
      // A blur of zero changes nothing and is left out of the list.
      return blur > 0 ? `blur(${blur}px)` : undefined
    case 'fecolormatrix':
      if (own('type', '') === 'saturate') return `saturate(${own('values', '1')})`
      return own('type', '') === 'hueRotate' ? `hue-rotate(${own('values', '0')}deg)` : undefined
    case 'fedropshadow':
      return `drop-shadow(${own('dx', '0')}px ${own('dy', '0')}px ${own('stdDeviation', '0')}px ${own('flood-color', 'black')})`
    case 'fecomponenttransfer': {
      // The red channel speaks for all three, as CSS brightness has a single factor; a slope of
      // 1.5 gives brightness(1.5).
      const red = childrenOf(step).find(({ tag }) => tag.toLowerCase() === 'fefuncr')
      return red && attributeOf(red, 'type') === 'linear'
        ? `brightness(${attributeOf(red, 'slope') ?? '1'})`
        : undefined
    }
    default:
      return undefined
  }
}

/**
 * Steps without a CSS counterpart vanish through the empty array, and an empty list becomes
 * undefined instead of an empty string.
 */
export const cssFilterFromSvgFilter = (filter: string | undefined, root: SvgNode): string | undefined =>
  stepsOf(filter, root)
    .flatMap((step) => cssOf(step) ?? [])
    .join(' ') || undefined
