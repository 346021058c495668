import { pageBox } from '~/shared/drawing/page/elementGeometry'
import { parseCssColor } from '~/packages/core/brand/parseCssColor'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'

const shapes = new Set(['rectangle', 'circle', 'shape', 'svg-path', 'frame', 'section', 'sticky'])
const pictures = new Set(['image', 'logo', 'video', 'clip-frame'])

type Find = (id: string) => CanvasElement | undefined

/** A colour that covers what lies below it; nothing for pictures, gradients and what lets something through. */
const plainColor = (paint: unknown): string | undefined => {
  const color = typeof paint === 'string' ? parseCssColor(paint) : undefined
  return color?.length === 7 ? color : undefined
}

const isSeen = ({ type, visible, fill, imageSrc, imageStorageKey, svgContent }: CanvasElement) =>
  visible !== false &&
  (pictures.has(type) ||
    (shapes.has(type) && ((!!fill && fill !== 'transparent') || !!imageSrc || !!imageStorageKey || !!svgContent)))

/** The one colour that a page or an element shows as a ground; nothing where that is a picture or a gradient. */
export function colorOfGround(ground: CanvasElement | undefined, { background }: DesignPage): string | undefined {
  if (ground) {
    const { type, imageSrc, imageStorageKey, svgContent, opacity = 1, fillOpacity = 100, fill } = ground
    const isOther = pictures.has(type) || imageSrc || imageStorageKey || (svgContent && !ground.svgPathData)
    return isOther || opacity < 1 || fillOpacity < 100 ? undefined : plainColor(fill)
  }
  const { type, color = '#ffffff', imageSrc } = background ?? {}
  return imageSrc || (type && type !== 'color') ? undefined : plainColor(color)
}

/** Finds what lies behind the middle of an element, the highest first. Where something lies is worked out once a page. */
export function groundFinder(page: DesignPage, find: Find) {
  const levels = new Map(page.elements.map(({ id }, level) => [id, level]))
  const grounds = page.elements.flatMap((element, level) =>
    isSeen(element) ? [{ element, level, box: pageBox(element, find) }] : [],
  )
  return (element: CanvasElement, leastArea = 0): CanvasElement | undefined => {
    const own = pageBox(element, find)
    const level = levels.get(element.id) ?? 0
    const [x, y] = [own.x + own.width / 2, own.y + own.height / 2]
    for (let at = grounds.length - 1; at >= 0; at--) {
      const { box, level: its, element: ground } = grounds[at]!
      if (its >= level || x < box.x || y < box.y || x > box.x + box.width || y > box.y + box.height) continue
      if (box.width * box.height >= leastArea) return ground
    }
    return undefined
  }
}

/** The colour on which a text stands; nothing where that is no single one. */
export function groundOfText(text: CanvasElement, page: DesignPage, find: Find): string | undefined {
  const own = text.textBackgroundColor
  if (own && own !== 'transparent') return plainColor(own)
  return colorOfGround(groundFinder(page, find)(text), page)
}
