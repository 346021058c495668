/*
 * Turns the SVG filter that a node names into what an element can carry. readFilter tries a CSS
 * filter first, then a single shadow, and answers "other" when neither covers every step; lengths
 * come out multiplied by the given scale. filterBox works out separately how far the filter
 * reaches around a box.
 */
import type { Shadow } from '~/shared/drawing/page/element'
import { cssColorToValue, stopColorToCss } from '~/shared/drawing/vectors/colors/colorText'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { cssFilterFromSvgFilter, shadowFromSvgFilter } from '~/shared/drawing/vectors/svg/svgFilters'
import {
  attributeOf,
  childrenOf,
  elementWithId,
  idInUrl,
  numberIn,
  numberOf,
  numbersIn,
  type SvgNode,
} from '~/shared/drawing/vectors/svg/svgNode'

const ofShadows = /^fe(offset|gaussianblur|dropshadow|flood|colormatrix|composite|blend|merge)$/i

/** Many programs colour a shadow by numbers, the last of which is how dark it is. */
function colorInMatrix(steps: SvgNode[]): string | undefined {
  const matrices = steps.filter(({ tag }) => /^fecolormatrix$/i.test(tag))
  const values = numbersIn(attributeOf(matrices.at(-1) ?? { tag: '', attributes: new Map(), content: [] }, 'values'))
  if (values.length !== 20) return undefined
  // Places 4, 9 and 14 are the constants added to red, green and blue, and 18 is the factor on
  // alpha: 0.2, 0, 0 and 0.5 there give rgba(51, 0, 0, 0.5).
  const [red = 0, green = 0, blue = 0] = [4, 9, 14].map((place) => Math.round((values[place] ?? 0) * 255))
  return `rgba(${red}, ${green}, ${blue}, ${values[18] ?? 1})`
}

type Effect = { shadow?: Shadow; cssFilter?: string }

/** What an element can have of a filter: a shadow, or changes of all that is drawn. "other" for anything more. */
export function readFilter(value: string | undefined, root: SvgNode, scale: number): Effect | 'other' {
  const filter = elementWithId(root, idInUrl(value) ?? '')
  if (filter?.tag !== 'filter') return {}
  const steps = childrenOf(filter)
  const isPlain = steps.every((step) => /^fe(gaussianblur|colormatrix|componenttransfer)$/i.test(step.tag))
  const css = isPlain ? cssFilterFromSvgFilter(value, root) : undefined
  // One CSS function has to stand for each step: "blur(2px) saturate(1.5)" splits into two pieces
  // and fits two steps. With fewer pieces a step would be lost, so such a filter falls through and
  // ends as "other".
  if (css?.split(') ').length === steps.length) {
    return { cssFilter: css.replace(/([\d.]+)px/g, (_, length: string) => `${Number(length) * scale}px`) }
  }
  const shadow = shadowFromSvgFilter(value, root)
  // Exactly one blur, where a drop shadow counts as one, means exactly one shadow. Some step must
  // also join it with the drawing, and the operators "arithmetic" and "out" are refused because
  // inner shadows are built with them.
  const isShadow =
    steps.every(({ tag }) => ofShadows.test(tag)) &&
    steps.some(({ tag }) => /^fe(dropshadow|blend|merge|composite)$/i.test(tag)) &&
    steps.filter(({ tag }) => /^fe(gaussianblur|dropshadow)$/i.test(tag)).length === 1 &&
    !steps.some((step) => /arithmetic|out/.test(attributeOf(step, 'operator') ?? ''))
  if (!shadow || !isShadow) return 'other'
  const flood = steps.find((step) => attributeOf(step, 'flood-color'))
  // An opacity of "0" is a non-empty string, so it is found here and kept.
  const opacity = steps.map((step) => attributeOf(step, 'flood-opacity')).find(Boolean)
  const color = flood ? withOpacity(shadow.color, numberIn(opacity, 1)) : (colorInMatrix(steps) ?? shadow.color)
  return {
    shadow: {
      ...shadow,
      color,
      offsetX: shadow.offsetX * scale,
      offsetY: shadow.offsetY * scale,
      blur: shadow.blur * scale,
    },
  }
}

function withOpacity(color: string, opacity: number): string {
  const value = cssColorToValue(color)
  return stopColorToCss({ color: { ...value, a: (value.a ?? 1) * opacity } })
}

/** All that a filter may draw, around what it is drawn of. */
export function filterBox(value: string | undefined, root: SvgNode, box: Box): Box {
  const filter = elementWithId(root, idInUrl(value) ?? '')
  if (!filter) return box
  const isInUnits = attributeOf(filter, 'filterUnits') === 'userSpaceOnUse'
  // Gives a share of the box: "-10%" becomes -0.1. Plain numbers in user space are lengths, not
  // shares, so the usual margin is taken for them.
  const share = (name: string, usual: number) => {
    const text = attributeOf(filter, name)
    return text?.endsWith('%') ? numberIn(text) / 100 : isInUnits ? usual : numberOf(filter, name, usual)
  }
  const [x, y, wide, high] = [share('x', -0.1), share('y', -0.1), share('width', 1.2), share('height', 1.2)]
  return {
    x: box.x + x * box.width,
    y: box.y + y * box.height,
    width: wide * box.width,
    height: high * box.height,
  }
}
